#pragma once
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "Engine/Core/Data.h"
#include "Engine/Core/Object.h"

// One description of a class serves content files, copies of templates and the save file:
//
//     class Lamp : public Component {
//     public:
//         void Light();
//
//         FIELDS(Component, _burnTime, _flame)
//
//     private:
//         float _burnTime = 8;
//         Ref<SceneObject> _flame;
//     };
//
// Only described members are read and copied. Classes derived from Object need one line in their .cpp besides:
// COMPONENT(Lamp) or ASSET(Lamp). Records and small values need nothing more.

/// Where the references of the data being read lead to.
class References {
public:
    /// The scene object, component or asset at this path. Throws a DataError.
    /// `fits` tells whether an object will do; its own object and its components are tried in turn.
    virtual Object& Find(const std::string& path, bool (*fits)(Object&), std::string_view wanted) = 0;
    /// The part of the object at this path that has the class of this name.
    virtual Object& FindPart(const std::string& path, std::string_view className) = 0;

    /// For data that may hold no references, such as a save file.
    static References& None();

protected:
    ~References() = default;
};

/// Leads from the objects and records of a template to those of its copy, while the copy is being made.
class Copies {
public:
    Copies() = default;
    Copies(const Copies&) = delete;
    ~Copies();
    void Add(const Object& original, Object& copy);
    /// Null for what was not copied.
    static Object* Of(const Object& original) { return LifeAccess::Of(original).copy; }
    const std::vector<Life*>& Originals() const { return _originals; }
    /// Null until the first field that holds the record has copied it.
    std::shared_ptr<void>& OfRecord(const void* original) const { return _records[original]; }

private:
    std::vector<Life*> _originals;
    mutable std::map<const void*, std::shared_ptr<void>> _records;
};

/// How one C++ type is read, written and copied.
struct FieldType {
    void (*read)(void* field, const Data& data, References& references);
    Data (*write)(const void* field);
    void (*copy)(void* to, const void* from, const Copies& copies);
    std::size_t plainSize;    // where copying the bytes is enough
};

struct Field {
    std::string_view name;
    std::ptrdiff_t offset;
    const FieldType* type;
};
using FieldList = std::vector<Field>;

/// The base of saved records. They are held by std::shared_ptr, so that the save file, a component and a screen change
/// the same one. Fields that share a record share its copy too.
/// Small values that nobody shares are described the same way, without deriving from it.
struct Record {};

template <class T>
struct FieldOf;

template <class T>
const FieldType& FieldTypeOf() {
    static constexpr FieldType type{
        [](void* field, const Data& data, References& references) {
            FieldOf<T>::Read(*static_cast<T*>(field), data, references);
        },
        [](const void* field) { return FieldOf<T>::Write(*static_cast<const T*>(field)); },
        [](void* to, const void* from, const Copies& copies) {
            FieldOf<T>::Copy(*static_cast<T*>(to), *static_cast<const T*>(from), copies);
        },
        std::is_arithmetic_v<T> || std::is_enum_v<T> ? sizeof(T) : 0};
    return type;
}

/// Collects what FIELDS lists, as distances from the start of the instance.
class FieldCollector {
public:
    FieldCollector(const void* origin, FieldList& fields)
        : _origin(static_cast<const char*>(origin)), _fields(fields) {}

    template <class Base, class Self>
    void Begin(Self& instance) {
        if constexpr (std::is_same_v<Object, Base> || std::is_same_v<Record, Base>) {
            return;
        } else if constexpr (std::is_base_of_v<Object, Base>) {
            TakeFrom(Base::Class(), instance);
        } else {
            static_cast<Base&>(instance).Describe(*this);
        }
    }
    template <class... Members>
    void Take([[maybe_unused]] std::string_view names, Members&... members) {
        (_fields.push_back({NextName(names), reinterpret_cast<const char*>(&members) - _origin,
                            &FieldTypeOf<Members>()}),
         ...);
    }

private:
    void TakeFrom(const ClassInfo& base, const Object& instance);
    static std::string_view NextName(std::string_view& names);

    const char* _origin;
    FieldList& _fields;
};

#define FIELDS(Base, ...)                                         \
public:                                                           \
    using FieldsBase = Base;                                      \
    static const ClassInfo& Class();                              \
    template <class Visitor>                                      \
    void Describe(Visitor& visitor) {                             \
        visitor.template Begin<Base>(*this);                      \
        visitor.Take(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);    \
    }

template <class T>
concept Described = !std::is_base_of_v<Object, T> && requires(T& value, FieldCollector& fields) { value.Describe(fields); };

/// The fields of a record or a small value.
template <Described T>
const FieldList& FieldsOf(const T& instance) {
    static const FieldList fields = [&] {
        FieldList list;
        FieldCollector collector(&instance, list);
        const_cast<T&>(instance).Describe(collector);
        return list;
    }();
    return fields;
}

/// Absent members keep their values; unknown ones are an error if `strict`, and ignored otherwise.
void ReadFields(void* origin, const FieldList& fields, const Data& data, References& references, bool strict);
Data WriteFields(const void* origin, const FieldList& fields);
void CopyFields(void* to, const void* from, const FieldList& fields, const Copies& copies);

/// Fills an existing record from saved data. Throws a DataError.
template <Described T>
void ReadRecord(T& record, const Data& data) {
    ReadFields(&record, FieldsOf(record), data, References::None(), false);
}
template <Described T>
Data WriteRecord(const T& record) {
    return WriteFields(&record, FieldsOf(record));
}

/// Gives an enumeration its names in content files: ENUM(Rarity, Common, Uncommon, Rare). Save files hold the numbers.
#define ENUM(Type, ...)                                                                 \
    inline EnumNames<Type> NamesOf(Type) {                                              \
        using enum Type;                                                                \
        static constexpr Type values[] = {__VA_ARGS__};                                 \
        return {#__VA_ARGS__, values};                                                  \
    }

template <class T>
struct EnumNames {
    std::string_view names;
    std::span<const T> values;
};
/// The place of `name` in "A, B, C", or -1.
int FindName(std::string_view names, std::string_view name);
std::string_view NameAt(std::string_view names, int index);

template <class T>
std::string_view EnumName(T value) {
    const EnumNames<T> known = NamesOf(value);
    for (std::size_t i = 0; i < known.values.size(); ++i) {
        if (known.values[i] == value) return NameAt(known.names, int(i));
    }
    return "?";
}

#include "Engine/Core/FieldTypes.h"    // the templates above need it
