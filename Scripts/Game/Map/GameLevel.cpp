#include "Scripts/Game/Map/GameLevel.h"

#include "Scripts/Game/Items/ItemData.h"

COMPONENT(GameLevel)

int GameLevel::Index() const {
    if (_type == GameLevelType::HUB) return -1;
    const std::string& name = sceneObject().Name();
    const auto number = Numbers::ToWhole(name);
    if (!number) throw std::invalid_argument("An expedition's name is its number, and not \"" + name + "\"");
    return int(*number) - 1;
}
