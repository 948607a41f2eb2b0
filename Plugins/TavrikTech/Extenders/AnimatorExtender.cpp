/*
 * Looks up animator parameters by id and waits for a state to play out. The wait first logs
 * whether the time scale spoils it, then lets two frames pass, reads the state's length and counts
 * it in real seconds.
 */
#include "Plugins/TavrikTech/Extenders/AnimatorExtender.h"

#include <algorithm>

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Animation/NameId.h"
#include "Engine/Core/Log.h"
#include "Engine/Time/Time.h"

namespace {

// An animator in unscaled time keeps pace with the real clock at every scale, so it is never
// reported.
void WarnOfTimeScale(const Ref<Animator>& animator) {
    if (animator->UpdateMode() == Animator::Mode::Unscaled) return;
    const std::string problem = "Animator on '" + animator->sceneObject().Name() + "' doesn't update in unscaled time";
    if (Time::Scale() <= 0) {
        Log::Error(problem + ", waited time will be infinite until timescale is more than 0", animator);
    } else if (std::abs(Time::Scale() - 1) > 0.01f) {
        Log::Warning(problem + " and here the timescale is different from 1, waited time will be wrong", animator);
    }
}

}    // namespace

namespace AnimatorExtender {

bool HasParameter(const Animator& animator, std::int32_t id) {
    if (!animator.Controller()) return false;
    const auto& parameters = animator.Controller()->Parameters();
    return std::any_of(parameters.begin(), parameters.end(),
                       [id](const auto& each) { return NameId(each.first) == id; });
}

Sequence WaitForStateEndAsync(Ref<Animator> animator, int layerIndex) {
    WarnOfTimeScale(animator);
    co_await NextFrame();    // the animator has to hear of it
    co_await NextFrame();
    // The animator may have been destroyed during the two frames, and its length is read only
    // after this test.
    if (!animator) co_return;
    const double end = Time::RealNow() + GetNextStateLength(*animator, layerIndex);
    co_await Until([end] { return Time::RealNow() >= end; });
}

}    // namespace AnimatorExtender
