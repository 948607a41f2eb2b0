#pragma once
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Colliders.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Time/Time.h"

inline SceneObject& PutObject(std::string name, Vector3 position, Vector3 turn = Vector3(0)) {
    SceneObject& object = SceneObject::Create(std::move(name));
    object.SetPlace(position, Math::FromEuler(turn));
    return object;
}

inline BoxCollider& PutBox(Vector3 center, Vector3 size, Vector3 turn = Vector3(0)) {
    auto& box = PutObject("Box", center, turn).Add<BoxCollider>();
    box.SetSize(size);
    return box;
}

/// Broad ground with its top at this height.
inline BoxCollider& PutGround(float height = 0) { return PutBox({0, height - 0.5f, 0}, {100, 1, 100}); }

/// A character of the game's usual size.
inline CharacterController& PutCharacter(Vector3 feet) {
    auto& character = PutObject("Character", feet).Add<CharacterController>();
    character.SetCenter({0, 1, 0});
    return character;
}

/// Walks this far, pressed to the ground as the game's characters are.
inline void Walk(CharacterController& character, Vector3 way, float speed = 5) {
    const float frame = speed / 60;
    for (int left = int(std::ceil(glm::length(way) / frame)); left > 0; --left) {
        character.Move(glm::normalize(way) * frame - Math::Up * frame);
    }
}
