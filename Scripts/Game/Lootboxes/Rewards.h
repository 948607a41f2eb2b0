#pragma once
#include "Engine/Time/Sequence.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/DataCountTable.h"

class ItemData;

enum class ChestType { NoChest = 0, SmallChest = 10, Chest = 11, LargeChest = 12 };
ENUM(ChestType, NoChest, SmallChest, Chest, LargeChest)

/// What the player finds in a chest. The screen that opens it hands it over.
class Rewards {
public:
    using CardList = std::vector<Ref<CardData>>;

    /// Draws what a chest from the shop holds: materials, and cards that the player can use now.
    static Rewards Draw(ChestType type);
    /// Draws one and opens it before the player. Over when its screen has closed.
    static SequenceHandle BeginOpenLootbox(ChestType type);

    ChestType Type() const { return _type; }
    const DataCountTable<ItemData>& Items() const { return _items; }
    /// One copy each, in the order in which they are shown.
    const CardList& Cards() const { return _cards; }

    FIELDS(Record, _type, _items, _cards)

private:
    ChestType _type = ChestType::NoChest;
    DataCountTable<ItemData> _items;
    CardList _cards;
};
