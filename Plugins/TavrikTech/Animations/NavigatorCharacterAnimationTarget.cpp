/*
 * Translates the state of the navigator, and of the ground below it, into what a character's
 * animation asks for. Both neighbours are looked up once, on creation; only the ground detector
 * may be absent.
 */
#include "Plugins/TavrikTech/Animations/NavigatorCharacterAnimationTarget.h"

#include "Plugins/TavrikTech/Extenders/SingleExtender.h"
#include "Plugins/TavrikTech/Navigation/Ground/GroundBehaviourDetector.h"
#include "Plugins/TavrikTech/Navigation/Navigator.h"

COMPONENT(NavigatorCharacterAnimationTarget)

void NavigatorCharacterAnimationTarget::OnCreated() {
    _navigator = Get<Navigator>();
    _groundBehaviourDetector = Get<GroundBehaviourDetector>();
}

float NavigatorCharacterAnimationTarget::MoveSpeed() const { return _navigator->ActualMoveSpeed(); }
bool NavigatorCharacterAnimationTarget::IsMoving() const { return _navigator->IsMoving(); }
bool NavigatorCharacterAnimationTarget::IsTurning() const { return _navigator->IsTurning(); }

bool NavigatorCharacterAnimationTarget::IsFalling() const {
    // Without gravity, being off the ground does not count as falling.
    return !_navigator->IsGrounded() && _navigator->UseGravity();
}

float NavigatorCharacterAnimationTarget::GroundSlope() const {
    constexpr float SlopeRatio = 0.70710677f;    // the sine of 45 degrees
    if (!_usesGroundSlope || !_groundBehaviourDetector) return 0;
    const std::optional<CastHit>& ground = _groundBehaviourDetector->CurrentGroundHit();
    if (!ground) return 0;
    // Uphill the normal leans against the way forward, hence the minus. A climb of 30 degrees
    // gives -(-0.5 / 0.707), about 0.71; anything steeper than 45 is cut to 1.
    return -SingleExtender::Range(glm::dot(ground->normal, _navigator->Forward()) / SlopeRatio, -1, 1);
}
