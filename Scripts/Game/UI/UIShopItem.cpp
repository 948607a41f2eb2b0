/*
 * Shows one offer of the shop and carries out its purchase. Price, lock and reward come from the
 * fields, which SetDailyShop overwrites for a daily offer. Refresh derives the whole look from
 * Locked and CanBuy, so whatever changes gold or a sold mark has to be followed by a refresh. Buy
 * either passes a dollar offer to the shop screen, or takes the gold, gives the reward, marks the
 * offer and has the shop redraw all offers.
 */
#include "Scripts/Game/UI/UIShopItem.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/UI/Countdown.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICard.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Scripts/Game/UI/UIShop.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(UIShopItem)

namespace {

constexpr Color Affordable{0, 0, 0, 1}, TooDear{1, 0, 0, 1};

}    // namespace

void UIShopItem::OnCreated() {
    _buyButton->clicked.Add(this, &UIShopItem::Buy);
    _shop = GetInParents<UIShop>(true);
}

void UIShopItem::SetDailyShop(DailyShopItem& dailyShopItem) {
    // Keeps a pointer into the caller's list, so that Buy can mark the entry there. The entry must
    // stay where it is until the next call.
    _dailyShopItem = &dailyShopItem;
    _costCount = dailyShopItem.Cost;
    _rewardCardData = dailyShopItem.CardData.Data();
    _rewardItemData = dailyShopItem.ItemData.Data();
    // Card data wins; without it the offer counts as a material and needs item data.
    _itemType = _rewardCardData ? ItemType::Card : ItemType::Material;
    _rewardCount = dailyShopItem.Count;
    Refresh();
}

bool UIShopItem::IsFreeChest() const {
    return _costCount == 0 && _itemType == ItemType::Lootbox && _rewardLootbox == ChestType::SmallChest;
}

bool UIShopItem::Locked() const {
    // A daily offer depends on its sold mark alone. Among the others only the free chest can be
    // locked.
    if (_dailyShopItem) return _dailyShopItem->Sold;
    return IsFreeChest() && Game::Instance().Shop()->FreeChestClaimed();
}

bool UIShopItem::CanBuy() const {
    // Gold is compared inclusively: a price of 300 can be paid with exactly 300. Dollar offers
    // ignore the purse.
    return !Locked() && (_costCurrency == CostCurrency::Dollar || _costCount <= Belongings().Gold());
}

// What one sees.

void UIShopItem::Refresh() {
    // A locked offer shows one of two notes: sold for a daily one, the countdown for the free
    // chest.
    _sold->SetActive(_dailyShopItem && Locked());
    _nextAvailable->SetActive(!_dailyShopItem && Locked());
    _price->SetActive(!Locked());
    ShowPrice();
    ShowReward();
    _buyButton->SetInteractable(CanBuy());
    _priceText->SetColor(CanBuy() ? Affordable : TooDear);
}

void UIShopItem::ShowPrice() {
    const bool isForGold = _costCurrency == CostCurrency::Gold;
    if (!isForGold) {
        _priceText->SetText("$" + Numbers::ToText(SingleExtender::Round(_costValue, 0.01f)));
    } else {
        _priceText->SetText(_costCount == 0 ? "Free" : std::to_string(_costCount));
        _currencyIcon->SetSprite(GameResources::Instance().CoinSprite());
    }
    // Neither a dollar price nor "Free" has a coin beside it.
    _currencyIcon->sceneObject().SetActive(isForGold && _costCount != 0);
}

void UIShopItem::ShowReward() {
    // A card draws itself and a pack has no single picture, so both go without icon, shadow and
    // count.
    const bool isCard = _itemType == ItemType::Card, hasPicture = !isCard && _section != ShopSection::Pack;
    if (isCard) _card->SetCardData(_rewardCardData);
    if (_itemType == ItemType::Material && hasPicture) {
        _icon->SetSprite(_rewardItemData->Icon());
        _iconShadow->SetSprite(_rewardItemData->Icon());
    }
    if (_itemType == ItemType::Material || _itemType == ItemType::Gold) {
        _countText->SetText(std::to_string(_rewardCount));
    }

    // Offers that never hold a card may leave this field empty; a card offer must have it.
    if (_card) _card->sceneObject().SetActive(isCard);
    _icon->sceneObject().SetActive(hasPicture);
    _iconShadow->sceneObject().SetActive(hasPicture);
    _countText->sceneObject().SetActive(hasPicture);
}

void UIShopItem::RefreshCountdown(double remainingTime) {
    _nextAvailableValueText->SetText(Countdown::ToText(remainingTime));
}

// What one gets.

void UIShopItem::Buy() {
    if (_costCurrency == CostCurrency::Dollar) {
        OfferForMoney();
        return;
    }
    // CanBuy is not asked here. The buttons ask it beforehand, by being interactable only if it
    // holds.
    Belongings().RemoveGold(_costCount);
    Give();
    Haptics::Pulse(HapticType::LightImpact);
    if (_dailyShopItem) _dailyShopItem->Sold = true;
    if (_section == ShopSection::Chest) {
        // Names count from 1: the chest at index 0 is reported as "Chest_1".
        Analytics::Instance().ShopChestOpened("Chest_" + std::to_string(_shop->GetChestIndex(*this) + 1));
    }
    // The marks are set before the refresh below, which reads them through Locked.
    if (IsFreeChest()) Game::Instance().Shop()->SetFreeChestClaimed(true);
    _shop->Refresh();
}

void UIShopItem::Give() {
    switch (_itemType) {
        case ItemType::Material: Belongings().AddItems(_rewardItemData, _rewardCount); break;
        case ItemType::Gold: Belongings().AddGold(_rewardCount); break;
        case ItemType::Card:
            // One card is given, whatever the reward count says.
            Belongings().AddCards(_rewardCardData, 1);
            GameUI::Instance().Screen<UICardUnlock>().DisplayCard(_rewardCardData, true);
            break;
        // Opening takes a while, so it runs on its own and Buy goes on at once.
        case ItemType::Lootbox: ::Run(BuySequence(), this); break;
    }
}

void UIShopItem::OfferForMoney() {
    if (_section == ShopSection::Pack) {
        _shop->ShowPackPopup();
    } else {
        // The section and the place among the gold offers make up the id: index 1 in the Gold
        // section gives "Gold_2".
        _shop->ShowIAP(std::string(EnumName(_section)) + "_" + std::to_string(_shop->GetGoldIndex(*this) + 1),
                       _costValue);
    }
}

/// The shop makes room for the chest, and comes back.
Sequence UIShopItem::BuySequence() {
    // Lives as long as the sequence, and so covers the whole opening.
    const Modal modal;
    _shop->SetEnabled(false);
    co_await Rewards::BeginOpenLootbox(_rewardLootbox);
    _shop->SetEnabled(true);
}
