/*
 * Turns touch changes that arrive at any time into one steady list for each frame. Press, Move,
 * Release and CancelAll only queue changes; Step applies them to the list that All returns. What
 * cannot be shown yet stays queued for the next Step, in its order.
 */
#include "Engine/System/Touches.h"

#include <algorithm>
#include <utility>

#include "Engine/Core/PerWorld.h"

namespace {

struct State {
    std::vector<Touch> touches, arrived;
    float wheel = 0, arrivedWheel = 0;
};
PerWorld<State> state;

bool HasEnded(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

}    // namespace

namespace Touches {

const std::vector<Touch>& All() { return state->touches; }

bool IsPrimaryHeld() {
    return std::any_of(state->touches.begin(), state->touches.end(),
                       [](const Touch& touch) { return touch.finger == 0 && !HasEnded(touch); });
}

void Press(int finger, Vector2 position) { state->arrived.push_back({finger, position, TouchPhase::Began}); }
void Move(int finger, Vector2 position) { state->arrived.push_back({finger, position, TouchPhase::Moved}); }
void Release(int finger, Vector2 position) { state->arrived.push_back({finger, position, TouchPhase::Ended}); }

void CancelAll() {
    // A copy, since the loop adds to arrived. A finger found in both lists is cancelled twice; the
    // second one later meets no touch and is dropped.
    std::vector<Touch> held = state->touches;
    held.insert(held.end(), state->arrived.begin(), state->arrived.end());    // pressed since the last frame
    for (const Touch& touch : held) {
        if (!HasEnded(touch)) state->arrived.push_back({touch.finger, touch.position, TouchPhase::Cancelled});
    }
}

float Wheel() { return state->wheel; }
void TurnWheel(float notches) { state->arrivedWheel += notches; }

void Step() {
    state->wheel = std::exchange(state->arrivedWheel, 0.0f);
    auto& touches = state->touches;
    // Ended touches have had their frame and go first, before the next line would overwrite the
    // phase that marks them.
    std::erase_if(touches, HasEnded);
    for (Touch& touch : touches) touch.phase = TouchPhase::Stationary;

    // One change a frame for each finger, except that moves run together: a quick tap is seen going down and up.
    std::vector<Touch> later;
    for (const Touch& change : state->arrived) {
        const auto isSame = [&](const Touch& touch) { return touch.finger == change.finger; };
        // Once a change of a finger is put off, its later ones must queue behind it. After down,
        // up, down between two Steps, the frames show Began, then Ended, then Began.
        const bool mustWait = std::any_of(later.begin(), later.end(), isSame);
        const auto touch = std::find_if(touches.begin(), touches.end(), isSame);
        if (mustWait) {
            later.push_back(change);
        } else if (touch == touches.end()) {
            // A move or release of a finger that is not down is dropped here.
            if (change.phase == TouchPhase::Began) touches.push_back(change);
        } else if (touch->phase == TouchPhase::Stationary ||
                   (touch->phase == TouchPhase::Moved && change.phase == TouchPhase::Moved)) {
            // A second press of a finger that is already down changes nothing.
            if (change.phase != TouchPhase::Began) *touch = change;
        } else {
            later.push_back(change);
        }
    }
    state->arrived = std::move(later);
}

}    // namespace Touches
