#pragma once
#include <string>
#include <vector>

#include "Engine/System/Touches.h"

/// Fingers that move by a file, a line each: frame, finger, x, y, and `down`, `move` or `up`. Empty lines and those
/// that begin with # say nothing. x and y are parts of the screen, from its upper left corner.
class TouchFile {
public:
    /// Throws a std::runtime_error that names the file and the line.
    explicit TouchFile(const std::string& path);
    /// Hands on what happens in this frame, counted from 0.
    void Step(int frame);

private:
    struct Event {
        int frame, finger;
        Vector2 place;
        void (*act)(int finger, Vector2 position);
    };
    std::vector<Event> _events;
    std::size_t _next = 0;
};
