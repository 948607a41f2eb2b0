/*
 * Builds a text with tags by appending to a string behind a shared pointer. The calls gather their
 * pieces as views and pass them to Write, which copies them to the end and returns the builder, so
 * that calls can be chained. Tags with a measure are opened by Begin. Copies of a builder share
 * one text, and ending a tag that was begun separately is up to the caller.
 */
#pragma once
#include <concepts>
#include <memory>
#include <optional>

#include "Engine/Core/Numbers.h"
#include "Plugins/TavrikTech/Extenders/ColorExtender.h"

/// Writes texts with tags, piece by piece:
///
///     label->SetText(RichTextBuilder().Append("Wood ").Color(missing, red).ToString());
class RichTextBuilder {
public:
    // Align uses these as positions in its Names, so both lists must keep the same order.
    enum class Alignment { Left, Center, Right, Justified };
    // The order must match Units in Begin, which is where the suffix comes from.
    enum class Unit { Pixel, FontUnit, Percentage };

    /// A text or a number.
    struct Content {
        std::string text;
        // Set for numbers only. AppendFormat needs the value itself to apply a pattern; without
        // one it writes the text above.
        std::optional<double> number{};

        // Not explicit, so literals and strings can be passed straight to the builder. The text is
        // copied, which makes it possible to append the builder's own text to itself.
        template <class Text>
            requires std::convertible_to<Text, std::string_view>
        Content(const Text& text) : text(std::string_view(text)) {}
        // bool and char are arithmetic as well: true is written as 1, and 'A' as 65.
        template <class Number>
            requires std::is_arithmetic_v<Number>
        Content(Number number) : text(ToText(number)), number(double(number)) {}

    private:
        static std::string ToText(std::integral auto number) { return std::to_string(number); }
        static std::string ToText(std::floating_point auto number) { return Numbers::ToText(number); }
    };

    explicit RichTextBuilder(std::string_view value = {}) : _content(std::make_shared<std::string>(value)) {}
    /// Writes on in this text, which others may go on writing, too.
    RichTextBuilder(std::shared_ptr<std::string> buffer) : _content(std::move(buffer)) {}

    // Tags inside the content are not escaped; they go into the text as they are.
    RichTextBuilder& Append(const Content& content) { return Write({content.text}); }
    /// "{0} of {1}" with the arguments in these places. {0,6} takes at least 6 letters, {0,-6} begins with the
    /// argument. Numbers can be written as {0:N2} (1,234.50), {0:0.00k} (1234.50k) or {0:X2} (0F). Throws
    /// std::invalid_argument.
    RichTextBuilder& AppendFormat(std::string_view format, std::initializer_list<Content> args);
    RichTextBuilder& Align(const Content& content, Alignment alignment) {
        static constexpr const char* Names[] = {"left", "center", "right", "justified"};
        return Write({"<align=\"", Names[int(alignment)], "\">", content.text, "</align>"});
    }
    RichTextBuilder& Bold(const Content& content) { return Write({"<b>", content.text, "</b>"}); }
    // For a single piece. To colour several, put BeginColor and EndColor around them.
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

    // This is the live text and no copy, so later calls show through the reference. Taken from a
    // temporary builder, it lasts only to the end of that statement unless someone else holds the
    // buffer.
    const std::string& ToString() const { return *_content; }
    operator const std::string&() const { return *_content; }
    // Hands on the buffer itself: a builder made from it goes on writing in the same text.
    operator std::shared_ptr<std::string>() const { return _content; }

private:
    RichTextBuilder& Begin(std::string_view tag, float value, Unit unit) {
        static constexpr const char* Units[] = {"", "em", "%"};
        return Write({"<", tag, "=", Numbers::ToText(value), Units[int(unit)], ">"});
    }
    // The pieces may be views of temporary strings, such as a number just written. They are copied
    // here before the caller's statement ends, and must not be kept.
    RichTextBuilder& Write(std::initializer_list<std::string_view> pieces) {
        for (const std::string_view piece : pieces) *_content += piece;
        return *this;
    }

    // Must point to a string, as Write and ToString follow it without asking.
    std::shared_ptr<std::string> _content;
};
