#pragma once
#include "Engine/Scene/Component.h"

class GameUI;

/// Shows the player where to go next: an arrow beside it points the way, and another one stands over what is near.
/// While a scene plays there is none.
class AidArrow : public Component {
public:
    /// Empty, too, once the target has been destroyed.
    Ref<SceneObject> CurrentTarget() const { return _currentTarget.Get(); }
    /// None hides both arrows at once.
    void SetCurrentTarget(const Ref<SceneObject>& target);
    /// For scenes: marks something, however far away the player is, until there is a new target.
    void EnableTutorialArrow(bool enable, const Ref<SceneObject>& target);

    FIELDS(Component, _playerArrow, _playerArrowPivot, _tileArrow)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void LateTick() override;
    void OnDestroyed() override;

private:
    void ShowPlayerArrow(bool show);
    void HideArrows();
    void PlaceTileArrow(const SceneObject& target);
    /// It would only hide who stands at the goal.
    void ShrinkWhileGoalIsUsed();
    void GameUIInCinematicModeChanged(GameUI& sender);

    Ref<SceneObject> _playerArrow;
    float _playerArrowPivot = 1;    // how far from the player it goes round
    Ref<SceneObject> _tileArrow;

    Ref<SceneObject> _currentTarget;
    double _lastUse = -Math::Infinity;    // of a goal, by the player
};
