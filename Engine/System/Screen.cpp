#include "Engine/System/Screen.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"

namespace {
struct Size {
    int width = Screen::DefaultWidth, height = Screen::DefaultHeight;
};
PerWorld<Size> size;
}    // namespace

int Screen::Width() { return size->width; }
int Screen::Height() { return size->height; }
void Screen::SetSize(int width, int height) { *size = {std::max(width, 1), std::max(height, 1)}; }
