#pragma once
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/DataCount.h"

class ItemData;

/// What the cooking pot makes of raw food, for a crew that gets tired.
class MealData : public DataAsset, public ICardProvider {
public:
    using Ingredient = DataCount<ItemData>;

    /// Its energy stage, shown as stars: the crew gets no fresher than this by eating it.
    int Rank() const { return _rank; }
    float EnergyValue() const { return _energyValue; }
    const std::vector<Ingredient>& Ingredients() const { return _ingredients; }
    /// The shape of a cooked portion.
    const std::string& Model() const { return _model; }
    const Ref<Sprite>& Icon() const { return _icon; }
    const Ref<CardData>& Card() const override { return _card; }

    /// Makes its card. The registry does this once.
    void Initialize();

    FIELDS(DataAsset, _rank, _energyValue, _ingredients, _model, _icon, _displayName, _rarity)

protected:
    std::string_view Kind() const override { return "MEAL."; }

private:
    int _rank = 0;
    float _energyValue = 0;
    std::vector<Ingredient> _ingredients;
    std::string _model;
    Ref<Sprite> _icon;
    std::string _displayName;
    Rarity _rarity = Rarity::Common;

    std::unique_ptr<CardData> _ownedCard;
    Ref<CardData> _card;
};
