#pragma once
#include "Scripts/Game/Items/DataAsset.h"

class CardData;
class CrewmateData;
class Sprite;

enum class CardType { Perk = 0, Crewmate = 10, Tool = 20, Building = 30, Meal = 40 };
ENUM(CardType, Perk, Crewmate, Tool, Building, Meal)

enum class Rarity { Common, Uncommon, Rare };
ENUM(Rarity, Common, Uncommon, Rare)

/// What a card stands for.
class ICardProvider {
public:
    virtual const Ref<CardData>& Card() const = 0;

protected:
    ~ICardProvider() = default;
};

/// Something that the player finds, collects and improves. Crewmates and meals make cards of their own.
class CardData : public DataAsset, public ICardProvider {
public:
    struct Looks {
        std::string name;
        Ref<Sprite> icon;
        CardType type;
        std::string displayedName;
        int rankMax;
        ::Rarity rarity;
        Ref<CrewmateData> crewmate;
    };
    /// The card of something that has no card file.
    static std::unique_ptr<CardData> Make(const Looks& looks);

    const Ref<CardData>& Card() const override { return _self; }
    const Ref<Sprite>& Icon() const { return _icon; }
    CardType Type() const { return _type; }
    const std::string& DisplayedName() const { return _displayedName; }
    int RankMax() const { return _rankMax; }
    ::Rarity Rarity() const { return _rarity; }
    /// Whose card it is; empty for cards of other types.
    const Ref<CrewmateData>& Crewmate() const { return _crewmate; }

    FIELDS(DataAsset, _icon, _type, _displayedName, _rankMax, _rarity)

protected:
    std::string_view Kind() const override { return "CARD."; }

private:
    Ref<Sprite> _icon;
    CardType _type = CardType::Perk;
    std::string _displayedName;
    int _rankMax = 1;
    ::Rarity _rarity = ::Rarity::Common;
    Ref<CrewmateData> _crewmate;
    Ref<CardData> _self = *this;
};
