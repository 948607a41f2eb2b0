#pragma once
#include "Engine/Graphics/IFadable.h"
#include "Engine/Interface/Rect.h"

class Painter;

/// What a layout can know of an element along one axis, 0 being the width.
struct Extent {
    float min = 0, preferred = 0;
    float flexible = 0;    // its share of what is left over
};

/// Something visible inside its object's rectangle. Derive from it to paint.
class Graphic : public Component, public IFadable {
public:
    const ::Color& Color() const { return color; }
    void SetColor(const ::Color& value) override { color = value; }
    void SetAlpha(float alpha) override { color.a = alpha; }
    bool TakesTouches() const { return takesTouches; }

    /// Multiplies the colour for the time being, as buttons do to show their state.
    const ::Color& Tint() const { return _tint; }
    void SetTint(const ::Color& tint) { _tint = tint; }

    const Rect& Area() const { return *_rect; }
    Rect& Area() { return *_rect; }

    /// Paints inside Area().Local(), in the object's own units.
    virtual void Paint(Painter& painter) = 0;
    /// How large it would like to be; the width is settled before the height is asked for.
    virtual Extent Wish(int) const { return {}; }
    /// Has a look of its own for lying on a control that cannot be used. All others fade there.
    virtual bool TurnsPale() const { return false; }

    FIELDS(Component, color, takesTouches)

protected:
    /// Overriding classes call it first.
    void OnFieldsSet() override;
    /// The colour times the tint.
    ::Color ShownColor() const;

    ::Color color;
    bool takesTouches = true;

private:
    ::Color _tint;
    Rect* _rect = nullptr;
};
