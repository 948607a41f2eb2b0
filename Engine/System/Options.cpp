/*
 * Turns the command line into Options by looking up each argument in the table Known, whose
 * entries carry the name, what value is wanted and a function that reads it. Those functions
 * return false for a bad value, and Parse makes that an OptionError. Help is a text of its own, so
 * a new option needs an entry in both.
 */
#include "Engine/System/Options.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <string_view>

namespace {

/// A whole number from 1 on, up to the end of the text or to `next`.
int ReadCount(std::string_view& text, char next = 0) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    const bool isLast = end == text.data() + text.size();
    // 0 stands for failure, including a number too large for int. For "540x960" the first call
    // with 'x' takes 540 and leaves "960"; "540" alone fails there because no 'x' follows. isLast
    // is tested first, so that *end is never read past the text.
    if (error != std::errc() || value < 1 || (next ? isLast || *end != next : !isLast)) return 0;
    text.remove_prefix(std::size_t(end - text.data()) + (next ? 1 : 0));
    return value;
}

bool ReadFrames(Options& options, std::string_view text) {
    options.frames = ReadCount(text);
    return *options.frames > 0;
}

bool ReadSize(Options& options, std::string_view text) {
    constexpr int Largest = 8192;
    options.width = ReadCount(text, 'x');
    // Without a width the text is still unshortened, so the height isn't tried.
    options.height = options.width ? ReadCount(text) : 0;
    return options.height > 0 && options.width <= Largest && options.height <= Largest;
}

// As a template argument the member yields a plain function for each option, which fits the
// pointer in the table.
template <std::string Options::*Member>
bool ReadText(Options& options, std::string_view text) {
    options.*Member = text;
    return !text.empty();
}

struct Option {
    std::string_view name;
    const char* value;    // what it wants, for messages; null if nothing
    bool (*read)(Options& options, std::string_view value);
};

constexpr Option Known[] = {
    {"--help", nullptr, [](Options& options, std::string_view) { return options.wantsHelp = true; }},
    {"--headless", nullptr, [](Options& options, std::string_view) { return options.isHeadless = true; }},
    {"--frames", "a whole number from 1 on", ReadFrames},
    {"--picture", "a file name", ReadText<&Options::picture>},
    {"--size", "WIDTHxHEIGHT in pixels, like 540x960", ReadSize},
    {"--data", "a folder", ReadText<&Options::dataFolder>},
    {"--touches", "a file name", ReadText<&Options::touches>},
};

}    // namespace

const char* Options::Help() {
    return "./play starts the game. The mouse is your finger; the keys 2 to 5 hold down more fingers where it points.\n"
           "F3 shows how long frames take.\n"
           "\n"
           "  --headless           no window\n"
           "  --frames N           stop after N frames of 1/60 s, as fast as possible\n"
           "  --picture FILE       write the last frame as a PNG file\n"
           "  --size WIDTHxHEIGHT  of the screen, in pixels\n"
           "  --data FOLDER        where the saved game lies\n"
           "  --touches FILE       fingers from a file; a line each: frame, finger, x, y, and down, move or up.\n"
           "                       x and y are parts of the screen, from its upper left corner\n"
           "  --help               this text\n";
}

// Expects the arguments without the program's name, since the first is looked up like the others.
// If an option comes twice, the later value stays.
Options Options::Parse(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        const auto* option =
            std::find_if(std::begin(Known), std::end(Known), [&](const Option& o) { return o.name == name; });
        if (option == std::end(Known)) throw OptionError("Unknown option " + name + "; see --help");

        const bool isLast = i + 1 == arguments.size();
        if (option->value && isLast) throw OptionError(name + " needs " + option->value);
        // Moves past the value, whatever it looks like: "--data --headless" names a folder
        // "--headless".
        const std::string value = option->value ? arguments[++i] : "";
        if (!option->read(options, value)) {
            throw OptionError(name + " needs " + option->value + ", not \"" + value + "\"");
        }
    }
    return options;
}
