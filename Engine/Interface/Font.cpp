/*
 * Loads a typeface through FreeType and hands out its measures and its letters as distance fields
 * packed into texture pages. Find caches glyph and advance for each character, and ShapeOf adds
 * the shape on first demand, from Draw or from an empty frame. Both end in Keep, which makes the
 * field, finds room on the last page and returns the place in ems. If loading fails, _face stays
 * null and letters keep glyph 0, so they show as frames.
 */
#include "Engine/Interface/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H

#include <algorithm>

#include "Engine/Core/Log.h"
#include "Engine/Core/Numbers.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Interface/DistanceField.h"
#include "Engine/Scene/Content.h"

namespace {

constexpr int DrawnSize = 64;    // pixels an em
// 64 / 8 = 8 pixels of field on each side of a letter.
constexpr int Margin = int(DrawnSize * Font::Reach);
constexpr int PageSize = 1024;
constexpr int Gap = 1;    // keeps neighbours out of each other's edges

// What stands for a letter that is not there.
constexpr float FrameAdvance = 0.6f;
constexpr int FrameWidth = 28, FrameHeight = 38, FrameThickness = 4;

Stencil EmptyFrame() {
    Stencil frame{FrameWidth, FrameHeight, std::vector<std::uint8_t>(FrameWidth * FrameHeight, 255)};
    // Clears the inside of a solid block: 28 by 38 with walls of 4 leaves a hole of 20 by 30.
    for (int y = FrameThickness; y < FrameHeight - FrameThickness; ++y) {
        const auto row = frame.pixels.begin() + y * FrameWidth;
        std::fill(row + FrameThickness, row + FrameWidth - FrameThickness, std::uint8_t(0));
    }
    return frame;
}

// Space, no-break space and ideographic space: they advance the pen but never get a frame, even if
// the font lacks them.
bool IsBlank(char32_t letter) { return letter == ' ' || letter == 0xA0 || letter == 0x3000; }

std::string Describe(char32_t letter) {
    static constexpr char Hex[] = "0123456789ABCDEF";
    std::string text = "U+";
    // Four digits up to FFFF, six above: 0xE9 gives U+00E9, 0x1F600 gives U+01F600.
    for (int shift = letter > 0xFFFF ? 20 : 12; shift >= 0; shift -= 4) text += Hex[letter >> shift & 15];
    return text;
}

}    // namespace

Font::Font(const std::string& path) : _path(path) {
    try {
        const std::string file = Content::FilePath(path);
        const auto check = [&](FT_Error error) {
            if (error) {
                throw ContentError(path + ": this font is damaged (error " + Numbers::ToText(std::int64_t(error)) +
                                   ")");
            }
        };
        check(FT_Init_FreeType(&_library));
        check(FT_New_Face(_library, file.c_str(), 0, &_face));
        check(FT_Set_Pixel_Sizes(_face, 0, DrawnSize));
    } catch (const ContentError& error) {
        // The error ends in the log, so the object is still made and can be used without a face.
        Log::Error(error.what());
        if (_face) FT_Done_Face(_face);
        _face = nullptr;
    }
}

Font::~Font() {
    // This frees the face too, as FreeType destroys a library's faces with it.
    if (_library) FT_Done_FreeType(_library);
}

Font& Font::Main() {
    static PerWorld<std::unique_ptr<Font>> font;
    if (!*font) *font = std::make_unique<Font>("Fonts/Cove.ttf");
    return **font;
}

Font::Letter& Font::Find(char32_t character) {
    // The entry is made even for a missing letter, so its warning is logged once. References into
    // an unordered_map survive later insertions, which lets callers keep them.
    const auto [found, isNew] = _letters.try_emplace(character);
    Letter& letter = found->second;
    if (!isNew) return letter;
    letter.advance = FrameAdvance;
    if (!_face) return letter;
    letter.glyph = FT_Get_Char_Index(_face, character);
    FT_Fixed advance = 0;
    if (!letter.glyph) {
        Log::Warning(_path + " has no letter " + Describe(character));
    } else if (!FT_Get_Advance(_face, letter.glyph, FT_LOAD_NO_SCALE, &advance)) {
        // Unscaled advances are in font units: 1024 of 2048 to the em gives 0.5.
        letter.advance = float(advance) / float(_face->units_per_EM);
    }
    return letter;
}

