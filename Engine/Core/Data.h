#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// What a JSON text says: null, true or false, a whole number, a number, text, a list, or named members in order.
class Data {
public:
    using List = std::vector<Data>;
    using Members = std::vector<std::pair<std::string, Data>>;

    Data() = default;
    Data(bool value) : _value(value) {}
    Data(std::int32_t value) : _value(std::int64_t(value)) {}
    Data(std::int64_t value) : _value(value) {}
    Data(double value) : _value(value) {}
    Data(std::string value) : _value(std::move(value)) {}
    Data(const char* value) : _value(std::string(value)) {}
    Data(List value) : _value(std::move(value)) {}
    Data(Members value) : _value(std::move(value)) {}

    bool IsNull() const { return _value.index() == 0; }
    const bool* AsBool() const { return std::get_if<bool>(&_value); }
    const std::int64_t* AsWhole() const { return std::get_if<std::int64_t>(&_value); }
    const double* AsFraction() const { return std::get_if<double>(&_value); }
    const std::string* AsText() const { return std::get_if<std::string>(&_value); }
    const List* AsList() const { return std::get_if<List>(&_value); }
    const Members* AsMembers() const { return std::get_if<Members>(&_value); }

    // These throw a DataError that says what was found instead.
    bool Bool() const;
    std::int64_t Whole() const;
    /// Also "Infinity", "-Infinity" and "NaN", which JSON has no numbers for.
    double Number() const;
    const std::string& Text() const;
    const List& Items() const;
    const Members& Fields() const;

    /// Null where there is no such member.
    const Data* Find(std::string_view name) const;
    void Set(std::string_view name, Data value);

    /// What it is, for error messages: "the text \"Wood\"".
    std::string Describe() const;

    /// Comments are allowed. Throws a DataError: bad syntax, a doubled name, or nesting deeper than 100.
    static Data Parse(std::string_view text);
    /// Compact, one line.
    std::string ToText() const;

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Members> _value;
};

/// Data that is not as it should be: "UITownHall._icon: expected a text, found 3".
class DataError : public std::runtime_error {
public:
    explicit DataError(std::string problem, std::string place = {});
    static DataError Expected(std::string_view what, const Data& found);

    /// The same error seen from further out.
    DataError In(std::string_view place) const;

private:
    std::string _problem, _place;
};

/// Errors of `read` say that they were found here.
template <class Read>
void Within(std::string_view place, Read&& read) {
    try {
        read();
    } catch (const DataError& error) {
        throw error.In(place);
    }
}
