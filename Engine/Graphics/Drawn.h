#pragma once
#include <memory>

/// What the renderer keeps with a mesh or a picture: its copy on the graphics card, which goes when the original goes.
/// A copy of the original starts without one.
struct Drawn {
    Drawn() = default;
    Drawn(const Drawn&) {}
    Drawn(Drawn&&) noexcept {}
    Drawn& operator=(const Drawn&) {
        copy = nullptr;
        return *this;
    }

    mutable std::shared_ptr<void> copy;
};
