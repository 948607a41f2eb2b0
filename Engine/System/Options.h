#pragma once
#include <optional>
#include <span>
#include <stdexcept>
#include <string>

/// What the player typed after ./play.
struct Options {
    bool wantsHelp = false;
    bool isHeadless = false;
    std::optional<int> frames;
    std::string picture, dataFolder, touches;    // empty: not given
    int width = 0, height = 0;                   // 0: as fits the screen

    /// Throws an OptionError that says in one line what is wrong.
    static Options Parse(std::span<const char* const> arguments);
    static const char* Help();
};

struct OptionError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
