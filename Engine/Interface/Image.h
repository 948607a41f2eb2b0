#pragma once
#include "Engine/Interface/Graphic.h"

class Material;
class Skin;
class Sprite;

enum class ImageKind {
    Simple,
    Sliced,    // the sprite's borders keep their size
    Tiled,
    Filled    // only a part of it shows
};
ENUM(ImageKind, Simple, Sliced, Tiled, Filled)
enum class FillFrom { Left, Right, Bottom, Top };
ENUM(FillFrom, Left, Right, Bottom, Top)

/// A picture, a box that looks as its skin says, or a plain rectangle. The colour multiplies them.
class Image : public Graphic {
public:
    const Ref<::Sprite>& Sprite() const { return sprite; }
    void SetSprite(const Ref<::Sprite>& value);
    const Ref<::Skin>& Skin() const { return skin; }

    /// 0 to 1; of a filled image.
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount);
    /// Gives a skin's lip another colour.
    void SetLipColor(const ::Color& color) { lipColor = color; }

    /// This image's own copy of its material, made when first asked for: changing it changes nobody else.
    const std::shared_ptr<::Material>& Material();

    void Paint(Painter& painter) override;
    Extent Wish(int axis) const override;
    bool TurnsPale() const override;

    FIELDS(Graphic, sprite, skin, kind, fillFrom, fillAmount, keepsShape, lipColor, material)
    OPERATIONS(SetFillAmount)

private:
    /// A price on a button that cannot be pressed turns pale with it.
    bool LiesOnUnusable() const;
    void PaintSkin(Painter& painter, const ::Area& place) const;
    void PaintSprite(Painter& painter, ::Area place) const;

    Ref<::Sprite> sprite;
    Ref<::Skin> skin;
    ImageKind kind = ImageKind::Simple;
    FillFrom fillFrom = FillFrom::Left;
    float fillAmount = 1;
    bool keepsShape = false;         // never squeezes the sprite
    ::Color lipColor{0, 0, 0, 0};    // of the skin, unless it is seen
    Ref<::Material> material;        // paints it with a shader like Shaders/Paint
    std::shared_ptr<::Material> _ownMaterial;
};

/// Shows its children only inside its own rectangle.
class Mask : public Component {
    FIELDS(Component, margin)

public:
    /// Left, bottom, right and top; below 0 it shows that much around it.
    const Vector4& Margin() const { return margin; }

private:
    Vector4 margin{0};
};
