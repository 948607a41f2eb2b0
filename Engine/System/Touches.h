#pragma once
#include <vector>

#include "Engine/Core/Math.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

/// A finger on the screen. The mouse is finger 0.
struct Touch {
    int finger = 0;
    Vector2 position{0};    // in pixels from the lower left
    TouchPhase phase = TouchPhase::Began;
};

/// The fingers of this frame. The window, a recording or a test moves them; each change shows for a frame at least.
namespace Touches {

const std::vector<Touch>& All();
/// Whether the first finger is down, over the interface and the world alike.
bool IsPrimaryHeld();

void Press(int finger, Vector2 position);
void Move(int finger, Vector2 position);
void Release(int finger, Vector2 position);
void CancelAll();

/// Notches that the mouse wheel has turned in this frame; up is above 0.
float Wheel();
void TurnWheel(float notches);

/// Takes over what has happened since the last frame.
void Step();

}    // namespace Touches
