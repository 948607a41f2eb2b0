#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Math.h"

/// The phone's screen, which the window stands for. Without a window it has a size all the same.
namespace Screen {

constexpr int DefaultWidth = 540, DefaultHeight = 960;

/// In pixels, never below 1.
int Width();
int Height();
inline Vector2 Size() { return {Width(), Height()}; }
/// The part that no notch, round corner or system bar covers, in pixels from the lower left.
Area SafeArea();

/// The window or a test sets it. An empty safe area is the whole screen.
void SetSize(int width, int height, const Area& safeArea = {});
Event<>& Changed();

/// How finely the picture is drawn before it fills the screen.
struct Detail {
    int width = 0, height = 0;    // at most; 0: as many pixels as the screen has
    int shadowSize = 1024;        // texels a side; 0: no shadows
    float grassDistance = 999;    // from the camera; beyond it there is none
};
const Detail& PictureDetail();
/// The screen's proportions, within these limits.
Vector2 PictureSize();
void SetPictureDetail(const Detail& detail);

}    // namespace Screen
