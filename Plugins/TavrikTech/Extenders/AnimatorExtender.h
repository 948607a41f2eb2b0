#pragma once
#include "Engine/Animation/Animator.h"

namespace AnimatorExtender {

/// Seconds that the state takes which a layer plays or fades to.
inline float GetNextStateLength(const Animator& animator, int layerIndex = 0) {
    return animator.StateLength(layerIndex);
}
/// By its NameId.
bool HasParameter(const Animator& animator, std::int32_t id);

/// Until the state has played that was asked for just before. Counts real seconds:
/// the log tells when game time makes that wrong.
///
///     animator->SetTrigger(Wave);
///     co_await AnimatorExtender::WaitForStateEndAsync(animator);
Sequence WaitForStateEndAsync(Ref<Animator> animator, int layerIndex = 0);

}    // namespace AnimatorExtender
