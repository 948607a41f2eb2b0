/*
 * Plays touches back from a text file. The constructor reads and checks the whole file, so a bad
 * line fails before anything is played. Step then walks once through the sorted events and never
 * goes back, so its frames have to rise.
 */
#include "Engine/System/TouchFile.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string>

#include "Engine/System/Files.h"
#include "Engine/System/Screen.h"

TouchFile::TouchFile(const std::string& path) {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error("The touches cannot be read: there is no file " + path);
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.find_first_not_of(" \t\r") == std::string::npos || line[0] == '#') continue;
        std::istringstream words(line);
        Event event{};
        std::string action, rest;
        words >> event.frame >> event.finger >> event.place.x >> event.place.y >> action;
        event.act = action == "down"   ? Touches::Press
                    : action == "move" ? Touches::Move
                    : action == "up"   ? Touches::Release
                                       : nullptr;
        // The test for a sixth word comes last, because on a good line it fails and so spoils the
        // stream's state.
        if (!words || !event.act || event.frame < 0 || event.finger < 0 || words >> rest) {
            throw std::runtime_error(path + ", line " + std::to_string(number) +
                                     ": expected frame, finger, x, y, and down, move or up");
        }
        _events.push_back(event);
    }
    // Stable, so that a down and an up in the same frame keep the file's order.
    std::stable_sort(_events.begin(), _events.end(), [](const Event& a, const Event& b) { return a.frame < b.frame; });
}

void TouchFile::Step(int frame) {
    for (; _next < _events.size() && _events[_next].frame <= frame; ++_next) {
        const Event& event = _events[_next];
        event.act(event.finger, Vector2(event.place.x, 1 - event.place.y) * Screen::Size());
    }
}
