/*
 * Follows the target with a damped glide that tightens until it holds exactly, and recolours its
 * first material as a highlight. SetTarget notes the moment of a change, and LateTick derives the
 * smoothing from it.
 */
#include "Scripts/Game/TargetArrow.h"

#include "Engine/Graphics/Renderer.h"
#include "Engine/Time/Time.h"

COMPONENT(TargetArrow)

namespace {

constexpr float SmoothTime = 0.075f;

}    // namespace

void TargetArrow::OnCreated() {
    // Read before any highlight, so that SetIsHighlighted can put it back.
    _normalColor = _renderer->Materials().at(0)->Color();
    if (!_target) sceneObject().SetActive(false);
}

void TargetArrow::SetTarget(const Ref<SceneObject>& target) {
    if (target == _target) return;
    const bool hadTarget = bool(_target);
    _target = target;
    if (_target) {
        if (!hadTarget) {
            sceneObject().SetPosition(_target->Position());
            _smoothPositionVelocity = Vector3(0);
        }
        // An infinite moment keeps the closeness at 0, so a target that appeared at once is
        // followed with the full smoothing until the next change.
        _targetSetTime = hadTarget ? Time::Now() : Math::Infinity;
    }
    sceneObject().SetActive(bool(_target));
}

void TargetArrow::LateTick() {
    if (!_target) {
        SetTarget(nullptr);    // it has been destroyed
        return;
    }
    // A second after a change it begins to close up, and a second later it stays on the target.
    const float closeness = std::clamp(float(Time::Now() - _targetSetTime - 1), 0.0f, 1.0f);
    // 1.5 seconds after a change the closeness is 0.5 and the smoothing time 0.0375.
    sceneObject().SetPosition(Math::SmoothDamp(sceneObject().Position(), _target->Position(), _smoothPositionVelocity,
                                               SmoothTime * (1 - closeness), Time::Delta()));
}

// The colour itself is the state; no flag is kept beside it.
bool TargetArrow::IsHighlighted() const { return _renderer->Materials().at(0)->Color() == _highlightColor; }

void TargetArrow::SetIsHighlighted(bool isHighlighted) {
    _renderer->Materials().at(0)->SetColor(isHighlighted ? _highlightColor : _normalColor);
}
