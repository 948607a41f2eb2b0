#pragma once
#include "Engine/Core/Math.h"

/// The phone's screen, which the window stands for. Without a window it has a size all the same.
namespace Screen {

constexpr int DefaultWidth = 540, DefaultHeight = 960;

/// In pixels, never below 1.
int Width();
int Height();
inline Vector2 Size() { return {Width(), Height()}; }
/// The window or a test sets it.
void SetSize(int width, int height);

}    // namespace Screen
