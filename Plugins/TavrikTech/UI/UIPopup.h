#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

class CanvasGroup;

/// Fades its content in and out, also while the game stands still. Derive from it to join in.
class UIPopup : public Component {
public:
    enum class DisplayStateType { Hidden, Showing, Shown, Hiding };
    DisplayStateType DisplayState() const { return _displayState; }

    /// While the content is switched off.
    virtual bool CanShow() const { return !_content->IsActive(); }
    virtual bool CanHide() const { return _content->IsActive(); }
    // Without effect unless it can.
    void Show();
    void Hide();
    void HideInstant();

    // For sequences.
    Sequence WaitForShownCoroutine() const { return WaitFor(DisplayStateType::Shown, DisplayStateType::Shown); }
    Sequence WaitForHidingCoroutine() const { return WaitFor(DisplayStateType::Hiding, DisplayStateType::Hidden); }
    Sequence WaitForHiddenCoroutine() const { return WaitFor(DisplayStateType::Hidden, DisplayStateType::Hidden); }
    // For all others.
    Answer<bool> WaitForShownAsync() const { return Awaited(WaitForShownCoroutine()); }
    Answer<bool> WaitForHidingAsync() const { return Awaited(WaitForHidingCoroutine()); }

    FIELDS(Component, _content, _forceFullscreen)
    OPERATIONS(Show, Hide, HideInstant)

protected:
    virtual void OnShowing() {}
    virtual void OnShown() {}
    virtual void OnHiding() {}
    virtual void OnHidden() {}

    void OnCreated() override { Look(HiddenLook); }
    void OnDestroyed() override { _change.Kill(); }

private:
    struct LookType {
        float alpha, scale;
    };
    static constexpr LookType HiddenLook{0, 1.1f}, ShownLook{1, 1};

    void SetDisplayState(DisplayStateType state);
    Ref<CanvasGroup> FadeGroup() const;
    void Look(const LookType& look);
    void ChangeTo(const LookType& look, DisplayStateType end);
    void CoverScreen();
    Sequence WaitFor(DisplayStateType state, DisplayStateType orElse) const;
    static Answer<bool> Awaited(Sequence wait);

    Ref<SceneObject> _content;
    bool _forceFullscreen = false;    // covers the whole screen each time

    DisplayStateType _displayState = DisplayStateType::Hidden;
    Tween _change;
};
