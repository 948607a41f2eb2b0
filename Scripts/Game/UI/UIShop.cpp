/*
 * Runs the shop screen: it hands today's offers to the daily slots, redraws all offers when the
 * shop's data changes, and polls the countdowns. Activation subscribes to the shop's change event
 * and deactivation unsubscribes, so a closed screen does not react. Offers call back into it after
 * a purchase, to be redrawn or to pass on a payment in dollars.
 */
#include "Scripts/Game/UI/UIShop.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/UI/Countdown.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIPack.h"
#include "Scripts/Game/UI/UIShopItem.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(UIShop)

namespace {

constexpr const char* PackId = "Pack_1";

Shop& TheShop() { return *Game::Instance().Shop(); }

// Compares addresses, so it finds this very object and not one with equal contents; -1 if the list
// lacks it.
int IndexOf(const UIShopItem& item, const std::vector<Ref<UIShopItem>>& items) {
    const auto found =
        std::find_if(items.begin(), items.end(), [&](const Ref<UIShopItem>& other) { return other.Get() == &item; });
    return found == items.end() ? -1 : int(found - items.begin());
}

}    // namespace

void UIShop::OnCreated() {
    UIMenu::OnCreated();
    _allItems = AllInChildren<UIShopItem>();
    _packPopupButton->clicked.Add(this, [this] {
        _packPopup->sceneObject().SetActive(false);
        ShowIAP(PackId, _packItem->CostValue());
    });
}

void UIShop::OnActivated() {
    UIMenu::OnActivated();
    GameUI::Instance().TownHallButton()->sceneObject().SetActive(true);
    if (TheShop().IsFirstTimeOpen()) {
        TheShop().OnFirstTimeOpen();
        TheShop().SetIsFirstTimeOpen(false);
    }
    TheShop().Changed.Add(this, &UIShop::OnShopChanged);
    OnShopChanged();
}

void UIShop::OnDeactivated() {
    UIMenu::OnDeactivated();
    // The game may already be gone when the scene is torn down, and TheShop() needs its instance.
    if (Game::HasInstance()) TheShop().Changed.RemoveAll(this, &UIShop::OnShopChanged);
}

void UIShop::OnShopChanged() {
    std::vector<DailyShopItem>& offers = TheShop().DailyShopItems();
    // There must be at least as many offers as slots, as at() throws otherwise; offers beyond the
    // last slot are not shown.
    for (std::size_t i = 0; i < _dailyShopItems.size(); ++i) _dailyShopItems[i]->SetDailyShop(offers.at(i));
    Refresh();
}

void UIShop::Tick() {
    // The last time starts at minus infinity, so the first tick always gets through.
    if (Time::RealNow() - _lastRefreshTime < Countdown::PollTime) return;
    _lastRefreshTime = Time::RealNow();
    // Comes before the countdowns are read, so that they show the time after a reset and not one
    // that has run out.
    TheShop().TryReset();
    for (const Ref<UIShopItem>& chest : _chestItems) {
        if (chest->IsFreeChest()) chest->RefreshCountdown(TheShop().GetTimeUntilFreeChestReset());
    }
    _dailyShopResetText->SetText("Next: " + Countdown::ToText(TheShop().GetTimeUntilDailyShopReset()));
}

void UIShop::Refresh() {
    // A purchase may ask for this while the shop is closed for a chest. Nothing is lost, since
    // activation refreshes everything.
    if (!IsActive()) return;
    for (UIShopItem* item : _allItems) item->Refresh();
    _currentGoldText->SetText(Int32Extender::ToSpaceCurrency(Belongings().Gold()));
}

void UIShop::ShowGoldSection() {
    _scrollRect->SetVerticalPosition(0);
    SetEnabled(true);
}

void UIShop::ShowPackPopup() {
    Analytics::Instance().IAPSuggested(PackId, _packItem->CostValue());
    _packPopup->sceneObject().SetActive(true);
    _packPopup->SetEnabled(true);    // it switches itself off after a purchase
}

void UIShop::ShowIAP(const std::string& id, float price) {
    _iapNotImplementedPopup->SetActive(true);
    Analytics::Instance().IAPStarted(id, price);
}

int UIShop::GetChestIndex(const UIShopItem& item) const { return IndexOf(item, _chestItems); }
int UIShop::GetGoldIndex(const UIShopItem& item) const { return IndexOf(item, _goldItems); }
