#pragma once
#include "Scripts/Game/UI/UIMenu.h"

class Button;
class ScrollView;
class Text;
class UIPack;
class UIShopItem;

/// The shop at home: chests, a pack of cards, today's offers, and gold. What costs real money is not for sale yet.
class UIShop : public UIMenu {
public:
    /// Shows every offer anew, if it is open.
    void Refresh();
    /// Opens it where gold is sold.
    void ShowGoldSection();
    void ShowPackPopup();
    /// For whatever costs real money.
    void ShowIAP(const std::string& id, float price);

    // From 0; -1 if it is none of them.
    int GetChestIndex(const UIShopItem& item) const;
    int GetGoldIndex(const UIShopItem& item) const;

    FIELDS(UIMenu, _currentGoldText, _packItem, _dailyShopItems, _dailyShopResetText, _chestItems, _goldItems,
           _packPopup, _packPopupButton, _iapNotImplementedPopup, _scrollRect)
    OPERATIONS(ShowGoldSection)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void Tick() override;
    void OnDeactivated() override;

private:
    /// There are other offers, or the free chest is back.
    void OnShopChanged();

    Ref<Text> _currentGoldText;
    Ref<UIShopItem> _packItem;
    std::vector<Ref<UIShopItem>> _dailyShopItems;
    Ref<Text> _dailyShopResetText;
    std::vector<Ref<UIShopItem>> _chestItems, _goldItems;
    Ref<UIPack> _packPopup;
    Ref<Button> _packPopupButton;
    Ref<SceneObject> _iapNotImplementedPopup;
    Ref<ScrollView> _scrollRect;

    std::vector<UIShopItem*> _allItems;
    double _lastRefreshTime = -Math::Infinity;
};
