#pragma once
#include <optional>

#include "Engine/Graphics/Camera.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

/// The camera rig: a pivot that follows somebody, and an arm that holds the cameras.
///
/// The rig stands at the origin, unturned. It moves last in a frame, so that it sees all movement of that frame.
class TargetCamera : public Singleton<TargetCamera> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"TARGET-CAMERA", true};
    /// Height by width of the screen for which fields of view are written; taller ones see more.
    static constexpr float ReferenceAspectRatio = 16.0f / 9;
    static constexpr float DefaultShakeMagnitude = 0.25f, DefaultShakeInterval = 0.15f;

    Camera& MainCamera() const { return *_mainCamera; }
    Camera& UICamera() const { return *_uiCamera; }
    Camera& ReflectionCamera() const { return *_reflectionCamera; }
    /// What the reflection camera draws into.
    const std::shared_ptr<Texture>& ReflectionSurface() const { return _reflectionCamera->Target(); }

    // Whom it follows.

    /// None, or a destroyed one: it stays where the last one stood.
    void SetTrackedTargetTransform(const Ref<SceneObject>& target);
    const Ref<SceneObject>& TrackedTargetTransform() const { return _trackedTargetTransform; }
    /// Where that one is, within the bounds.
    Vector3 TargetPosition() const;
    /// Follows this point instead.
    void SetTargetPosition(Vector3 position);
    /// How far it has got.
    Vector3 CurrentPosition() const { return _currentPosition; }
    void ForceRecenterPosition();
    void Teleport(Vector3 position);

    /// 0 keeps it exactly on its target.
    float PositionSmoothTime() const { return _positionSmoothTime; }
    void SetPositionSmoothTime(float seconds) { _positionSmoothTime = seconds; }
    /// Infinite keeps it exactly on its target, 0 stops it.
    float NormalizedSpeed() const { return _normalizedSpeed; }
    void SetNormalizedSpeed(float factor) { _normalizedSpeed = factor; }
    const std::optional<Bounds>& ScrollBounds() const { return _scrollBounds; }
    void SetScrollBounds(const std::optional<Bounds>& bounds) { _scrollBounds = bounds; }

    // How it looks. Angles in degrees.

    SceneObject& TargetTransform() const { return *_targetTransform; }
    SceneObject& PositionTransform() const { return *_positionTransform; }
    float Pitch() const { return _targetTransform->LocalEuler().x; }
    void SetPitch(float degrees);
    float Yaw() const { return _targetTransform->LocalEuler().y; }
    void SetYaw(float degrees);
    float Distance() const { return -_positionTransform->LocalPosition().z; }
    void SetDistance(float distance);
    /// Holds until the rig moves.
    float TargetHeight() const { return _targetTransform->LocalPosition().y; }
    void SetTargetHeight(float height);
    /// On a reference screen.
    float FOV() const { return _mainCamera->FieldOfView() / _fovAspectCoefficient; }
    void SetFOV(float degrees);
    Color BackgroundColor() const { return _mainCamera->BackgroundColor(); }
    void SetBackgroundColor(const Color& color) { _mainCamera->SetBackgroundColor(color); }
    Color SkyColor() const { return _reflectionCamera->BackgroundColor(); }
    void SetSkyColor(const Color& color) { _reflectionCamera->SetBackgroundColor(color); }

    /// Up and down, once an interval. During another shake it can only end earlier, not later.
    void Shake(float duration, float magnitude = DefaultShakeMagnitude, float interval = DefaultShakeInterval);

    FIELDS(Singleton<TargetCamera>, _uiCamera, _mainCamera, _reflectionCamera, _targetTransform, _positionTransform,
           _positionSmoothTime)

protected:
    void OnAwake() override;
    void OnActivated() override;
    void LateTick() override;

private:
    void FitScreen();
    void UpdateCameraTransforms();
    float NextShakeOffset();
    Vector3 GetClosestPointInBound(Vector3 position) const;

    Ref<Camera> _uiCamera, _mainCamera, _reflectionCamera;
    Ref<SceneObject> _targetTransform;      // the pivot
    Ref<SceneObject> _positionTransform;    // the arm
    float _positionSmoothTime = 0.1f;

    Ref<SceneObject> _trackedTargetTransform;
    Ref<SceneObject> _trackedTargetTransformInternal;    // stands where points are followed
    Vector3 _currentPosition{0}, _smoothPositionVelocity{0};
    float _normalizedSpeed = 1;
    std::optional<Bounds> _scrollBounds;
    float _fovAspectCoefficient = 1;

    float _shakeTimeLeft = -Math::Infinity;    // at full magnitude
    float _shakeMagnitude = DefaultShakeMagnitude, _shakeInterval = DefaultShakeInterval;
};
