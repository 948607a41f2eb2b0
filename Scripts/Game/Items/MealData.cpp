/*
 * Makes a meal's card from its own name, icon and rarity; until Initialize has run, Card() is
 * empty.
 */
#include "Scripts/Game/Items/MealData.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"

ASSET(MealData)

void MealData::Initialize() {
    _ownedCard = CardData::Make({Name(), _icon, CardType::Meal, _displayName, 1, _rarity, {}});
    _card = _ownedCard.get();
}
