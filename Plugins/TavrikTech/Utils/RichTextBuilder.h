#pragma once
#include "Engine/Core/Numbers.h"
#include "Plugins/TavrikTech/Extenders/ColorExtender.h"

/// Writes texts with tags, piece by piece:
///
///     label->SetText(RichTextBuilder().Append("Wood ").Color(missing, red).ToString());
class RichTextBuilder {
public:
    enum class Alignment { Left, Center, Right, Justified };
    enum class Unit { Pixel, FontUnit, Percentage };

    /// A text or a number.
    struct Content {
        std::string text;
        Content(std::string text) : text(std::move(text)) {}
        Content(const char* text) : text(text) {}
        Content(int number) : text(std::to_string(number)) {}
        Content(float number) : text(Numbers::ToText(number)) {}
    };

    explicit RichTextBuilder(std::string value = {}) : _content(std::move(value)) {}

    RichTextBuilder& Append(const Content& content) { return Write({content.text}); }
    RichTextBuilder& Align(const Content& content, Alignment alignment) {
        static constexpr const char* Names[] = {"left", "center", "right", "justified"};
        return Write({"<align=\"", Names[int(alignment)], "\">", content.text, "</align>"});
    }
    RichTextBuilder& Bold(const Content& content) { return Write({"<b>", content.text, "</b>"}); }
    RichTextBuilder& Color(const Content& content, const ::Color& color) {
        return BeginColor(color).Append(content).EndColor();
    }
    RichTextBuilder& BeginColor(const ::Color& color) { return Write({"<", ColorExtender::ToHEX(color), ">"}); }
    RichTextBuilder& EndColor() { return Write({"</color>"}); }
    RichTextBuilder& MonoSpace(const Content& content, float value, Unit unit) {
        return Begin("mspace", value, unit).Write({content.text, "</mspace>"});
    }
    RichTextBuilder& BeginPosition(float value, Unit unit) { return Begin("pos", value, unit); }
    RichTextBuilder& EndPosition() { return Write({"</pos>"}); }
    RichTextBuilder& BeginVOffset(float value, Unit unit) { return Begin("voffset", value, unit); }
    RichTextBuilder& EndVOffset() { return Write({"</voffset>"}); }
    RichTextBuilder& BeginSize(float value, Unit unit) { return Begin("size", value, unit); }
    RichTextBuilder& EndSize() { return Write({"</size>"}); }
    RichTextBuilder& Sprite(std::string_view name) { return Write({"<sprite name=\"", name, "\">"}); }
    RichTextBuilder& Sprite(std::string_view name, const ::Color& color) {
        return Write({"<sprite name=\"", name, "\" color=", ColorExtender::ToHEX(color), ">"});
    }

    const std::string& ToString() const { return _content; }

private:
    RichTextBuilder& Begin(std::string_view tag, float value, Unit unit) {
        static constexpr const char* Units[] = {"", "em", "%"};
        return Write({"<", tag, "=", Numbers::ToText(value), Units[int(unit)], ">"});
    }
    RichTextBuilder& Write(std::initializer_list<std::string_view> pieces) {
        for (const std::string_view piece : pieces) _content += piece;
        return *this;
    }

    std::string _content;
};
