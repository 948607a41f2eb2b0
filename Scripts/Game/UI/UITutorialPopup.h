#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class Button;
class PageView;
class Text;

/// Help in pages. Its button turns them, and closes it after the last.
class UITutorialPopup : public Component {
public:
    /// Has it been read to the end? Kept in the preferences.
    bool IsDone() const;
    void SetIsDone(bool isDone);

    FIELDS(Component, _saveKey, _scrollView, _button, _buttonText)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override { _modal.reset(); }

private:
    void GoOn();
    bool IsLast(int step) const { return step + 1 >= _stepCount; }
    void OnStepChanged(int step);
    Sequence PreventMistouchSequence();

    std::string _saveKey;
    Ref<PageView> _scrollView;
    Ref<Button> _button;
    Ref<Text> _buttonText;

    int _stepCount = 0;
    std::optional<Modal> _modal;
};
