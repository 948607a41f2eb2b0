#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class Button;

/// Asks the player to rate the game. Open while its object is active.
class UIAppRatingRequestPopup : public Component {
public:
    /// Off: every question is answered with no at once, and nothing shows.
    bool Enabled = true;

    /// True once the player goes to the store, false if the popup is closed.
    Answer<bool> Show();
    void Rate();
    void Hide();
    /// For testers: the log tells the answer.
    void DebugShow() { ::Run(DebugShowSequence(), nullptr); }

    FIELDS(Component, _yesButton, _storeURL)
    OPERATIONS(Rate, Hide, DebugShow)

protected:
    void OnCreated() override;

private:
    Sequence DebugShowSequence();

    Ref<Button> _yesButton;
    std::string _storeURL;

    std::optional<Modal> _modal;
    std::optional<Answer<bool>> _answer;    // while the question stands
};
