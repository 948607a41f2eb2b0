#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Rows.h"

class Image;
class Rect;

/// The crew's energy. The bar has a part for each stage, and grows with every one beyond the second.
class UIEnergyBar : public Component {
public:
    /// In stages; its colour tells how much is left.
    float Value() const { return _value; }
    void SetValue(float value);
    /// At least 1.
    float Max() const { return _max; }
    void SetMax(float max);

    FIELDS(Component, _fillImage, _glowCircleImage, _bar, _separatorTemplate)

protected:
    void OnCreated() override;

private:
    void Refresh();

    Ref<Image> _fillImage, _glowCircleImage;
    Ref<Rect> _bar, _separatorTemplate;

    float _value = 1, _max = 1;
    float _initialWidth = 0;    // holds two stages
    Rows<Rect> _separators;
};
