/*
 * Runs a speech bubble as one sequence: set the text, fade and scale in, wait, then fade and
 * shrink away. The wait ends by touch, or some time after the last letter. The text player is
 * switched on and off together with this component, and the arrow's endless motion ends with it
 * too. Both ways out, the end of the sequence and Hide, go through Disappear.
 */
#include "Scripts/Game/UI/UICrewmateMessage.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Interface/StaysOnScreen.h"
#include "Engine/Interface/Text.h"
#include "Engine/Interface/TextPlayer.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Items/CrewmateData.h"

COMPONENT(UICrewmateMessage)

namespace {

constexpr float ChangeTime = 0.2f, SmallScale = 0.7f;
constexpr float ReadingTime = 1.5f;    // after the last letter
constexpr float ArrowTime = 1, ArrowDrop = -20;

}    // namespace

void UICrewmateMessage::OnCreated() {
    _canvasGroup = Get<::CanvasGroup>();
    _layoutGroup = GetInParents<::LayoutGroup>(true);
    _layoutElement = Get<::LayoutElement>();
    _canvasGroup->SetAlpha(0);
    // Appear reckons from this size and not from the current one, which Disappear leaves shrunk;
    // otherwise the bubble would get smaller with every showing.
    _startScale = sceneObject().LocalScale();
}

void UICrewmateMessage::OnActivated() { _messageText->SetEnabled(true); }

void UICrewmateMessage::OnDeactivated() {
    _messageText->SetEnabled(false);
    _arrowMotion.Kill();
}

void UICrewmateMessage::SetCharacter(const CrewmateCharacter& character) {
    const CrewmateData& speaker = *character.Data();
    _nameText->SetText(speaker.DisplayName());
    _nameBackground->SetColor(speaker.UIColor());
    _nameBackground->sceneObject().SetActive(speaker.UnlockType() != CrewmateData::Unlock::MainCharacter);
}

void UICrewmateMessage::SetMessage(const std::string& message) const { _messageText->SetText(message); }

SequenceHandle UICrewmateMessage::ShowWorldspace(std::string message, bool waitForInteraction) {
    _arrowMotion.Kill();
    _arrow->sceneObject().SetActive(false);
    GetInChildren<StaysOnScreen>()->SetLeaves(!waitForInteraction);    // chatter is not worth hiding others for
    _showing.Start(ShowSequence(std::move(message), waitForInteraction), &sceneObject());
    return _showing;
}

void UICrewmateMessage::Hide() {
    // Once the sequence has ended, the bubble is vanishing already, and a second Disappear would
    // shrink it further.
    if (!_showing.IsRunning()) return;
    _showing.Stop();
    Disappear();
}

Sequence UICrewmateMessage::ShowSequence(std::string message, bool waitForInteraction) {
    SetEnabled(true);
    SetMessage(message);
    Appear();
    // A finger that was down before does not count.
    co_await Until([] { return !Touches::IsPrimaryHeld(); });
    if (waitForInteraction) {
        co_await WaitForTouchSequence();
    } else {
        co_await Until([this] { return _messageText->AreAllLettersShown(); });
        co_await Seconds(ReadingTime);
    }
    Disappear();
}

Sequence UICrewmateMessage::WaitForTouchSequence() {
    // If a touch ends this wait before the last letter, the rest of the text is shown and the
    // entrance jumps to its end as well.
    co_await Until([this] { return _messageText->AreAllLettersShown() || Touches::IsPrimaryHeld(); });
    if (!_messageText->AreAllLettersShown()) {
        _messageText->ShowAll();
        _scaling.Complete();
        _fading.Complete();
    }

    _arrow->sceneObject().SetActive(true);
    TweenGroup motion;
    motion.Insert(0, FadeTo(_arrow, 1, ArrowTime).From(0.0f));
    motion.Insert(0, MoveAnchoredAxisTo(_arrow->Get<Rect>(), 1, ArrowDrop, ArrowTime).From(0.0f));
    // Fades in while it moves from 0 to -20 within a second, then goes back the same way, over and
    // over until killed.
    _arrowMotion = motion.SetLoops(-1, LoopType::Yoyo);

    // The touch that revealed the text may still be held. It has to be lifted first, or one press
    // would both reveal and dismiss.
    co_await Until([] { return !Touches::IsPrimaryHeld(); });
    co_await Until([] { return Touches::IsPrimaryHeld(); });
    _arrowMotion.Kill();
    // The loop can be stopped at any faintness, so the arrow is set to full before the bubble
    // fades as a whole.
    _arrow->SetAlpha(1);
}

void UICrewmateMessage::Appear() {
    _scaling.Kill();
    _fading.Kill();
    // As large for somebody far away as for whom the camera looks at.
    const TargetCamera& camera = TargetCamera::Instance();
    // The scale grows with the depth: at a depth of 30 and a camera distance of 20 the bubble gets
    // 1.5 times its first size.
    const Vector3 scale = _startScale * (camera.MainCamera().ToScreen(sceneObject().Position()).z / camera.Distance());
    _scaling = ScaleTo(sceneObject(), scale, ChangeTime).From(scale * SmallScale);
    _fading = FadeTo(_canvasGroup, 1, ChangeTime).From(0.0f);
}

void UICrewmateMessage::Disappear() {
    _scaling.Kill();
    _fading.Kill();
    // Goes by the size it has now, so a bubble broken off while still growing shrinks from there
    // without a jump.
    _scaling = ScaleTo(sceneObject(), sceneObject().LocalScale() * SmallScale, ChangeTime);
    _fading = FadeTo(_canvasGroup, 0, ChangeTime);
    SetEnabled(false);
}
