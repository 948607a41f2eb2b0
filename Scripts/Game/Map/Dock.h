#pragma once
#include "Engine/Scene/Component.h"

/// Where the ship puts to sea, and the crew goes on board. Its platform is there only for the departure.
class Dock : public Component {
public:
    const Ref<SceneObject>& ShipDeparture() const { return _shipDeparture; }
    /// Those who board stand as far from their places on board as this does from the ship.
    const Ref<SceneObject>& CharacterTransform() const { return _characterTransform; }
    float WaterHeight() const { return _water->Position().y; }
    void EnablePlatform() { _platform->SetActive(true); }

    FIELDS(Component, _shipDeparture, _characterTransform, _water, _platform)
    OPERATIONS(EnablePlatform)

protected:
    void OnCreated() override { _platform->SetActive(false); }

private:
    Ref<SceneObject> _shipDeparture, _characterTransform, _water, _platform;
};
