/*
 * Builds a card in memory from the given looks; their name becomes the overriding id, so Id()
 * gives "CARD." followed by that name.
 */
#include "Scripts/Game/Items/CardData.h"

#include "Engine/Graphics/SpriteRenderer.h"

ASSET(CardData)

std::unique_ptr<CardData> CardData::Make(const Looks& looks) {
    std::unique_ptr<CardData> card(static_cast<CardData*>(Class().Make()));
    card->_overrideId = looks.name;
    card->_icon = looks.icon;
    card->_type = looks.type;
    card->_displayedName = looks.displayedName;
    card->_rankMax = looks.rankMax;
    card->_rarity = looks.rarity;
    card->_crewmate = looks.crewmate;
    return card;
}
