/*
 * Looks up the object's Rect and multiplies the colour by the tint.
 */
#include "Engine/Interface/Graphic.h"

COMPONENT(Graphic, {.needs = {&Rect::Class()}})

void Graphic::OnFieldsSet() { _rect = Get<Rect>().Get(); }

Color Graphic::ShownColor() const {
    return {color.r * _tint.r, color.g * _tint.g, color.b * _tint.b, color.a * _tint.a};
}
