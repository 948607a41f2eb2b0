/*
 * Supplies the ground and the people for the navigation tests. An Island defines the layers, lays
 * flat land whose top is at height 0, and takes further boxes; Build then bakes them into the
 * navigation mesh. It creates scene objects, so the tests set up their TestWorld first.
 */
#pragma once
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Colliders.h"
#include "Engine/Scene/Layers.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"

/// Flat land around the origin, and people who walk on it.
struct Island {
    SceneObject* root;

    explicit Island(Vector3 size = {60, 1, 60}) {
        // Comes before the first Box, which looks its layer up by name. "Default" is number 0, the
        // layer that the crowd test compares with.
        Layers::Define({"Default", "Terrain.Ground", "ObstaclePhysic.Low", "People"});
        Layers::SetCollide(Layers::Find("People"), Layers::Find("People"), false);
        root = &SceneObject::Create("Island");
        Box("Terrain.Ground", {0, -size.y / 2, 0}, size);
    }

    // The layer's name also becomes the object's name. The box hangs under root, which is where
    // Build looks.
    SceneObject& Box(const char* layer, Vector3 center, Vector3 size) {
        SceneObject& box = SceneObject::Create(layer, root);
        box.SetLayer(Layers::Find(layer));
        box.SetPosition(center);
        box.Add<BoxCollider>().SetSize(size);
        return box;
    }
    SceneObject& Wall(Vector3 center, Vector3 size) { return Box("ObstaclePhysic.Low", center, size); }

    // Boxes added later block bodies but are unknown to the mesh; one navigator test relies on
    // this to get somebody stuck.
    void Build() { Navigation::Instance().Build(*root, Layers::Mask({"Terrain.Ground", "ObstaclePhysic.Low"})); }
};

/// A body of the game's kind.
inline CharacterControllerNavigator& PutNavigator(Vector3 feet, std::string name = "Andy") {
    SceneObject& body = SceneObject::Create(std::move(name));
    body.SetPosition(feet);
    body.Add<CharacterController>();
    return body.Add<CharacterControllerNavigator>();
}

// Leaves height out, so that a body resting slightly above or below its goal is not counted as
// having missed it.
inline float FlatDistance(Vector3 a, Vector3 b) { return glm::length(Math::Flat(a - b)); }
