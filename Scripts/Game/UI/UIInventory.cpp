/*
 * Draws the stock as a grid of cells, on activation and again on every Tick. Refresh fills one
 * cell for each entry of the table, pads with empty ones and hides what is left over from a longer
 * list.
 */
#include "Scripts/Game/UI/UIInventory.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIItem.h"
#include "Scripts/Game/UI/UIItems.h"

COMPONENT(UIInventoryItem)
COMPONENT(UIInventory)

void UIInventoryItem::Show(const ItemData& item, int count) {
    _activeUI->SetActive(true);
    _inactiveUI->SetActive(false);
    _icon->SetSprite(item.Icon());
    _iconShadow->SetSprite(item.Icon());
    // The text is rebuilt only when the number changes. Starting from -1 makes sure that a first
    // count of 0 is written too.
    if (std::exchange(_countDisplayed, count) != count) _countText->SetText(Int32Extender::ToShortString(count));
}

void UIInventoryItem::ShowEmpty() {
    _activeUI->SetActive(false);
    _inactiveUI->SetActive(true);
}

void UIInventory::OnActivated() {
    UIMenu::OnActivated();
    Refresh();
}

/// Whole rows, and always room for one more thing.
void UIInventory::Refresh() {
    const DataCountTable<ItemData>& table = Belongings().Items();
    std::size_t cell = 0;
    for (const auto& item : table) {
        // An item without a HUD counter shows its stored count.
        const Ref<UIItem> counter = GameUI::Instance().Items()->Get(item.Data());
        _items.Show(cell++, _itemTemplate).Show(*item.Data(), counter ? counter->DisplayedCount() : item.Count());
    }
    const std::size_t columns = std::size_t(_gridLayout.x), least = columns * std::size_t(_gridLayout.y);
    // With 4 columns and 5 rows, 19 items give 20 cells, but 20 items give 24, as a full last row
    // adds another.
    const std::size_t end = std::max(least, (cell / columns + 1) * columns);
    while (cell < end) _items.Show(cell++, _itemTemplate).ShowEmpty();
    _items.HideFrom(end);
}
