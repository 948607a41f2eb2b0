#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Engine/Graphics/Texture.h"

/// Draws the scene on the surface that the window has made. Only this folder knows OpenGL.
class Drawing {
public:
    struct Phase {
        const char* name;
        double milliseconds;
    };
    struct Stats {
        int draws = 0, shadowDraws = 0;
        long triangles = 0;    // with those of shadows
        std::vector<Phase> phases;
    };

    struct Options {
        bool measuresPhases = false;    // waits for each of them, which makes frames a little longer
        bool isFine = false;            // the smoothest edges, also where they cost half the frame
    };
    Drawing() : Drawing(Options{}) {}
    explicit Drawing(const Options& options);
    ~Drawing();

    /// Draws what every camera sees and all canvases, on the screen and into textures.
    void Frame();
    /// Hands the frame to the window.
    void Present();
    /// The frame as a picture.
    Texture Picture();
    /// Of the latest frame.
    const Stats& LastStats() const;

private:
    class Parts;
    std::unique_ptr<Parts> _parts;
};
