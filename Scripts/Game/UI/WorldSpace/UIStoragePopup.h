#pragma once
#include "Scripts/Game/UI/CountingNumber.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

class Image;
class ItemData;
class Storage;
class Text;

/// One line of UIStoragePopup: an item, and how much of the room for it is taken.
class UIStoragePopupItem : public Component {
public:
    void SetData(const Ref<ItemData>& data);
    /// The first count is there at once. A later one is counted to, after a moment if there is more now: those are
    /// still on their way.
    void Refresh(int count, int countMax);

    FIELDS(Component, _icon, _progressBar, _progressText, _fullText)

private:
    void Show(int count);

    Ref<Image> _icon, _progressBar;
    Ref<Text> _progressText, _fullText;    // the second for what is empty or full

    CountingNumber _count{*this, &UIStoragePopupItem::Show};
    int _countMax = 0;
    bool _isInitialized = false;
};

/// What a storage holds. As long as it is seen, the player's own numbers of these items are, too.
class UIStoragePopup : public UIWorldspacePopup {
public:
    /// Once, when the storage has its record.
    void Initialize(const Storage& target);
    void Refresh();

    FIELDS(UIWorldspacePopup, _templateItem, _itemsUI, _emptyUI)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Ref<UIStoragePopupItem> _templateItem;
    Ref<SceneObject> _itemsUI, _emptyUI;    // the second for a storage that takes nothing

    Ref<const Storage> _target;
    std::vector<Ref<UIStoragePopupItem>> _items;    // in the order of what the storage accepts
};
