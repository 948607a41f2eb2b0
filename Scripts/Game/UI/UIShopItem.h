#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Lootboxes/Rewards.h"

class Button;
class Image;
class Text;
class UICard;
class UIShop;
struct DailyShopItem;

/// An offer of the shop: what the player gets, and what it costs. A tap buys it.
class UIShopItem : public Component {
public:
    enum class ShopSection { Chest, Pack, Daily, Gold };
    enum class CostCurrency { Gold, Dollar };
    enum class ItemType { Material, Gold, Card, Lootbox };

    /// Offers what is saved for today. It stays there, and is marked once it is sold.
    void SetDailyShop(DailyShopItem& dailyShopItem);
    void Refresh();
    /// Seconds until the free chest is back.
    void RefreshCountdown(double remainingTime);
    void Buy();

    bool IsFreeChest() const;
    /// Sold today, or a free chest that has been taken.
    bool Locked() const;
    bool CanBuy() const;

    const Ref<Image>& Icon() const { return _icon; }
    const Ref<Text>& CountText() const { return _countText; }
    const Ref<Text>& PriceText() const { return _priceText; }
    CostCurrency CostCur() const { return _costCurrency; }
    /// In dollars.
    float CostValue() const { return _costValue; }

    FIELDS(Component, _section, _costCurrency, _costCount, _costValue, _itemType, _rewardCount, _rewardItemData,
           _rewardCardData, _rewardLootbox, _icon, _iconShadow, _currencyIcon, _countText, _price, _priceText, _card,
           _buyButton, _sold, _nextAvailable, _nextAvailableValueText)

protected:
    void OnCreated() override;

private:
    void ShowPrice();
    void ShowReward();
    void Give();
    void OfferForMoney();
    Sequence BuySequence();

    ShopSection _section = ShopSection::Chest;
    CostCurrency _costCurrency = CostCurrency::Gold;
    int _costCount = 0;      // gold; 0 is free
    float _costValue = 0;    // dollars
    ItemType _itemType = ItemType::Material;
    int _rewardCount = 0;    // of the material, or of gold
    Ref<ItemData> _rewardItemData;
    Ref<CardData> _rewardCardData;
    ChestType _rewardLootbox = ChestType::NoChest;
    Ref<Image> _icon, _iconShadow, _currencyIcon;
    Ref<Text> _countText;
    Ref<SceneObject> _price;
    Ref<Text> _priceText;
    Ref<UICard> _card;
    Ref<Button> _buyButton;
    Ref<SceneObject> _sold, _nextAvailable;
    Ref<Text> _nextAvailableValueText;

    Ref<UIShop> _shop;
    DailyShopItem* _dailyShopItem = nullptr;    // in the saved record; the shop brings another when it draws anew
};
ENUM(UIShopItem::ShopSection, Chest, Pack, Daily, Gold)
ENUM(UIShopItem::CostCurrency, Gold, Dollar)
ENUM(UIShopItem::ItemType, Material, Gold, Card, Lootbox)
