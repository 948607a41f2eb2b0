#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Pointers.h"
#include "Engine/Time/Tween.h"

/// Something to press. The image beside it shows its state: pressed ones sink onto their lip with all that is on them,
/// unavailable ones turn pale. With an AudioSource beside it, each click is heard and felt.
class Control : public Component, public PressHandler, public ReleaseHandler {
public:
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool isInteractable) { interactable = isInteractable; }
    /// Interactable, active, and in no group that is switched off.
    bool IsUsable() const;

    void OnPress(PointerEvent& event) override;
    void OnRelease(PointerEvent& event) override;

    // For those who paint it.

    /// 0 to 1.
    float Pressed() const { return _pressed; }
    /// How far it has sunk, in units.
    float Sink() const;
    /// Instead of the image's own skin.
    virtual Ref<Skin> ShownSkin(const Ref<Skin>& own) const;

    FIELDS(Component, interactable)
    OPERATIONS(SetInteractable)

protected:
    void OnDeactivated() override;
    /// Down at once, up with a little spring; by the real clock.
    void ShowPressed(bool isPressed);
    /// As if a finger had just let go.
    void ShowTap();
    /// With the sound of the source beside it and a pulse, if there is a source.
    void AnswerClick() const;

private:
    bool interactable = true;
    float _pressed = 0;
    Tween _pressing;
};

/// Calls `clicked`. Whoever hears it may remove handlers, hide the button or destroy it.
class Button : public Control, public ClickHandler {
public:
    WiredEvent<> clicked;

    void OnClick(PointerEvent& event) override;
    /// Does what a click does, without a finger.
    void Submit();

    FIELDS(Control, clicked)
    OPERATIONS(Submit)
};

class ToggleGroup;

/// On or off, and turned over by a click.
class Toggle : public Control, public ClickHandler {
public:
    /// Tells the new value, and only real changes.
    WiredEvent<bool> changed;

    bool IsOn() const { return isOn; }
    void SetOn(bool on) { Turn(on, true); }
    /// Without telling anybody.
    void SetOnQuietly(bool on) { Turn(on, false); }
    void SetGroup(const Ref<ToggleGroup>& value);

    void OnClick(PointerEvent& event) override;
    Ref<Skin> ShownSkin(const Ref<Skin>& own) const override;

    FIELDS(Control, isOn, changed, group, onSkin, mark, knob, travel)
    OPERATIONS(SetOn, SetOnQuietly)

protected:
    void OnFieldsSet() override;
    void OnActivated() override { Show(true); }

private:
    void Turn(bool on, bool tells);
    void Show(bool isInstant);

    bool isOn = false;
    Ref<ToggleGroup> group;
    Ref<Skin> onSkin;         // the image's while on
    Ref<SceneObject> mark;    // seen while on
    Ref<Rect> knob;           // slides `travel` to either side
    float travel = 0;
};

/// Of its toggles one is on: turning it on turns off the others.
class ToggleGroup : public Component {
public:
    /// Empty if none is on.
    Ref<Toggle> Chosen() const;

    FIELDS(Component, allowsNone)

private:
    friend class Toggle;
    bool allowsNone = false;
    std::vector<Ref<Toggle>> _toggles;
};
