/*
 * Turns JSON text into Data and back, and gives checked access to what it holds. Parse lets the
 * JSON library report each piece to Builder, which keeps the unfinished lists and objects on a
 * stack and hands each to its parent when it closes. ToText goes the other way by recursion. The
 * checked getters throw a DataError, which gains its place step by step as it passes outwards
 * through In.
 */
#include "Engine/Core/Data.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "Engine/Core/Numbers.h"

namespace {

// Append calls itself once per level, and destroying Data recurses too, so parsed text must not
// decide how deep that goes.
constexpr std::size_t MaxDepth = 100;

/// Builds the data while the text is read. The parser itself does not recurse, whatever the text holds.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    Data result;

    bool null() override { return Add({}); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(std::int64_t value) override { return Add(value); }
    bool number_unsigned(std::uint64_t value) override {
        // The library reports whole numbers without a minus sign here. Those too large for 64
        // signed bits become fractions and may lose their last digits.
        return value <= std::uint64_t(INT64_MAX) ? Add(std::int64_t(value)) : Add(double(value));
    }
    bool number_float(double value, const std::string&) override { return Add(value); }
    bool string(std::string& value) override { return Add(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return Open(Data(Data::Members())); }
    bool start_array(std::size_t) override { return Open(Data(Data::List())); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override {
        // Checked when the name arrives, before its value is read. The name then waits in this
        // level, even while a nested object is open above it, until Add uses it.
        if (_open.back().data.Find(name)) throw DataError("\"" + name + "\" stands twice in the same place");
        _open.back().key = std::move(name);
        return true;
    }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override {
        const std::string text = error.what();
        // The library begins its messages with its own code in square brackets; only the text
        // after it is kept. Throwing here also means that Parse need not look at the parser's
        // result.
        throw DataError(text.substr(text.find("] ") + 2));
    }

private:
    struct Level {
        Data data;
        std::string key;
    };

    bool Open(Data data) {
        if (_open.size() == MaxDepth) throw DataError("nested deeper than " + std::to_string(MaxDepth));
        _open.push_back({std::move(data), {}});
        return true;
    }
    bool Close() {
        // The level must be off the stack before Add, which would otherwise put the value into
        // itself instead of its parent. With an empty stack it becomes the result.
        Data finished = std::move(_open.back().data);
        _open.pop_back();
        return Add(std::move(finished));
    }
    bool Add(Data value) {
        if (_open.empty()) {
            result = std::move(value);
        } else if (Level& level = _open.back(); level.data.AsList()) {
            const_cast<Data::List*>(level.data.AsList())->push_back(std::move(value));
        } else {
            const_cast<Data::Members*>(level.data.AsMembers())->emplace_back(std::move(level.key), std::move(value));
        }
        return true;
    }

    std::vector<Level> _open;
};

void AppendText(std::string& out, std::string_view text) {
    static constexpr char Hex[] = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"': out += "\\\""; break;
            case '\\': out += "\\\\"; break;
            case '\n': out += "\\n"; break;
            case '\r': out += "\\r"; break;
            case '\t': out += "\\t"; break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    out += "\\u00";
                    out += Hex[c >> 4];
                    out += Hex[c & 15];
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

void Append(std::string& out, const Data& data) {
    if (const bool* value = data.AsBool()) {
        out += *value ? "true" : "false";
    } else if (const std::int64_t* whole = data.AsWhole()) {
        out += Numbers::ToText(*whole);
    } else if (const double* number = data.AsFraction()) {
        const std::string text = Numbers::ToText(*number);
        // JSON has no such numbers, so they go out as quoted text, a form that Number accepts.
        if (!std::isfinite(*number)) {
            AppendText(out, text);
        } else {
            out += text;
            // Keeps a fraction a fraction when it is read again: without the ending, 3.0 written
            // as 3 would come back as a whole number.
            if (text.find_first_of(".e") == std::string::npos) out += ".0";
        }
    } else if (const std::string* text = data.AsText()) {
        AppendText(out, *text);
    } else if (const Data::List* items = data.AsList()) {
        // The opening bracket serves as the first separator. An empty list never writes it, so the
        // end then has to write both brackets.
        char separator = '[';
        for (const Data& item : *items) {
            out += separator;
            Append(out, item);
            separator = ',';
        }
        out += items->empty() ? "[]" : "]";
    } else if (const Data::Members* members = data.AsMembers()) {
        char separator = '{';
        for (const auto& [name, value] : *members) {
            out += separator;
            AppendText(out, name);
            out += ':';
            Append(out, value);
            separator = ',';
        }
        out += members->empty() ? "{}" : "}";
    } else {
        out += "null";
    }
}

}    // namespace

Data Data::Parse(std::string_view text) {
    Builder builder;
    // The two flags refuse anything after the value and skip comments.
    nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, true, true);
    return std::move(builder.result);
}

std::string Data::ToText() const {
    std::string text;
    Append(text, *this);
    return text;
}

bool Data::Bool() const {
    if (const bool* value = AsBool()) return *value;
    throw DataError::Expected("true or false", *this);
}

std::int64_t Data::Whole() const {
    if (const std::int64_t* value = AsWhole()) return *value;
    // A fraction such as 3.0 passes, 3.5 does not. The limit stays below 2^53, up to which a
    // double holds every whole number exactly; it also refuses infinity, and NaN fails the
    // comparison with itself.
    if (const double* value = AsFraction(); value && std::trunc(*value) == *value && std::abs(*value) < 9e15) {
        return std::int64_t(*value);
    }
    throw DataError::Expected("a whole number", *this);
}

double Data::Number() const {
    if (const double* value = AsFraction()) return *value;
    if (const std::int64_t* value = AsWhole()) return double(*value);
    // Other texts are refused even if they look like numbers: "12" is still an error.
    if (const std::string* text = AsText(); text && (text->ends_with("Infinity") || *text == "NaN")) {
        if (const auto value = Numbers::ToNumber(*text)) return *value;
    }
    throw DataError::Expected("a number", *this);
}

const std::string& Data::Text() const {
    if (const std::string* value = AsText()) return *value;
    throw DataError::Expected("a text", *this);
}

const Data::List& Data::Items() const {
    if (const List* value = AsList()) return *value;
    throw DataError::Expected("a list", *this);
}

const Data::Members& Data::Fields() const {
    if (const Members* value = AsMembers()) return *value;
    throw DataError::Expected("named members", *this);
}

const Data* Data::Find(std::string_view name) const {
    if (const Members* members = AsMembers()) {
        // Goes through the members one by one, as they are kept in their written order and not
        // sorted.
        for (const auto& [key, value] : *members) {
            if (key == name) return &value;
        }
    }
    return nullptr;
}

void Data::Set(std::string_view name, Data value) {
    // Whatever else was here, be it a number or a list, is dropped for an empty set of members.
    if (!AsMembers()) _value = Members();
    if (const Data* present = Find(name)) {
        *const_cast<Data*>(present) = std::move(value);
    } else {
        std::get<Members>(_value).emplace_back(name, std::move(value));
    }
}

std::string Data::Describe() const {
    if (AsList()) return "a list of " + std::to_string(AsList()->size());
    if (AsMembers()) return "named members";
    const std::string text = ToText();
    // Keeps messages short: a text form over 60 bytes, quotes included, is cut to 57 and three
    // dots.
    return (AsText() ? "the text " : "") + (text.size() > 60 ? text.substr(0, 57) + "..." : text);
}

DataError DataError::Expected(std::string_view what, const Data& found) {
    return DataError("expected " + std::string(what) + ", found " + found.Describe());
}

// The base is built before the members, so the message is put together while both texts are still
// whole; only then are they moved.
DataError::DataError(std::string problem, std::string place)
    : std::runtime_error(place.empty() ? problem : place + ": " + problem),
      _problem(std::move(problem)),
      _place(std::move(place)) {}

DataError DataError::In(std::string_view place) const {
    // Places grow from the inside out: "_icon" seen from "UITownHall" becomes "UITownHall._icon",
    // while an index such as "[2]" follows "keys" without a dot. The bare problem is passed on, so
    // the place stands in the message only once.
    const std::string separator = _place.empty() || _place[0] == '[' ? "" : ".";
    return DataError(_problem, std::string(place) + separator + _place);
}
