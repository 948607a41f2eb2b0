#pragma once
#include <memory>

#include "Engine/Graphics/Paint.h"

/// A quadrangle as PaintKind describes it. Corners: upper left, upper right, lower right, lower left.
struct PaintQuad {
    PaintKind kind = PaintKind::Image;
    std::shared_ptr<const Texture> texture;
    Vector2 corners[4];
    Vector2 uv[4];
    Color colors[4];
    Vector4 shape{0};
};

/// Takes down what one graphic shows. Places are in the units of the graphic's object.
class Painter {
public:
    Painter(PaintList& list, const Matrix4& place, float alpha = 1,
            const Area& clip = {Vector2(-Math::Infinity), Vector2(Math::Infinity)})
        : _list(list), _place(place), _alpha(alpha),
          _clip{{clip.min, -Math::Infinity}, {clip.max, Math::Infinity}} {}

    /// For all that follows; null is the usual look.
    void SetMaterial(const Material* material) { _material = material; }
    void Quad(const PaintQuad& quad);
    /// A texture or a part of it; uv from the upper left.
    void Picture(const std::shared_ptr<const Texture>& texture, const Area& place, const Area& uv, const Color& color);
    /// A letter from a distance field: `edge` moves its outline outwards, `softness` blurs it, in parts of the field.
    void Letter(const std::shared_ptr<const Texture>& field, const Area& place, const Area& uv, const Color& color,
                float edge = 0, float softness = 0);
    /// A rounded box, with a vertical blend of two colours. Its edge fades over `softness`; 0 is as sharp as can be.
    void Box(const Area& place, float radius, const Color& top, const Color& bottom, float softness = 0);

private:
    PaintList& _list;
    Matrix4 _place;
    float _alpha;
    Bounds _clip;
    const Material* _material = nullptr;
};
