#pragma once
#include "Scripts/Game/UI/Rows.h"
#include "Scripts/Game/UI/UIMenu.h"

class Image;
class ItemData;
class Text;

/// A place for one kind of item.
class UIInventoryItem : public Component {
public:
    void Show(const ItemData& item, int count);
    void ShowEmpty();

    FIELDS(Component, _icon, _iconShadow, _countText, _activeUI, _inactiveUI)

private:
    Ref<Image> _icon, _iconShadow;
    Ref<Text> _countText;
    Ref<SceneObject> _activeUI, _inactiveUI;

    int _countDisplayed = -1;
};

/// All that lies in store on this island. The numbers count along with those of the HUD.
class UIInventory : public UIMenu {
    FIELDS(UIMenu, _itemTemplate, _gridLayout)

protected:
    void OnActivated() override;
    void Tick() override { Refresh(); }

private:
    void Refresh();

    Ref<UIInventoryItem> _itemTemplate;
    Vector2 _gridLayout{4, 5};    // cells in a row, and how many rows there are at least

    Rows<UIInventoryItem> _items;
};
