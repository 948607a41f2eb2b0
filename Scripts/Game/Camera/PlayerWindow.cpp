/*
 * Finds what crosses the lines of sight between the player and the camera, and fades a window in
 * it open and shut. In each LateTick, FindVeils first adds what has begun to hide the player; then
 * each veil moves towards open or shut, is repainted if that changed it, and is forgotten once
 * shut. Hides is the test for both steps, and Paint swaps the materials in and takes them away
 * again.
 */
#include "Scripts/Game/Camera/PlayerWindow.h"

#include <algorithm>
#include <glm/gtx/intersect.hpp>

#include "Engine/Graphics/Model.h"
#include "Engine/Scene/Content.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"

COMPONENT(PlayerWindow, {.needs = {&TargetCamera::Class()}})

namespace {

const int VeilProperty = ShaderProperty::Id("_Veil");
// Fully open after 0.22 seconds.
constexpr float Openness = 0.88f, OpeningSpeed = 4;    // a second
constexpr float BodyHeights[] = {0.5f, 1.3f};          // chest and head

bool Crosses(const Mesh& mesh, Vector3 from, Vector3 way) {
    // Adding to i instead of subtracting from the size keeps an empty mesh from wrapping round
    // below zero.
    for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const auto corner = [&](std::size_t next) { return mesh.vertices[mesh.indices[i + next]].position; };
        Vector2 place;
        float distance;
        // A negative distance is a hit behind the body as the camera sees it, which hides nothing.
        if (glm::intersectRayTriangle(from, way, corner(0), corner(1), corner(2), place, distance) && distance > 0) return true;
    }
    return false;
}

}    // namespace

void PlayerWindow::LateTick() {
    FindVeils();
    // The test does the work as well. A new veil starts at 0 but is moved before the last line
    // asks for 0, so it survives unless no time has passed. With frames of 0.02 seconds it opens
    // by 0.08 each, in 11 frames.
    std::erase_if(_veils, [this](Veil& veil) {
        if (!veil.renderer) return true;
        const float goal = Hides(*veil.renderer) ? Openness : 0;
        // Comparing floats exactly works because MoveTowards ends on the goal itself.
        if (goal != veil.openness) {
            veil.openness = Math::MoveTowards(veil.openness, goal, OpeningSpeed * Time::Delta());
            Paint(*veil.renderer, veil.openness);
        }
        return veil.openness == 0;
    });
}

void PlayerWindow::FindVeils() {
    // Hides comes last among the conditions, since it may go through a whole mesh.
    for (Renderer* renderer : Renderer::Shown()) {
        const auto isKnown = [renderer](const Veil& veil) { return veil.renderer == renderer; };
        // What has its own materials is painted by somebody else.
        if (renderer->IsVisible() && renderer->SharedMaterials().empty() &&
            std::none_of(_veils.begin(), _veils.end(), isKnown) && Hides(*renderer)) {
            _veils.push_back({renderer, 0});
        }
    }
}

bool PlayerWindow::Hides(const Renderer& renderer) const {
    const auto* model = dynamic_cast<const Model*>(&renderer);
    if (!model || model->JointMatrices().size() > 1) return false;    // never a crewmate
    const Camera& camera = Get<TargetCamera>()->MainCamera();
    // What this camera does not draw cannot hide anybody from it.
    if (!(camera.Mask() & 1u << renderer.sceneObject().Layer())) return false;
    const Vector3 feet = Game::Instance().Player()->Character()->sceneObject().Position();
    // The lines of sight run parallel, against the camera's forward, not towards its position.
    const Vector3 toEye = -camera.sceneObject().Forward();
    // Its box first: most things are far from the line of sight.
    const Bounds box = renderer.WorldBounds();
    // The point nearest to the box on the line from the feet; max keeps it from lying behind the
    // player. The box counts as a ball around its centre, with 1.3 added because the lines start
    // that much higher. A box of 2 by 2 by 1 has a diagonal of 3, so it is passed over beyond 1.5
    // + 1.3 = 2.8.
    const Vector3 nearest = feet + toEye * std::max(glm::dot(box.Center() - feet, toEye), 0.0f);
    if (glm::distance(nearest, box.Center()) > glm::length(box.Size()) / 2 + BodyHeights[1]) return false;

    // Moving two lines into the space of the model is cheaper than moving each vertex out of it.
    // The 0 in the fourth place keeps the direction free of the model's position.
    const Matrix4 toModel = glm::inverse(renderer.sceneObject().World());
    const Vector3 way = Vector3(toModel * Vector4(toEye, 0));
    return std::any_of(std::begin(BodyHeights), std::end(BodyHeights), [&](float height) {
        return Crosses(model->Shape().shadow, Vector3(toModel * Vector4(feet + Math::Up * height, 1)), way);
    });
}

void PlayerWindow::Paint(Renderer& renderer, float openness) {
    if (openness == 0) {
        // Without materials of its own, FindVeils can take it up again.
        renderer.SetSharedMaterials({});
        return;
    }
    for (const auto& material : renderer.Materials()) {
        material->SetShader(Content::Load<Shader>("Shaders/ToonAlpha"));
        material->SetKeyword("VEIL", true);
        material->SetFloat(VeilProperty, openness);
    }
}
