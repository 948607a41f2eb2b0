/*
 * Tells swimmers when they enter or leave its box, and shows splashes from a pool at the height of
 * the surface.
 */
#include "Scripts/Game/Map/SwimWater.h"

#include "Engine/Physics/Colliders.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"

COMPONENT(SwimWater, {.needs = {&BoxCollider::Class()}})

namespace {

constexpr int SplashCount = 20;

}    // namespace

void SwimWater::OnCreated() {
    // Filled ahead, so that splashes need not create their effects in the middle of play.
    Pool::Instance().Preload(*GameResources::Instance().SplashFX(), SplashCount, true, SplashCount);
}

// Takes the box as centred on the object and unscaled: at y = -2 with a height of 4, the surface
// is at 0.
float SwimWater::SurfaceY() const { return sceneObject().Position().y + Get<BoxCollider>()->Size().y / 2; }

void SwimWater::Splash(const SceneObject& swimmer) {
    const Vector3 place = swimmer.Position();
    Pool::Instance().Spawn(*GameResources::Instance().SplashFX(), {place.x, SurfaceY(), place.z},
                           Math::Unturned, &Game::Instance().sceneObject());
}

void SwimWater::OnZoneEnter(Collider& other) {
    if (const auto swimmer = other.Get<ISwimObject>()) swimmer->RegisterWater(*this);
}

void SwimWater::OnZoneExit(Collider& other) {
    if (const auto swimmer = other.Get<ISwimObject>()) swimmer->UnregisterWater(*this);
}
