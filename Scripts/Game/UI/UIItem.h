#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/CountingNumber.h"

class CanvasGroup;
class Image;
class ItemData;
class Text;

/// How many of an item the player has. More than one at a time are counted up or down; single ones jump.
class UIItem : public Component {
public:
    static constexpr float MaxAnimationDuration = 1.5f;
    static constexpr float TimePerItem = 0.07f;    // beyond the first

    const Ref<ItemData>& Data() const { return _data; }
    void SetData(const Ref<ItemData>& data);

    /// Never below 0. Jumps while the game is still loading.
    int Count() const { return _count.Value(); }
    void SetCount(int count);
    void SetCountInstant(int count);
    int DisplayedCount() const { return _count.Displayed(); }
    bool IsAnimationRunning() const { return Count() != DisplayedCount(); }

    SceneObject& IconTransform() const;
    const Ref<::CanvasGroup>& CanvasGroup() const { return _canvasGroup; }

    FIELDS(Component, _icon, _countText, _data, _canvasGroup)

protected:
    void OnCreated() override { SetCountInstant(Count()); }

private:
    /// One more has landed.
    void Welcome();
    void Show(int count);

    Ref<Image> _icon;
    Ref<Text> _countText;
    Ref<ItemData> _data;
    Ref<::CanvasGroup> _canvasGroup;

    CountingNumber _count{*this, &UIItem::Show};
    Tween _punch;
};
