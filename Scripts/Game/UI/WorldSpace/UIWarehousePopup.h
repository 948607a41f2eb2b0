#pragma once
#include "Scripts/Game/UI/Rows.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

class Text;
class UIStoragePopupItem;
class WarehouseInteractable;

/// One line of UIWarehousePopup: the player's stock of an item, and how much arrives.
class UIWarehousePopupItem : public Component {
public:
    Ref<UIStoragePopupItem> Stock;
    Ref<Text> ProductionText;

    FIELDS(Component, Stock, ProductionText)
};

/// What arrives at the warehouse that it lies below, and when.
class UIWarehousePopup : public UIWorldspacePopup {
public:
    void Refresh();

    FIELDS(UIWorldspacePopup, _templateItem, _itemsUI, _emptyUI, _nextArrivalText)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void Tick() override;

private:
    void RefreshNextArrival();

    Ref<UIWarehousePopupItem> _templateItem;
    Ref<SceneObject> _itemsUI, _emptyUI;    // the second while no island sends anything
    Ref<Text> _nextArrivalText;

    Ref<const WarehouseInteractable> _target;
    Rows<UIWarehousePopupItem> _items;
    double _lastNextArrivalRefreshTime = 0;
};
