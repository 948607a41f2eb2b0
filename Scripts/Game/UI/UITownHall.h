#pragma once
#include "Scripts/Game/UI/Rows.h"
#include "Scripts/Game/UI/UIMenu.h"

class Button;
class Image;
class ItemData;
class Text;
class UIGold;

/// One thing that the town asks for.
class UITownHallItem : public Component {
public:
    /// Red while the player has too few.
    void Show(const ItemData& item, int held, int needed);

    FIELDS(Component, _icon, _iconShadow, _text)

private:
    Ref<Image> _icon, _iconShadow;
    Ref<Text> _text;
};

/// The town's order: what it asks for, what the player has of that, and what it pays.
class UITownHall : public UIMenu {
    FIELDS(UIMenu, _resetUI, _resetText, _templateItem, _rewardText, _completeButton, _completedUI, _coinSpawnTransform,
           _gold)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void Tick() override;

private:
    void Refresh();
    void RefreshTimeLeft();
    void OnComplete();
    Sequence GoldAnimation(int index);

    Ref<SceneObject> _resetUI;
    Ref<Text> _resetText;
    Ref<UITownHallItem> _templateItem;
    Ref<Text> _rewardText;
    Ref<Button> _completeButton;
    Ref<SceneObject> _completedUI;    // in its place, once the order is delivered
    Ref<SceneObject> _coinSpawnTransform;
    Ref<UIGold> _gold;    // in the place of the HUD's, which is hidden meanwhile

    Rows<UITownHallItem> _items;
    double _lastRefreshTime = -Math::Infinity;
};
