/*
 * Draws one island of the world map from its GameLevel and makes that level the current one when
 * tapped. Whether it can be reached, what it produces, its chests and the player's marker are read
 * each time the object is activated. Nothing here refreshes them while the map stays open.
 */
#include "Scripts/Game/UI/UIWorldMapIsland.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIWorldMap.h"

COMPONENT(UIWorldMapIsland)

void UIWorldMapIsland::OnCreated() { _islandButton->clicked.Add(this, &UIWorldMapIsland::PickIsland); }

void UIWorldMapIsland::PickIsland() {
    // UIWorldMap gives up its modal when it is deactivated, so the map is closed before the level
    // changes.
    GameUI::Instance().Screen<UIWorldMap>().sceneObject().SetActive(false);
    Game::Instance().SetCurrentLevel(_gameLevel);
}

bool UIWorldMapIsland::IsHere() const { return Game::Instance().CurrentLevel() == _gameLevel; }

void UIWorldMapIsland::OnActivated() {
    SetAvailable();
    SetResources();
    SetChest();
    _geolocation->SetActive(IsHere());
}

void UIWorldMapIsland::SetAvailable() {
    const Game& game = Game::Instance();
    // The hub has an unlock state of its own. For other levels the index counts from 0: with 3
    // unlocked, indices 0 to 2 are available.
    const bool isAvailable = _gameLevel->Type() == GameLevelType::HUB
                                 ? game.HUB()->IsUnlocked()
                                 : _gameLevel->Index() < game.UnlockedExpeditionLevelCount();
    _islandButton->SetInteractable(isAvailable);
    _crate->SetActive(isAvailable);
}

void UIWorldMapIsland::SetResources() {
    _producedResources->SetActive(_gameLevel->IsCompleted());
    const auto& items = _gameLevel->ProducedItems();
    for (std::size_t i = 0; i < _producedResource.size(); ++i) {
        const auto& [icon, count] = _producedResource[i];
        // Switches the icon's parent, not just the icon. With two items and three places, the
        // third is hidden and keeps its old content.
        icon->sceneObject().Parent()->SetActive(i < items.size());
        if (i >= items.size()) continue;
        icon->SetSprite(items[i].Data()->Icon());
        count->SetText(std::to_string(items[i].Count()));
    }
}

/// How many are left stays a secret until the player has sailed on.
void UIWorldMapIsland::SetChest() {
    if (_gameLevel->Type() == GameLevelType::HUB) return;
    const std::shared_ptr<LevelProfile> level = Game::Instance().Profile().Levels.TryGetRow(_gameLevel);
    // Without a saved row for the level the text stays as it is.
    if (!level) return;
    const auto& chests = level->Chests;
    const auto opened =
        std::count_if(chests.begin(), chests.end(), [](const auto& chest) { return chest->AlreadyOpen; });
    // Two opened chests of five read "2/?" before the level is completed and "2/5" afterwards.
    _crateText->SetText(std::to_string(opened) + "/" +
                        (_gameLevel->IsCompleted() ? std::to_string(chests.size()) : "?"));
}
