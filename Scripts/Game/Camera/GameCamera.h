#pragma once
#include <functional>
#include <limits>
#include <optional>

#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

class Graphic;
class TargetCamera;

/// How to look at something. What is left out stays as it is.
struct CameraView {
    static constexpr float Same = std::numeric_limits<float>::quiet_NaN();
    float Pitch = Same, Yaw = Same, Distance = Same, FOV = Same;
};

/// Leads the camera rig beside it: after the player, or to whatever a scene wants to show.
class GameCamera : public Component {
public:
    static constexpr float RaisePitch = 60;

    static GameCamera& Instance();
    /// Never creates one.
    static bool HasInstance();

    /// False from the first move of a scene until the camera is back.
    bool IsTrackingPlayer() const { return !_resetValues; }
    /// Follows the body that the player moves, unless a scene has the camera.
    void TrackPlayer();

    // Scenes wait for these moves, or kill them. Each ends the one before where it stands.

    /// And stays there.
    Tween To(float duration, Vector3 position, const CameraView& view = {});
    /// And goes on following it.
    Tween To(float duration, const Ref<SceneObject>& trackedTransform, const CameraView& view = {});
    /// Back to the player, and to the view from before the first move. Has ended already if there was none.
    Tween ResetPlayerTracking();

    void SetPlayerTrackingHeight(bool isHigh);

    /// What a screen presents stands here, on the layer "Overlay": in front of the world, behind the interface.
    const Ref<SceneObject>& OverlayObjectsTransform() const { return _overlayObjectsTransform; }
    /// Lies between the world and these objects. Its alpha dims the world.
    const Ref<Graphic>& OverlayObjectsFade() const { return _overlayObjectsFade; }

    FIELDS(Component, _overlayObjectsTransform, _overlayObjectsFade)

protected:
    void OnCreated() override;
    void OnStarted() override { TrackPlayer(); }

private:
    struct ResetValues {
        CameraView view;
        float positionSmoothTime;
    };
    using Goal = std::function<std::optional<Vector3>()>;    // asked each frame, since it may move

    void LeavePlayer();
    Tween Glide(float duration, const CameraView& view, Goal goal);
    CameraView CurrentView() const;
    void Show(const CameraView& view);
    Ref<SceneObject> PlayerTransform() const;

    Ref<SceneObject> _overlayObjectsTransform;
    Ref<Graphic> _overlayObjectsFade;
    Ref<TargetCamera> _targetCamera;
    float _defaultPitch = 0;
    std::optional<ResetValues> _resetValues;
    Tween _move;
};
