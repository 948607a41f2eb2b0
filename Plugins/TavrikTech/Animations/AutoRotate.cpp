/*
 * Turns the object a little each tick; multiplying on the right keeps the turn local.
 */
#include "Plugins/TavrikTech/Animations/AutoRotate.h"

#include "Engine/Time/Time.h"

COMPONENT(AutoRotate)

void AutoRotate::Tick() {
    SceneObject& object = sceneObject();
    object.SetLocalRotation(object.LocalRotation() * Math::FromEuler(RotationSpeed * Time::Delta()));
}
