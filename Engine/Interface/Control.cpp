/*
 * Turns presses, releases and clicks into a sinking animation, sound and events. A press moves
 * _pressed towards 1 and a release brings it back to 0; Sink scales that by the lip of the shown
 * skin, and Image reads both while painting. Toggle and ToggleGroup hold each other: SetGroup
 * keeps the group's list in step, and Turn walks it to switch the others off.
 */
#include "Engine/Interface/Control.h"

#include <algorithm>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Skin.h"
#include "Engine/System/Haptics.h"

COMPONENT(Control)
COMPONENT(Button)
COMPONENT(Toggle)
COMPONENT(ToggleGroup)

namespace {

constexpr float PressTime = 0.06f, ReleaseTime = 0.14f;
constexpr float PressedLip = 2;    // what still shows of it

}    // namespace

bool Control::IsUsable() const {
    if (!interactable || !IsActive()) return false;
    // Starts at the control's own object and goes up to the root, so one enabled group blocks all
    // controls beneath it.
    for (const SceneObject* object = &sceneObject(); object; object = object->Parent().Get()) {
        const Ref<CanvasGroup> group = object->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->IsInteractable()) return false;
    }
    return true;
}

void Control::OnPress(PointerEvent&) {
    if (IsUsable()) ShowPressed(true);
}

// Not gated by IsUsable: a control switched off while held must still come up.
void Control::OnRelease(PointerEvent&) { ShowPressed(false); }

void Control::OnDeactivated() {
    _pressing.Kill();
    _pressed = 0;
}

void Control::ShowPressed(bool isPressed) {
    // The value alone does not tell: a press that has just begun may still be at 0 with its tween
    // running.
    if (!isPressed && _pressed == 0 && !_pressing.IsRunning()) return;
    _pressing.Kill();
    _pressing = TweenTo<float>(this, [this] { return _pressed; }, [this](float value) { _pressed = value; },
                               isPressed ? 1.0f : 0.0f, isPressed ? PressTime : ReleaseTime);
    _pressing.SetRealTime();
    // OutBack overshoots, so _pressed dips below 0 and the lip is briefly longer than at rest.
    if (!isPressed) _pressing.SetEase(Ease::OutBack);
}

void Control::ShowTap() {
    // Set first, as ShowPressed(false) would return at 0.
    _pressed = 1;
    ShowPressed(false);
}

float Control::Sink() const {
    if (_pressed == 0) return 0;
    const Ref<Image> image = Get<Image>();
    const Ref<Skin> skin = image ? ShownSkin(image->Skin()) : nullptr;
    // A lip of 8 pressed halfway sinks (8 - 2) * 0.5 = 3; one of 2 or less stays put.
    return skin ? std::max(skin->lip - PressedLip, 0.0f) * _pressed : 0;
}

Ref<Skin> Control::ShownSkin(const Ref<Skin>& own) const {
    return own && own->unavailable && !IsUsable() ? own->unavailable : own;
}

void Control::AnswerClick() const {
    const Ref<AudioSource> source = Get<AudioSource>();
    if (!source) return;
    source->PlayOneShot(source->Clip());
    Haptics::Pulse(HapticType::Selection);
}

void Button::OnClick(PointerEvent&) {
    if (!IsUsable()) return;
    AnswerClick();
    // Comes last, since a handler may destroy this button.
    clicked.Raise();
}

void Button::Submit() {
    if (!IsUsable()) return;
    ShowTap();
    clicked.Raise();
}

/// Every toggle of a group is in it before any screen can choose one: screens do so while they open.
void Toggle::OnFieldsSet() { SetGroup(group); }

void Toggle::SetGroup(const Ref<ToggleGroup>& value) {
    // Leaving before joining keeps a toggle listed once, even when the same group is set again.
    if (group) std::erase(group->_toggles, Ref<Toggle>(this));
    group = value;
    if (group) group->_toggles.push_back(this);
}

void Toggle::Turn(bool on, bool tells) {
    if (isOn == on) return;
    isOn = on;
    Show(!IsActive());
    if (on && group) {
        // A copy, because handlers called in the loop may change the group's list.
        const std::vector<Ref<Toggle>> others = group->_toggles;
        for (const Ref<Toggle>& other : others) {
            if (other && other.Get() != this) other->Turn(false, tells);
        }
    }
    if (tells) changed.Raise(on);
}

void Toggle::OnClick(PointerEvent&) {
    // Only clicks are held back here; SetOn(false) can still leave the group with none.
    const bool isLast = isOn && group && !group->allowsNone;
    if (!IsUsable() || isLast) return;
    AnswerClick();
    SetOn(!isOn);
}

Ref<Skin> Toggle::ShownSkin(const Ref<Skin>& own) const { return Control::ShownSkin(isOn && onSkin ? onSkin : own); }

void Toggle::Show(bool isInstant) {
    if (mark) mark->SetActive(isOn);
    if (!knob) return;
    const float place = isOn ? travel : -travel;
    if (isInstant) {
        knob->SetAnchoredPosition({place, knob->AnchoredPosition().y});
    } else {
        MoveAnchoredAxisTo(knob, 0, place, ReleaseTime).SetRealTime();
    }
}

Ref<Toggle> ToggleGroup::Chosen() const {
    const auto chosen =
        std::find_if(_toggles.begin(), _toggles.end(), [](const auto& toggle) { return toggle && toggle->IsOn(); });
    return chosen == _toggles.end() ? nullptr : *chosen;
}
