#pragma once
#include <map>
#include <string>

#include "Engine/Scene/Component.h"

class CanvasGroup;
class Image;
class ItemData;
class Sprite;
class Text;
class UIItem;

/// The column of item counters. Each comes up when its number changes, and leaves a moment later unless something in
/// the world still asks for it.
class UIItems : public Component {
public:
    static constexpr float ShowDuration = 1;    // seconds after its number has come to rest

    void Add(const Ref<ItemData>& data, int count);
    void Remove(const Ref<ItemData>& data, int count);
    void Clear();
    /// Empty if the item has no counter yet.
    Ref<UIItem> Get(const Ref<ItemData>& data) const;

    /// Keeps a counter up until as many calls of the other one.
    void RegisterShow(const Ref<ItemData>& data);
    void UnregisterShow(const Ref<ItemData>& data);

    /// At home the numbers are those of the warehouse.
    void DisplayWarehouse(bool isWarehouse);

    FIELDS(Component, _itemTemplate, _title, _itemText, _itemIcon, _warehouseIcon)

protected:
    void OnCreated() override;
    void OnStarted() override { _isInitialized = true; }
    void Tick() override;

private:
    struct ItemInfo {
        Ref<UIItem> item;
        float timeLeft = 0;
        int showCount = 0;    // who asks for it
        SequenceHandle sequence;

        bool IsWanted() const { return showCount > 0 || timeLeft > 0; }
    };

    ItemInfo& GetOrCreateItemInfo(const Ref<ItemData>& data);
    void Show(ItemInfo& info);
    Sequence ShowSequence(ItemInfo* info);

    Ref<UIItem> _itemTemplate;
    Ref<CanvasGroup> _title;
    Ref<Text> _itemText;
    Ref<Image> _itemIcon;
    Ref<Sprite> _warehouseIcon, _rucksackIcon;

    std::map<std::string, ItemInfo> _itemInfos;    // by the item's id
    bool _isInitialized = false;
};