float Font::Advance(char32_t letter) { return Find(letter).advance; }

float Font::Kerning(char32_t letter, char32_t next) {
    if (!_face || !FT_HAS_KERNING(_face)) return 0;
    FT_Vector kerning{};
    if (FT_Get_Kerning(_face, Find(letter).glyph, Find(next).glyph, FT_KERNING_UNSCALED, &kerning)) return 0;
    return float(kerning.x) / float(_face->units_per_EM);
}

const Font::Shape& Font::ShapeOf(char32_t character) {
    Letter& letter = Find(character);
    if (!letter.hasShape && !IsBlank(character)) {
        // The frame is centred in its advance, (0.6 * 64 - 28) / 2 = 5.2 pixels from the pen, and
        // stands on the base line.
        letter.shape = letter.glyph ? Draw(letter.glyph)
                                    : Keep(EmptyFrame(), {(FrameAdvance * DrawnSize - FrameWidth) / 2, FrameHeight});
    }
    // Set for blanks and failed drawings as well, so they are not tried again.
    letter.hasShape = true;
    return letter.shape;
}

Font::Shape Font::Draw(unsigned glyph) {
    if (FT_Load_Glyph(_face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP | FT_LOAD_RENDER)) return {};
    const FT_Bitmap& bitmap = _face->glyph->bitmap;
    Stencil drawn{int(bitmap.width), int(bitmap.rows), {}};
    for (int y = 0; y < drawn.height; ++y) {
        // Rows are pitch bytes apart, which can be more than the width. They are copied because
        // the next loaded glyph reuses the slot.
        const unsigned char* row = bitmap.buffer + y * bitmap.pitch;
        drawn.pixels.insert(drawn.pixels.end(), row, row + drawn.width);
    }
    return Keep(drawn, {_face->glyph->bitmap_left, _face->glyph->bitmap_top});
}

Font::Shape Font::Keep(const Stencil& drawn, Vector2 upperLeft) {
    if (drawn.pixels.empty()) return {};
    const Stencil field = DistanceField(drawn, Margin);
    // A letter of 40 by 50 makes a field of 56 by 66 and needs 57 columns; at _x = 980 that passes
    // 1024, so a new row begins.
    if (_x + field.width + Gap > PageSize) {
        _x = 0;
        _y += _rowHeight;
        _rowHeight = 0;
    }
    // Checked after the change of row, as that may have moved _y too far down. Earlier pages are
    // not filled any further.
    if (_pages.empty() || _y + field.height + Gap > PageSize) {
        _pages.push_back(
            std::make_shared<Texture>(Texture{PageSize, PageSize, 1, std::vector<std::uint8_t>(PageSize * PageSize)}));
        _x = _y = _rowHeight = 0;
    }
    Texture& page = *_pages.back();
    for (int y = 0; y < field.height; ++y) {
        std::copy_n(field.pixels.begin() + y * field.width, field.width,
                    page.pixels.begin() + (_y + y) * PageSize + _x);
    }
    ++page.version;

    const Vector2 size(field.width, field.height), corner(_x, _y);
    // The lower left corner, y going up: a letter 50 high with its top at 50 has its field from 50
    // + 8 - 66 = -8 to 58.
    const Vector2 low(upperLeft.x - Margin, upperLeft.y + Margin - size.y);
    _x += field.width + Gap;
    _rowHeight = std::max(_rowHeight, field.height + Gap);
    return {_pages.back(),
            {low / float(DrawnSize), (low + size) / float(DrawnSize)},
            {corner / float(PageSize), (corner + size) / float(PageSize)}};
}
