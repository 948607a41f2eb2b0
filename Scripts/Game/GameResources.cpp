/*
 * Fills the table that finds data by id, once, in OnAwake. Crewmates and meals are initialized and
 * registered together with the card each provides; items, authored cards and levels are registered
 * as they are. On the way the cards are joined into one list and the levels split into the hub and
 * the sorted expeditions. A duplicate id throws out of OnAwake and ends the setup there.
 */
#include "Scripts/Game/GameResources.h"

#include "Engine/Graphics/Material.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Plugins/TavrikTech/UI/UIPoolableImage.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/ItemObject.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(GameResources)

namespace {
constexpr int PreloadedImages = 30;    // as many coins as fly at once
}

void GameResources::OnAwake() {
    std::vector<Ref<CardData>> generated;
    const auto registerWithCard = [&](auto& provider) {
        provider.Initialize();
        RegisterData(*provider.Card());
        RegisterData(provider);
        generated.push_back(provider.Card());
    };
    for (const Ref<CrewmateData>& crewmate : _crewmateDatas) registerWithCard(*crewmate);
    for (const Ref<ItemData>& item : _itemDatas) RegisterData(*item);
    for (const Ref<MealData>& meal : _mealDatas) registerWithCard(*meal);
    for (const Ref<CardData>& card : _cardDatas) RegisterData(*card);
    _allCards = _cardDatas;
    _allCards.insert(_allCards.end(), generated.begin(), generated.end());

    for (const Ref<GameLevel>& level : _levels) {
        RegisterData(*level);
        if (level->Type() == GameLevelType::HUB) {
            // If several levels are of type HUB, the last one listed stays.
            _hubLevel = level;
        } else {
            _expeditionLevels.push_back(level);
        }
    }
    std::sort(_expeditionLevels.begin(), _expeditionLevels.end(),
              [](const Ref<GameLevel>& a, const Ref<GameLevel>& b) { return a->Index() < b->Index(); });

    if (_poolableImage) Pool::Instance().Preload(*_poolableImage, PreloadedImages, true);
}

void GameResources::RegisterData(IData& data) {
    // emplace leaves an existing entry alone, so the first holder of an id keeps it when this
    // throws.
    if (!_dataTable.emplace(data.Id(), data).second) throw std::invalid_argument("Two assets have the id " + data.Id());
}
