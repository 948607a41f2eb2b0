#include "Scripts/Game/UI/UIWorldMap.h"

#include "Engine/Interface/ScrollView.h"
#include "Scripts/Game/UI/UITutorialInteractive.h"
#include "Scripts/Game/UI/UIWorldMapIsland.h"

COMPONENT(UIWorldMap)

void UIWorldMap::OnActivated() {
    _modal.emplace();
    ShowPlace();
    if (!_tutorialInteractive->IsDone()) _tutorialInteractive->sceneObject().SetActive(true);
}

/// Where the player is now.
void UIWorldMap::ShowPlace() {
    const float height = _scrollRect->Content()->Height();
    for (const UIWorldMapIsland* island : AllInChildren<UIWorldMapIsland>()) {
        if (island->IsHere()) _scrollRect->SetVerticalPosition(1 + island->Get<Rect>()->AnchoredPosition().y / height);
    }
}

/// The tutorial points at what is at the top.
void UIWorldMap::Tick() {
    if (!_tutorialInteractive->IsDone()) _scrollRect->SetVerticalPosition(1);
}

void UIWorldMap::OnDeactivated() {
    _modal.reset();
    sceneObject().SetActive(false);
}
