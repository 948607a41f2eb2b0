#pragma once
#include "Engine/Scene/Component.h"

class Image;
class ItemData;
class Text;

/// Something that was in a chest, and how much of it.
class UIRewardItem : public Component {
public:
    /// It stays too small to be seen until it is displayed.
    void Initialize(const ItemData& data, int count);
    Sequence Display();

    FIELDS(Component, _nameText, _countText, _icon, _iconShadow)

private:
    Ref<Text> _nameText, _countText;
    Ref<Image> _icon, _iconShadow;
};
