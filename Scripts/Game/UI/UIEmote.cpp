/*
 * Decides whether a remark may be made, and shows it over the speaker's head or as a bubble in a
 * column on the HUD. Both ways ask CheckEmoteTimer first and share its times, which are kept for
 * each type and not for each crewmate. The HUD bubbles come from a pool in which an inactive one
 * is free, while a second list keeps the order in which they were shown, to send the oldest away.
 * Waiting and hiding run on the bubble's own scene object, so one can be stopped without the
 * others.
 */
#include "Scripts/Game/UI/UIEmote.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"

COMPONENT(UIEmote)

namespace {

constexpr std::size_t CrewmateMessageMaxCount = 3;
constexpr float DisplayDuration = 5, ChangeTime = 0.3f;
constexpr float SlideFrom = -100, RiseBy = 20;

constexpr double TogetherTime = 0.5;    // several may say the same at once
/// For how long the others keep silent.
constexpr double SilenceAfter[CrewmateMessages::TypeCount] = {1, 5, 30, 30, 5, 1, 1, 1};

}    // namespace

void UIEmote::OnCreated() {
    _crewmateMessageTemplate->sceneObject().SetActive(false);
    // The elapsed time is infinite at first, so the first remark of each type passes.
    _latestTimes.fill(-Math::Infinity);
}

bool UIEmote::CheckEmoteTimer(CrewmateMessages::Type type) {
    double& latest = _latestTimes[std::size_t(type)];
    const double elapsed = Time::Now() - latest;
    // Only the time between the two limits is closed. With a silence of 30, a remark after 0.3
    // seconds passes, one after 4 is refused, and one after 31 passes. Each that passes starts the
    // time anew; a refusal leaves it alone.
    if (elapsed > TogetherTime && elapsed < SilenceAfter[int(type)]) return false;
    latest = Time::Now();
    return true;
}

void UIEmote::ShowWorldspace(CrewmateMessages::Type type, CrewmateCharacter& crewmate) {
    if (CheckEmoteTimer(type)) crewmate.UIMessage()->ShowWorldspace(_messages->RandomSelect(type), false);
}

void UIEmote::ShowScreenspace(CrewmateMessages::Type type, CrewmateCharacter& crewmate) {
    if (!CheckEmoteTimer(type)) return;
    const Ref<UICrewmateMessage> message = FreeMessage();
    // A bubble that faded by itself is still listed. Used again without this, it would stand first
    // and last in the list, and could be hidden as the oldest just when it is to be shown.
    std::erase(_lastCrewmateMessages, message);
    _lastCrewmateMessages.push_back(message);
    if (_lastCrewmateMessages.size() > CrewmateMessageMaxCount) {
        Hide(*_lastCrewmateMessages.front());
        _lastCrewmateMessages.erase(_lastCrewmateMessages.begin());
    }
    message->sceneObject().SetSiblingIndex(std::numeric_limits<int>::max());
    Show(*message);
    message->SetCharacter(crewmate);
    message->SetMessage(_messages->RandomSelect(type));
}

Ref<UICrewmateMessage> UIEmote::FreeMessage() {
    for (const Ref<UICrewmateMessage>& message : _crewmateMessagesPool) {
        // One that still fades is active and so not taken; the pool can therefore grow beyond the
        // three that may stand at once.
        if (!message->sceneObject().IsActive()) return message;
    }
    SceneObject* const column = _crewmateMessageTemplate->sceneObject().Parent().Get();
    return _crewmateMessagesPool.emplace_back(Instantiate(*_crewmateMessageTemplate, column));
}

void UIEmote::Show(UICrewmateMessage& message) {
    const Ref<Rect> rect = message.Get<Rect>();
    message.sceneObject().SetActive(true);
    // The position and size read below are the goals of the tweens, so the layout has to settle
    // them first. A bubble placed at x = 0 slides in from -100.
    message.LayoutGroup()->LayOutNow();
    FadeTo(message.CanvasGroup(), 1, ChangeTime).From(0.0f);
    MoveAnchoredAxisTo(rect, 0, rect->AnchoredPosition().x, ChangeTime).From(rect->AnchoredPosition().x + SlideFrom);
    SizeDeltaTo(rect, rect->SizeDelta(), ChangeTime).From(Vector2(rect->SizeDelta().x, 0));
    ::Run(HideLaterSequence(message), &message.sceneObject());
}

Sequence UIEmote::HideLaterSequence(Ref<UICrewmateMessage> message) {
    co_await Seconds(DisplayDuration);
    Hide(*message);
}

void UIEmote::Hide(UICrewmateMessage& message) {
    // Ends the wait of HideLaterSequence, which would otherwise hide the bubble once more later
    // on.
    StopAll(&message.sceneObject());
    ::Run(HideSequence(message), &message.sceneObject());
}

/// The others close up while it still fades.
Sequence UIEmote::HideSequence(Ref<UICrewmateMessage> message) {
    message->LayoutElement()->SetIgnored(true);
    MoveAnchoredAxisTo(message->Get<Rect>(), 1, RiseBy, ChangeTime).SetRelative();
    FadeTo(message->CanvasGroup(), 0, ChangeTime);
    co_await Seconds(ChangeTime);
    message->sceneObject().SetActive(false);
    // Back into the layout, or the bubble would get no place in the column when it is used again.
    message->LayoutElement()->SetIgnored(false);
}
