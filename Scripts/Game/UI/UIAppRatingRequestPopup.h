#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class Button;

/// Asks the player to rate the game. Open while its object is active.
class UIAppRatingRequestPopup : public Component {
public:
    /// Off: every question is answered with no at once, and nothing shows.
    bool Enabled = true;
    /// The game's own page. The game does not ask until it has one.
    std::string StoreURL;

    /// True once the player goes to the store, false if the popup is closed.
    Answer<bool> Show();
    void Rate();
    void Hide();
    /// For testers: the log tells the answer.
    void DebugShow() { ::Run(DebugShowSequence(), nullptr); }

    FIELDS(Component, _yesButton, StoreURL)
    OPERATIONS(Rate, Hide, DebugShow)

protected:
    void OnCreated() override;

private:
    Sequence DebugShowSequence();

    Ref<Button> _yesButton;

    std::optional<Modal> _modal;
    std::optional<Answer<bool>> _answer;    // while the question stands
};
