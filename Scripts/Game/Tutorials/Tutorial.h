#pragma once
#include "Engine/Scene/Component.h"

class GameLevel;

/// Shows the player the next goal on an island, and looks for a new one every second. An island that has been completed
/// needs no hints any more.
class Tutorial : public Component {
    FIELDS(Component)

protected:
    /// `delay`: seconds until the first hint.
    explicit Tutorial(float delay = 0) : _timer(delay) {}

    /// Points the arrow at the most urgent goal. False if there is none: then the arrow goes.
    virtual bool ShowGoal() = 0;
    /// Always true: that is a goal.
    static bool PointAt(const Ref<SceneObject>& goal);
    const Ref<::GameLevel>& GameLevel() const { return _gameLevel; }

    // Goals. Each is true if it has just been shown, and leaves the arrow alone otherwise.

    bool CheckEnergy() const;
    bool CheckStoragesBuild() const;
    bool CheckCookingPotBuild() const;
    bool CheckFactoriesBuild() const;
    bool CheckShipBuild() const;
    bool CheckStoragesFull() const;
    bool CheckFactoriesFull() const;
    bool CheckLeaveIsland() const;

    void OnStarted() override;
    void Tick() override;
    void OnDeactivated() override;

private:
    Ref<::GameLevel> _gameLevel;
    float _timer;
};
