/*
 * Takes a popup through Hidden, Showing, Shown and Hiding. Show and Hide start a tween of alpha
 * and scale, and its end sets the final state; HideInstant goes there at once. Changes of state
 * pass through SetDisplayState, which calls the matching hook, while waiting sequences simply
 * watch _displayState.
 */
#include "Plugins/TavrikTech/UI/UIPopup.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/UI/ExpandFullscreen.h"

COMPONENT(UIPopup)

namespace {

constexpr float ChangeTime = 1.0f / 6;

Sequence AnswerSequence(Sequence wait, Answer<bool> answer) {
    co_await std::move(wait);
    answer.Give(true);
}

}    // namespace

void UIPopup::Show() {
    // By default this refuses during Hiding too, as the content stays active until Hidden.
    if (!CanShow()) return;
    _content->SetActive(true);
    sceneObject().SetActive(true);
    ChangeTo(ShownLook, DisplayStateType::Shown);
    SetDisplayState(DisplayStateType::Showing);
}

void UIPopup::Hide() {
    // The content is still active during Hiding, so CanHide alone would let a second call start
    // the tween again.
    if (!CanHide() || _displayState == DisplayStateType::Hiding) return;
    ChangeTo(HiddenLook, DisplayStateType::Hidden);
    SetDisplayState(DisplayStateType::Hiding);
}

void UIPopup::HideInstant() {
    if (!CanHide()) return;
    _change.Kill();    // or it would close the popup if it is opened again at once
    // Passes through Hiding so that OnHiding comes before OnHidden here as well.
    SetDisplayState(DisplayStateType::Hiding);
    Look(HiddenLook);
    SetDisplayState(DisplayStateType::Hidden);
}

void UIPopup::SetDisplayState(DisplayStateType state) {
    // Setting the state it already has calls no hook.
    if (std::exchange(_displayState, state) == state) return;
    switch (state) {
        // Switched off before the hook, so that by default CanShow is true again inside OnHidden.
        case DisplayStateType::Hidden: _content->SetActive(false); return OnHidden();
        case DisplayStateType::Showing:
            if (_forceFullscreen) CoverScreen();
            return OnShowing();
        case DisplayStateType::Shown: return OnShown();
        case DisplayStateType::Hiding: return OnHiding();
    }
}

Ref<CanvasGroup> UIPopup::FadeGroup() const { return _content->GetInChildren<CanvasGroup>(true); }

void UIPopup::Look(const LookType& look) {
    if (const Ref<CanvasGroup> group = FadeGroup()) group->SetAlpha(look.alpha);
    _content->SetLocalScale(look.scale);
}

void UIPopup::ChangeTo(const LookType& look, DisplayStateType end) {
    _change.Kill();
    TweenGroup change;
    if (const Ref<CanvasGroup> group = FadeGroup()) change.Insert(0, FadeTo(group, look.alpha, ChangeTime));
    change.Insert(0, ScaleTo(_content, look.scale, ChangeTime));
    // The callback holds this, which is why OnDestroyed kills the tween.
    change.SetRealTime().OnComplete([this, end] { SetDisplayState(end); });
    _change = change;
}

void UIPopup::CoverScreen() {
    const Vector3 scale = sceneObject().LocalScale();
    // Expand measures rightly only at scale 1; the look's scale is put back afterwards.
    sceneObject().SetLocalScale(1);
    ExpandFullscreen::Expand(*Get<Rect>());
    sceneObject().SetLocalScale(scale);
}

Sequence UIPopup::WaitFor(DisplayStateType state, DisplayStateType orElse) const {
    // HideInstant leaves Hiding within the same call, so a wait for Hiding would miss it if Hidden
    // did not end it too.
    co_await Until([=, this] { return _displayState == state || _displayState == orElse || !IsAlive(); });
}

Answer<bool> UIPopup::Awaited(Sequence wait) {
    Answer<bool> answer;
    Run(AnswerSequence(std::move(wait), answer), nullptr, Segment::RealTime);
    return answer;
}
