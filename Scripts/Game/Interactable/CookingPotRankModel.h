#pragma once
#include "Engine/Scene/Component.h"

class ParticleSystem;

/// How a cooking pot looks at one rank of its card, and how many meals its tray holds.
class CookingPotRankModel : public Component {
public:
    /// What is cooked comes from here.
    SceneObject& PotTransform() const { return *_potTransform; }

    const Ref<ParticleSystem>& FireFX() const { return _fireFX; }
    const Ref<ParticleSystem>& FireEndFX() const { return _fireEndFX; }
    const Ref<ParticleSystem>& FailFX() const { return _failFX; }

    // The tray: a corner of it, how many places there are along its z and its x axis, and how large each is.

    SceneObject& MealStackTransform() const { return *_mealStackTransform; }
    int MealStackLength() const { return _mealStackLength; }
    int MealStackWidth() const { return _mealStackWidth; }
    /// The place in the tray's own space.
    Vector3 MealPosition(int length, int width) const;

    FIELDS(Component, _potTransform, _mealStackTransform, _mealStackLength, _mealStackWidth, _mealObjectSize, _fireFX,
           _fireEndFX, _failFX)

private:
    Ref<SceneObject> _potTransform, _mealStackTransform;
    int _mealStackLength = 4, _mealStackWidth = 8;
    Vector3 _mealObjectSize{0.4f, 0.05f, 0.3f};    // x is along the tray's z axis, and z along its x axis
    Ref<ParticleSystem> _fireFX, _fireEndFX, _failFX;
};
