#pragma once
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "Engine/Core/Fields.h"
#include "Engine/Core/Object.h"

/// What is handed to an operation that is called by name.
using Argument = std::variant<std::monostate, bool, double, std::string, Ref<Object>>;

/// A member function that content files, animation events and debug commands call by name.
struct Operation {
    std::string_view name;
    int arguments;
    void (*call)(Object& object, std::span<const Argument> arguments);
};
using OperationList = std::vector<Operation>;

/// Throws a DataError if the argument does not suit.
bool ToBool(const Argument& argument);
double ToNumber(const Argument& argument);
std::string ToText(const Argument& argument);
/// The object or a part of it. Null only for nothing and for destroyed objects.
Object* ToObject(const Argument& argument, bool (*fits)(Object&));

template <class T>
std::decay_t<T> FromArgument(const Argument& argument) {
    using Value = std::decay_t<T>;
    if constexpr (std::is_same_v<Value, bool>) {
        return ToBool(argument);
    } else if constexpr (std::is_arithmetic_v<Value> || std::is_enum_v<Value>) {
        return Value(ToNumber(argument));
    } else if constexpr (std::is_convertible_v<std::string, Value>) {
        return ToText(argument);
    } else {
        // A pointer or a Ref
        using Target = std::remove_reference_t<decltype(*std::declval<Value>())>;
        return Value(dynamic_cast<Target*>(ToObject(argument, &IsA<Target>)));
    }
}

template <auto Member, class Result, class T, class... Parameters>
Operation MakeOperation(std::string_view name, Result (T::*)(Parameters...)) {
    return {name, sizeof...(Parameters), [](Object& object, std::span<const Argument> arguments) {
                [&]<std::size_t... I>(std::index_sequence<I...>) {
                    (dynamic_cast<T&>(object).*Member)(FromArgument<Parameters>(arguments[I])...);
                }(std::index_sequence_for<Parameters...>());
            }};
}

/// OPERATIONS(Light, SetBurnTime) lists what may be called by name.
#define OPERATIONS(...)                                                           \
public:                                                                           \
    template <class Self>                                                         \
    static void DescribeOperations(OperationList& operations) {                   \
        FOR_EACH(OPERATION_ENTRY, __VA_ARGS__)                                    \
    }
#define OPERATION_ENTRY(name) operations.push_back(MakeOperation<&Self::name>(#name, &Self::name));

// FOR_EACH(M, a, b, c) is M(a) M(b) M(c)
#define FOR_EACH_PARENS ()
#define FOR_EACH_EXPAND(...) FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(__VA_ARGS__))))
#define FOR_EACH_EXPAND2(...) FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(__VA_ARGS__))))
#define FOR_EACH_EXPAND1(...) __VA_ARGS__
#define FOR_EACH(macro, ...) __VA_OPT__(FOR_EACH_EXPAND(FOR_EACH_NEXT(macro, __VA_ARGS__)))
#define FOR_EACH_NEXT(macro, first, ...) \
    macro(first) __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_PARENS(macro, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_NEXT
