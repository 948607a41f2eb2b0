#pragma once
#include "Engine/Core/Math.h"

/// What clips can fade and colour: a model, a picture, a text, a whole group of them.
class IFadable {
public:
    virtual void SetAlpha(float alpha) = 0;
    /// The opacity is that of the colour alone: how much it covers.
    virtual void SetColor(const Color&) {}

protected:
    ~IFadable() = default;
};
