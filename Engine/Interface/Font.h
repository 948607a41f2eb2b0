#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Graphics/Texture.h"

struct Stencil;
struct FT_FaceRec_;
struct FT_LibraryRec_;

/// The letters of one typeface, in ems: parts of the type size. Measuring is cheap; shapes are drawn when first
/// painted. What the file lacks, or all of a damaged one, shows as empty frames.
class Font {
public:
    /// A letter as a distance field, which may be painted at any size.
    struct Shape {
        std::shared_ptr<const Texture> field;    // null for a space
        Area place;                              // from the pen on the base line
        Area uv;
    };
    /// How far the fields reach from a letter's edge.
    static constexpr float Reach = 1.0f / 8;
    static constexpr float Ascent = 0.9f, Descent = 0.3f;

    explicit Font(const std::string& path);
    Font(const Font&) = delete;
    ~Font();
    /// The typeface of the game.
    static Font& Main();

    float Advance(char32_t letter);
    /// What is added between two letters.
    float Kerning(char32_t letter, char32_t next);
    const Shape& ShapeOf(char32_t letter);

private:
    struct Letter {
        unsigned glyph = 0;
        float advance = 0;
        bool hasShape = false;
        Shape shape;
    };
    Letter& Find(char32_t letter);
    Shape Draw(unsigned glyph);
    /// Makes a field of a drawn letter, and finds room for it. The corner is in pixels from the pen.
    Shape Keep(const Stencil& drawn, Vector2 upperLeft);

    std::string _path;
    FT_LibraryRec_* _library = nullptr;
    FT_FaceRec_* _face = nullptr;
    std::unordered_map<char32_t, Letter> _letters;

    std::vector<std::shared_ptr<Texture>> _pages;    // only the last one has room left
    int _x = 0, _y = 0, _rowHeight = 0;
};
