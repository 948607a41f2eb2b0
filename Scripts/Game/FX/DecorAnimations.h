#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

// Small movements that go on by themselves. Those by the clock are in step wherever they are.

/// Glides from its place past another, and begins anew: light that runs over something shiny.
class ReflectionAnimation : public Component {
    FIELDS(Component, _endPosition, _duration, _delay)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    Vector3 _endPosition{0};    // local
    float _duration = 0;        // seconds to get there
    float _delay = 0;           // how many of these until it begins anew

    Vector3 _startPosition{0};
};

/// Grows and shrinks.
class ScaleYoyoAnimation : public Component {
    FIELDS(Component, _minScale, _maxScale, _loopDuration)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    float _minScale = 1, _maxScale = 1.2f;    // of its own size
    float _loopDuration = 1;                  // seconds from one to the other

    Vector3 _startScale{1};
};

/// Bobs up and down while it is there.
class TileArrowAnimation : public Component {
    FIELDS(Component, _maxY, _minY, _duration)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    float _maxY = 0, _minY = 0;    // in the world
    float _duration = 0;           // seconds from one to the other

    Tween _tween;
};
