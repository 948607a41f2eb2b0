#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class ScrollView;
class UITutorialInteractive;

/// All islands, and where the player can sail. Open while its object is active.
class UIWorldMap : public Component {
    FIELDS(Component, _scrollRect, _tutorialInteractive)

protected:
    void OnActivated() override;
    void Tick() override;
    void OnDeactivated() override;

private:
    void ShowPlace();

    Ref<ScrollView> _scrollRect;
    Ref<UITutorialInteractive> _tutorialInteractive;

    std::optional<Modal> _modal;
};
