#pragma once
#include <vector>

#include "Engine/Core/Curve.h"
#include "Engine/Graphics/IFadable.h"
#include "Engine/Graphics/Renderer.h"

/// A band through points.
class LineRenderer : public Renderer, public IFadable {
public:
    const std::vector<Vector3>& Points() const { return points; }
    void SetPoints(std::vector<Vector3> newPoints) { points = std::move(newPoints); }
    float Width() const { return width; }
    void SetWidth(float newWidth) { width = newWidth; }
    Color StartColor() const { return startColor; }
    Color EndColor() const { return endColor; }
    /// Of the whole band, whatever its colours.
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) override { _alpha = alpha; }
    void SetColors(const Color& start, const Color& end) {
        startColor = start;
        endColor = end;
    }
    bool IsClosed() const { return isClosed; }
    void SetClosed(bool closes) { isClosed = closes; }
    /// Points of its object, or of the world.
    bool IsLocal() const { return isLocal; }
    void SetLocal(bool local) { isLocal = local; }
    /// The band faces along its object's z axis instead of towards the camera.
    bool IsFlat() const { return isFlat; }
    void SetFlat(bool flat) { isFlat = flat; }

    Bounds WorldBounds() const override;

    FIELDS(Renderer, points, width, startColor, endColor, isClosed, isLocal, isFlat)

protected:
    std::string_view DefaultMaterial() const override { return "Line"; }

private:
    std::vector<Vector3> points;
    float width = 0.1f;
    Color startColor, endColor;
    bool isClosed = false, isLocal = true, isFlat = false;

    float _alpha = 1;
};

/// A band that follows its object and fades behind it.
class TrailRenderer : public Renderer {
public:
    struct Point {
        Vector3 position;
        double time;    // when the object was there
    };
    const std::vector<Point>& Points() const { return _points; }
    void Clear() { _points.clear(); }
    float Duration() const { return duration; }
    float WidthAt(float age) const { return width * (widthOverLife.Keys().empty() ? 1 - age : widthOverLife.At(age)); }
    Color ColorAt(float age) const { return Color::Mix(startColor, endColor, age); }

    Bounds WorldBounds() const override;

    FIELDS(Renderer, duration, width, widthOverLife, startColor, endColor, step)
    OPERATIONS(Clear)

protected:
    void LateTick() override;
    std::string_view DefaultMaterial() const override { return "Line"; }

private:
    float duration = 0.5f;
    float width = 0.2f;
    Curve widthOverLife;    // from 0 at the object to 1 at the end; a point unless set
    Color startColor, endColor{1, 1, 1, 0};
    float step = 0.05f;    // between two points

    std::vector<Point> _points;
};
