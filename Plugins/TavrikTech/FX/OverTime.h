#pragma once
#include "Engine/Core/Curve.h"
#include "Engine/Scene/Component.h"

class Graphic;
class SpriteRenderer;

/// Changes how its object looks, from the moment it is switched on: again and again,
/// or once and then switches itself off.
class OverTime : public Component {
public:
    float Duration = 5;    // seconds
    bool Loop = true;

    FIELDS(Component, Duration, Loop)

protected:
    void OnActivated() override { _startTime = Now(); }
    void Tick() override;

    virtual double Now() const = 0;
    /// `part` of the duration has gone by.
    virtual void Show(float part) = 0;

private:
    double _startTime = 0;
};

/// The colour of a sprite, or else of an image or a text. It runs on while the game stands still.
class ColorOverTime : public OverTime {
public:
    std::vector<Color> Gradient{Color()};    // evenly spread
    void SetColor(const Color& color);

    FIELDS(OverTime, Gradient)

protected:
    void OnCreated() override;
    void OnDeactivated() override { SetColor(_startColor); }
    double Now() const override;
    void Show(float part) override;

private:
    Color _startColor;
    Ref<SpriteRenderer> _spriteRenderer;
    Ref<Graphic> _graphic;
    bool _isText = false;
};

/// Its size, in parts of the one that it had at first.
class SizeOverTime : public OverTime {
public:
    Curve Size{1.0f};

    FIELDS(OverTime, Size)

protected:
    void OnCreated() override { _originalSize = sceneObject().LocalScale(); }
    double Now() const override;
    void Show(float part) override { sceneObject().SetLocalScale(_originalSize * Size.At(part)); }

private:
    Vector3 _originalSize{1};
};

/// How much a sprite covers, by the game's clock: those with the same curve change together, unless they are offset.
class SpriteOpacityOverTime : public Component {
    FIELDS(Component, _opacityOverTime, _startOffsetRatio)

protected:
    void OnActivated() override;
    void OnDeactivated() override { _opacity.Stop(); }

private:
    Sequence OpacitySequence();

    Curve _opacityOverTime;
    float _startOffsetRatio = 0;    // 0 to 1 of the curve's length
    SequenceHandle _opacity;
};
