/*
 * Takes the camera rig from the player for a scene and gives it back. _resetValues is the switch:
 * the first To fills it, it stays filled through further moves, and the end of ResetPlayerTracking
 * empties it. While it is filled, TrackPlayer does nothing. Each of these moves runs through
 * Glide, which holds the one current tween in _move and sets both place and view at every step.
 */
#include "Scripts/Game/Camera/GameCamera.h"

#include "Engine/Interface/Graphic.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"

COMPONENT(GameCamera, {.needs = {&TargetCamera::Class()}})

namespace {

constexpr float ReturnTime = 0.5f, RaiseTime = 0.5f;

// NaN is not even equal to itself, so comparing with CameraView::Same would find nothing.
float Or(float value, float otherwise) { return std::isnan(value) ? otherwise : value; }

}    // namespace

/// A rig that nobody placed in the scene comes without one.
GameCamera& GameCamera::Instance() {
    TargetCamera& rig = TargetCamera::Instance();
    const Ref<GameCamera> found = rig.Get<GameCamera>();
    return found ? *found : rig.sceneObject().Add<GameCamera>();
}

bool GameCamera::HasInstance() { return TargetCamera::HasInstance(); }

void GameCamera::OnCreated() {
    _targetCamera = Get<TargetCamera>();
    // Read before anything here changes the pitch, since SetPlayerTrackingHeight(false) returns to
    // it.
    _defaultPitch = _targetCamera->Pitch();
}

Ref<SceneObject> GameCamera::PlayerTransform() const {
    const Ref<CrewmateCharacter>& character = Game::Instance().Player()->Character();
    // Null without a character; a move towards the player then changes the view alone.
    return character ? character->CameraTrackingTransform() : nullptr;
}

void GameCamera::TrackPlayer() {
    if (IsTrackingPlayer()) _targetCamera->SetTrackedTargetTransform(PlayerTransform());
}

CameraView GameCamera::CurrentView() const {
    return {_targetCamera->Pitch(), _targetCamera->Yaw(), _targetCamera->Distance(), _targetCamera->FOV()};
}

void GameCamera::Show(const CameraView& view) {
    _targetCamera->SetPitch(view.Pitch);
    _targetCamera->SetYaw(view.Yaw);
    _targetCamera->SetDistance(view.Distance);
    _targetCamera->SetFOV(view.FOV);
}

void GameCamera::LeavePlayer() {
    // Saved for the first move only. A second one would save the view of the scene and a smooth
    // time of 0, and the camera would come back to those.
    if (!_resetValues) _resetValues = {CurrentView(), _targetCamera->PositionSmoothTime()};
    // The tween makes the motion smooth by itself; a second smoothing would let the camera trail
    // behind it.
    _targetCamera->SetPositionSmoothTime(0);
    _targetCamera->SetTargetPosition(_targetCamera->CurrentPosition());
}

Tween GameCamera::Glide(float duration, const CameraView& view, Goal goal) {
    // The old tween would go on writing to the same rig.
    _move.Kill();
    const Vector3 place = _targetCamera->CurrentPosition();
    const CameraView from = CurrentView();
    // What was left out has to be filled in before the Lerp, because a NaN would spread to the
    // result.
    const CameraView to{Or(view.Pitch, from.Pitch), Or(view.Yaw, from.Yaw), Or(view.Distance, from.Distance),
                        Or(view.FOV, from.FOV)};
    const auto step = [this, place, from, to, goal = std::move(goal)](float part) {
        // The goal is asked at each step but the start is fixed, so at part 1 the camera is
        // exactly at the goal, even one that has moved. An empty goal leaves the place as it is.
        if (const auto end = goal()) _targetCamera->SetTargetPosition(place + (*end - place) * part);
        Show({Math::Lerp(from.Pitch, to.Pitch, part), Math::Lerp(from.Yaw, to.Yaw, part),
              Math::Lerp(from.Distance, to.Distance, part), Math::Lerp(from.FOV, to.FOV, part)});
    };
    return _move = TweenTo<float>(this, [] { return 0.0f; }, step, 1, duration);
}

Tween GameCamera::To(float duration, Vector3 position, const CameraView& view) {
    LeavePlayer();
    return Glide(duration, view, [position] { return position; });
}

Tween GameCamera::To(float duration, const Ref<SceneObject>& trackedTransform, const CameraView& view) {
    LeavePlayer();
    const auto place = [trackedTransform] {
        return trackedTransform ? std::optional(trackedTransform->Position()) : std::nullopt;
    };
    // Following starts after the glide, since both would set the target. _resetValues stays
    // filled, so the scene still has the camera.
    return Glide(duration, view, place).OnComplete([this, trackedTransform] {
        _targetCamera->SetTrackedTargetTransform(trackedTransform);
        _targetCamera->SetPositionSmoothTime(_resetValues->positionSmoothTime);
    });
}

Tween GameCamera::ResetPlayerTracking() {
    if (!_resetValues) return {};
    CameraView view = _resetValues->view;
    // With a saved yaw of 10 and a present one of 350, the goal becomes 370: a turn of 20 degrees
    // instead of 340.
    if (_targetCamera->Yaw() >= 180) view.Yaw += 360;    // the shorter way round
    const auto place = [this] {
        const Ref<SceneObject> player = PlayerTransform();
        return player ? std::optional(player->Position()) : std::nullopt;
    };
    return Glide(ReturnTime, view, place).OnComplete([this] {
        // The order matters: the smooth time is read before the values are gone, and TrackPlayer
        // acts only once they are.
        _targetCamera->SetPositionSmoothTime(_resetValues->positionSmoothTime);
        _resetValues.reset();
        TrackPlayer();
    });
}

void GameCamera::SetPlayerTrackingHeight(bool isHigh) {
    TweenTo<float>(
        this, [this] { return _targetCamera->Pitch(); }, [this](float pitch) { _targetCamera->SetPitch(pitch); },
        isHigh ? RaisePitch : _defaultPitch, RaiseTime)
        .SetEase(Ease::InOutSine);
}
