#pragma once
#include "Scripts/Game/Items/DataAsset.h"
#include "Scripts/Game/Items/DataCount.h"

class Sprite;

enum class ItemType { Tool = 0, Gold = 1, RawMaterial = 10, Material = 11, RawFood = 20, Food = 21 };
ENUM(ItemType, Tool, Gold, RawMaterial, Material, RawFood, Food)

/// Something that lies in the world, is carried, and pays for what is built.
class ItemData : public DataAsset {
public:
    const Ref<Sprite>& Icon() const { return _icon; }
    const std::string& DisplayedName() const { return _displayedName; }
    /// The shape it has in the world: "Models/Items/Wood". No two items share one.
    const std::string& Model() const { return _model; }
    ItemType Type() const { return _type; }
    /// The items it stands for, or nothing: a bundle becomes these as soon as somebody gets it.
    const std::vector<DataCount<ItemData>>& Bundle() const { return _bundle; }

    FIELDS(DataAsset, _icon, _displayedName, _model, _type, _bundle)

protected:
    std::string_view Kind() const override { return "ITEM."; }

private:
    Ref<Sprite> _icon;
    std::string _displayedName;
    std::string _model;
    ItemType _type = ItemType::Tool;
    std::vector<DataCount<ItemData>> _bundle;
};
