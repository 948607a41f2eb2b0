#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "Engine/Core/Fields.h"
#include "Engine/Core/Operations.h"

/// What the engine knows of one class of objects.
class ClassInfo {
public:
    /// Written after the name in COMPONENT: COMPONENT(GameUI, {.order = -1, .needs = {&PlayerInput::Class()}})
    struct Options {
        int order = 0;                            // of creation, activation and ticks: lower first
        std::vector<const ClassInfo*> needs{};    // added to the same object before it
    };

    std::string_view name;
    const ClassInfo* base = nullptr;
    Object* (*create)() = nullptr;    // null for an abstract class
    unsigned callbacks = 0;           // which moments of its life the class wants to hear of
    int order = 0;
    std::vector<const ClassInfo*> needs;
    OperationList operations;

    /// The fields, those of its bases first. `instance` may be any object of the class.
    const FieldList& Fields(const Object& instance) const;
    /// Null if there is none. Operations of the bases count.
    const Operation* FindOperation(std::string_view name) const;
    bool Is(const ClassInfo& other) const;

    /// Makes an object; the caller takes care of it. Throws for an abstract class.
    Object* Make() const;

    /// Null if there is none.
    static const ClassInfo* Find(std::string_view name);
    static bool Register(const ClassInfo& info);

    void (*describe)(Object& instance, FieldCollector& fields) = nullptr;

private:
    mutable FieldList _fields;
    mutable bool _hasFields = false;
};

template <class T, class Base>
ClassInfo DescribeClass(std::string_view name, ClassInfo::Options options = {}) {
    ClassInfo info;
    info.name = name;
    if constexpr (!std::is_same_v<Base, Object>) info.base = &Base::Class();
    info.order = options.order;
    info.needs = std::move(options.needs);
    if constexpr (requires { new T; }) info.create = [] { return static_cast<Object*>(new T); };
    info.describe = [](Object& instance, FieldCollector& fields) { static_cast<T&>(instance).Describe(fields); };
    if constexpr (requires(OperationList& list) { T::template DescribeOperations<T>(list); }) {
        T::template DescribeOperations<T>(info.operations);
    }
    return info;
}

/// In the .cpp of a data asset: compiles its fields and makes it known to content files.
#define ASSET(T)                                                                       \
    const ClassInfo& T::Class() {                                                      \
        static const ClassInfo info = DescribeClass<T, T::FieldsBase>(#T);             \
        return info;                                                                   \
    }                                                                                  \
    REGISTER_CLASS(T, __LINE__)
#define REGISTER_CLASS(T, line) REGISTER_CLASS_AT(T, line)
#define REGISTER_CLASS_AT(T, line) static const bool ClassAtLine##line = ClassInfo::Register(T::Class());
