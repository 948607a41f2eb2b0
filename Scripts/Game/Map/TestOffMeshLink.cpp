/*
 * Moves a navigator straight to the link's exit at constant speed. Gravity is off from the entry
 * until OnLinkExited, or it would pull against the flight.
 */
#include "Scripts/Game/Map/TestOffMeshLink.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"

COMPONENT(TestOffMeshLink)

namespace {

constexpr float Speed = 2, ArrivalDistance = 0.1f;

}    // namespace

Sequence TestOffMeshLink::OnLinkEnteredCoroutine(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject>,
                                                 Ref<SceneObject> exit) {
    navigator->SetUseGravity(false);
    while (true) {
        const Vector3 way = exit->Position() - navigator->Position();
        const float distance = glm::length(way), step = Speed * Time::Delta();
        if (distance <= ArrivalDistance) co_return;
        // With 1 left and a step of 0.2 it goes a fifth of the way. A step that would overshoot
        // ends on the exit instead.
        navigator->SetPosition(distance <= step ? exit->Position() : navigator->Position() + way * (step / distance));
        co_await NextFrame();
    }
}

void TestOffMeshLink::OnLinkExited(CharacterControllerNavigator& navigator) { navigator.SetUseGravity(true); }
