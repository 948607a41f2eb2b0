#pragma once
#include "Scripts/Game/Items/DataCount.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

class Image;
class ItemData;
class LineRenderer;
class Text;

/// One line of UIItemsNeeded.
class UIItemNeeded : public Component {
public:
    Ref<Image> ItemIcon;
    Ref<Text> CostText;

    FIELDS(Component, ItemIcon, CostText)
};

/// What a building site or the ship still needs. As long as it is seen,
/// the player's own numbers of these items are, too.
class UIItemsNeeded : public UIWorldspacePopup {
public:
    using Items = std::vector<DataCount<ItemData>>;
    using Counts = std::shared_ptr<std::vector<std::int32_t>>;

    /// The delivered counts are the owner's own list, with a place for each item. Missing places are added.
    void Initialize(Items itemsNeeded, Counts currentItemsCount);
    void Initialize(Items itemsNeeded) { Initialize(std::move(itemsNeeded), std::make_shared<Counts::element_type>()); }
    /// So many of an item have arrived by now. Those that come when the next step has begun don't count.
    void RefreshItemsNeededProgress(int index, int currentCountItemNeeded);
    void SetActiveItemsNeeded(bool activated);

    /// 1 is all. An owner who counts before its items arrive is told only what there was at the beginning.
    float FillingPercentage() const { return _totalItemsCount / _totalItemsNeededCount; }
    bool IsDone() const { return FillingPercentage() >= 1; }

    FIELDS(UIWorldspacePopup, _buildIndicator, _buildIndicatorLine, _buildIndicatorLineEnd, _itemsNeededParent,
           _itemNeededTemplate)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    int MissingCount(std::size_t index) const;
    void RefreshItem(std::size_t index);
    void RefreshIndicator();
    void ShowCounters();
    void HideCounters();
    void HideCounter(const Ref<ItemData>& item);

    Ref<SceneObject> _buildIndicator;
    Ref<LineRenderer> _buildIndicatorLine;
    Ref<SceneObject> _buildIndicatorLineEnd;
    Ref<SceneObject> _itemsNeededParent;
    Ref<UIItemNeeded> _itemNeededTemplate;

    Items _itemsNeeded;
    Counts _currentItemsCount = std::make_shared<Counts::element_type>();
    std::vector<Ref<UIItemNeeded>> _uiItems;    // more than there are items after a step that needed more
    float _totalItemsNeededCount = 0, _totalItemsCount = 0;
    std::vector<Ref<ItemData>> _itemsShown;    // whose counters it keeps up
    bool _itemsNeededHide = false;
};
