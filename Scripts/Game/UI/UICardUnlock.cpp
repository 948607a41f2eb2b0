/*
 * Queues new cards and plays them over the other screens, one after another. DisplayCard and
 * DisplayCards put cards in through Add, then call Open, which starts DisplayCardsCoroutine unless
 * it is running already. That coroutine empties the queue and waits for DisplayCardSequence with
 * each card. Continue reaches the running sequence in two ways: through the _continue flag and
 * through the tag that its tweens carry. The waits and tweens run in real time, as the world may
 * be stopped meanwhile.
 */
#include "Scripts/Game/UI/UICardUnlock.h"

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UICard.h"

COMPONENT(UICardUnlock, {.needs = {&AudioSource::Class()}})

namespace {

constexpr float DimAlpha = 0.5f, DimTime = 0.5f;
constexpr float CardTime = 0.5f, StarsTime = 0.2f, StarsPause = 0.1f, PictureTime = 0.5f, LastPause = 0.5f;
constexpr float FlyTime = 0.4f;
constexpr float PunchStrength = 0.2f, PunchTime = 0.3f;

}    // namespace

void UICardUnlock::OnCreated() { _initPos = _uiCard->CardRect()->sceneObject().LocalPosition(); }

void UICardUnlock::DisplayCard(const Ref<CardData>& card, bool stopTime) {
    Add(card);
    Open(stopTime);
}

SequenceHandle UICardUnlock::DisplayCards(const std::vector<Ref<ICardProvider>>& cardProviders, bool stopTime) {
    for (const auto& provider : cardProviders) Add(provider->Card());
    Open(stopTime);
    // If the screen was open already, this is the handle of the sequence in progress, so it ends
    // after the earlier cards too.
    return _displayCardsCoroutineHandle;
}

void UICardUnlock::Add(const Ref<CardData>& card) {
    if (card && !std::count(_cardsToDisplay.begin(), _cardsToDisplay.end(), card)) _cardsToDisplay.push_back(card);
}

void UICardUnlock::Open(bool stopTime) {
    _timeStopped = stopTime ? GameUI::Instance().PauseTime() : nullptr;
    if (IsPlaying()) return;
    sceneObject().SetActive(true);
    _displayCardsCoroutineHandle.Start(DisplayCardsCoroutine(), this, Segment::RealTime);
}

void UICardUnlock::Continue() {
    _continue = true;
    CompleteTagged(this);
}

Sequence UICardUnlock::DisplayCardsCoroutine() {
    const Modal modal;
    const Hold silence = GameUI::Instance().HideSpeech();
    const Ref<Graphic> dim = GameCamera::Instance().OverlayObjectsFade();
    const float alpha = dim->Color().a;
    _deck->SetPosition(GameUI::Instance().CardDeckButton()->sceneObject().Position());
    do {
        _tapToContinue->SetActive(true);
        FadeTo(_shade, DimAlpha, DimTime).SetRealTime().SetTag(this);
        while (!_cardsToDisplay.empty()) {
            // A card leaves the queue before it is shown, so Add accepts the same card again while
            // it is on the screen. One added meanwhile is taken next.
            const Ref<CardData> card = _cardsToDisplay.back();
            _cardsToDisplay.pop_back();
            co_await DisplayCardSequence(card);
        }
        _tapToContinue->SetActive(false);
        FadeTo(_shade, 0, DimTime).SetRealTime().SetTag(this);
        co_await FadeTo(dim, alpha, DimTime).SetRealTime().SetTag(this);
    } while (!_cardsToDisplay.empty());    // more may have come while it closed
    _timeStopped.reset();
    sceneObject().SetActive(false);
}

Sequence UICardUnlock::DisplayCardSequence(Ref<CardData> card) {
    Prepare(card);
    SceneObject& face = _uiCard->CardRect()->sceneObject();
    TweenGroup appearance;
    // Appended steps follow one another, and joined ones start together: 0.5 + 0.5 + 0.2 + 0.1 +
    // 0.5 + 0.5 makes 2.3 seconds if nobody taps.
    appearance.Append(FadeTo(GameCamera::Instance().OverlayObjectsFade(), DimAlpha, DimTime))
        .AppendCall([this] { Get<AudioSource>()->Play(); })
        .Append(ScaleTo(face, 1, CardTime).SetEase(Ease::OutBack))
        .Append(ScaleTo(_uiCard->StarsRect()->sceneObject(), 1, StarsTime))
        .AppendPause(StarsPause)
        .Append(FadeTo(_uiCard->NameText(), 1, PictureTime))
        .Join(FadeTo(_uiCard->Illustration(), 1, PictureTime))
        .Join(FadeTo(_mystery, 0, PictureTime))
        .AppendPause(LastPause);
    co_await appearance.SetRealTime().SetTag(this);

    _uiCard->Glow();
    Haptics::Pulse(HapticType::Success);
    // A tap during the appearance has set the flag as well. Without this reset, it would also send
    // the card away.
    _continue = false;
    co_await Until([this] { return _continue; });

    _continue = false;
    TweenGroup flight;
    flight.Append(MoveTo(face, _deck->Position(), FlyTime)).Join(ScaleTo(face, 0, FlyTime));
    co_await flight.SetRealTime().SetTag(this);
    // A tap during the flight leaves the flag set, and the bounce of the deck is skipped. The
    // bounce has no tag, so Continue doesn't cut it short.
    if (!_continue) PunchScale(_deck, Vector3(PunchStrength), PunchTime, 1).SetRealTime();
}

// Undoes what the last card left behind: its face ended at the deck with no size, its name and
// picture opaque, and the mystery faded out.
void UICardUnlock::Prepare(const Ref<CardData>& card) {
    _uiCard->SetCardData(card);
    SceneObject& face = _uiCard->CardRect()->sceneObject();
    face.SetLocalPosition(_initPos);
    face.SetLocalScale(0);
    _uiCard->StarsRect()->sceneObject().SetLocalScale(0);
    _uiCard->NameText()->SetColor({1, 1, 1, 0});
    _uiCard->Illustration()->SetColor({1, 1, 1, 0});
    _mystery->SetColor({1, 1, 1, 0.8f});
}
