#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/FX/VisibilityTrigger.h"

class CharacterHeadAnimation;
class GameLevel;
class GameUI;
class SimpleInteractor;

/// Chooses what a character looks at: what it uses, or else whatever lies nearest before it on the layer
/// "HeadTrackingTarget".
class CharacterHeadTracker : public Component, public IVisibilityTriggerHandler {
public:
    void OnVisibilityChanged(bool visible) override;

    FIELDS(Component, _characterHeadAnimation)

protected:
    void OnCreated() override;
    void OnDeactivated() override;
    void LateTick() override;

private:
    void LookAt(const Ref<SceneObject>& target);
    void TryFindTarget();

    void CrewmateCharacterInteractionChanged(SimpleInteractor& sender);
    void GameLevelLoaded(GameLevel& sender);
    void GameLevelUnloaded(GameLevel& sender);
    void GameUIInCinematicModeChanged(GameUI& sender);

    Ref<CharacterHeadAnimation> _characterHeadAnimation;

    double _nextTryFindTargetTime = DelayAfterLevelLoad;    // never while it uses something, or in a scene
    bool _sleep = false;

    static constexpr double DelayAfterLevelLoad = 3;
};
