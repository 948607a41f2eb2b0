#pragma once
#include "Engine/Scene/Component.h"

class Renderer;

/// Marks what the player is about to use, and changes colour once that begins. Hidden without a target.
class TargetArrow : public Component {
public:
    const Ref<SceneObject>& Target() const { return _target; }
    /// The first appears at once; from one to the next it glides.
    void SetTarget(const Ref<SceneObject>& target);

    bool IsHighlighted() const;
    void SetIsHighlighted(bool isHighlighted);

    FIELDS(Component, _renderer, _highlightColor)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    Ref<Renderer> _renderer;
    Color _highlightColor;

    Color _normalColor;
    Ref<SceneObject> _target;
    Vector3 _smoothPositionVelocity{0};
    double _targetSetTime = 0;    // infinite after it was hidden
};
