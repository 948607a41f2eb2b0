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

/// Brings the player's island as near to the middle as the list allows.
void UIWorldMap::ShowPlace() {
    const float view = _scrollRect->Viewport().Height();
    const float beyond = std::max(_scrollRect->Content()->Height() - view, 1.0f);
    for (const UIWorldMapIsland* island : AllInChildren<UIWorldMapIsland>()) {
        if (!island->IsHere()) continue;
        const float above = -island->Get<Rect>()->AnchoredPosition().y - view / 2;
        _scrollRect->SetVerticalPosition(1 - std::clamp(above / beyond, 0.0f, 1.0f));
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
