#pragma once
#include "Engine/Graphics/Renderer.h"

/// A flat picture, or a part of one.
class Sprite : public Asset {
public:
    const std::shared_ptr<const Texture>& GetTexture() const { return _texture; }
    /// Left, top, width and height in pixels of the texture.
    Vector4 Area() const;
    /// Left, bottom, right and top: what keeps its size when the rest is stretched.
    Vector4 Border() const { return border; }
    Vector2 Pivot() const { return pivot; }
    float PixelsPerUnit() const { return pixelsPerUnit; }
    Vector2 SizeInUnits() const;

    FIELDS(Asset, image, area, border, pivot, pixelsPerUnit)

protected:
    void OnLoaded() override;

private:
    std::string image;    // "Icons/Wood.png"
    Vector4 area{0};      // all of it unless set
    Vector4 border{0};
    Vector2 pivot{0.5f};
    float pixelsPerUnit = 100;

    std::shared_ptr<const Texture> _texture;
};

/// Shows a sprite in the world, in the plane of its object's x and y.
class SpriteRenderer : public Renderer {
public:
    enum class Mode { Simple, Sliced, Tiled };

    const Ref<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(Ref<Sprite> newSprite);
    ::Color Color() const { return color; }
    void SetColor(const ::Color& newColor) { color = newColor; }
    bool FlipX() const { return flipX; }
    void SetFlipX(bool flips) { flipX = flips; }
    bool FlipY() const { return flipY; }
    void SetFlipY(bool flips) { flipY = flips; }
    /// Drawn size in units: that of the sprite, unless it is sliced or tiled.
    Vector2 Size() const;
    void SetSize(Vector2 newSize) { size = newSize; }
    Mode DrawMode() const { return mode; }

    Bounds WorldBounds() const override;

    FIELDS(Renderer, sprite, color, flipX, flipY, mode, size)

protected:
    std::string_view DefaultMaterial() const override { return "Sprite"; }

private:
    Ref<Sprite> sprite;
    ::Color color;
    bool flipX = false, flipY = false;
    Mode mode = Mode::Simple;
    Vector2 size{0};
};
ENUM(SpriteRenderer::Mode, Simple, Sliced, Tiled)
