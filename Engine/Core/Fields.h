#pragma once
#include <array>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "Engine/Core/Data.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/Numbers.h"
#include "Engine/Core/Object.h"

// One description of a class serves content files, copies of templates and the save file:
//
//     class Lamp : public Component {
//         float _burnTime = 8;
//         Ref<SceneObject> _flame;
//         FIELDS(Component, _burnTime, _flame)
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

/// Leads from the objects of a template to those of its copy, while the copy is being made.
class Copies {
public:
    Copies() = default;
    Copies(const Copies&) = delete;
    ~Copies();
    void Add(const Object& original, Object& copy);
    /// Null for what was not copied.
    static Object* Of(const Object& original) { return LifeAccess::Of(original).copy; }
    const std::vector<Life*>& Originals() const { return _originals; }

private:
    std::vector<Life*> _originals;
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
/// the same one. One described field owns it; copying that field copies the record.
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
    FieldCollector(const void* origin, FieldList& fields) : _origin(static_cast<const char*>(origin)), _fields(fields) {}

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

// How each type is read, written and copied.

template <class T>
struct PlainField {
    static void Copy(T& to, const T& from, const Copies&) { to = from; }
};

std::int64_t ReadWhole(const Data& data, std::int64_t min, std::int64_t max);

template <class T>
    requires std::is_arithmetic_v<T>
struct FieldOf<T> : PlainField<T> {
    static void Read(T& field, const Data& data, References&) {
        if constexpr (std::is_same_v<T, bool>) {
            field = data.Bool();
        } else if constexpr (std::is_integral_v<T>) {
            field = T(ReadWhole(data, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
        } else {
            field = T(data.Number());
        }
    }
    static Data Write(T field) {
        if constexpr (std::is_same_v<T, bool>) {
            return field;
        } else if constexpr (std::is_integral_v<T>) {
            return std::int64_t(field);
        } else if constexpr (std::is_same_v<T, float>) {
            return *Numbers::ToNumber(Numbers::ToText(field));    // 0.1 rather than 0.10000000149011612
        } else {
            return field;
        }
    }
};

template <class T>
    requires std::is_enum_v<T>
struct FieldOf<T> : PlainField<T> {
    static void Read(T& field, const Data& data, References&) {
        if (data.AsWhole()) {
            field = T(ReadWhole(data, std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max()));
            return;
        }
        const EnumNames<T> known = NamesOf(T());
        const int index = FindName(known.names, data.Text());
        if (index < 0) throw DataError::Expected("one of " + std::string(known.names), data);
        field = known.values[index];
    }
    static Data Write(T field) { return std::int64_t(field); }
};

template <>
struct FieldOf<std::string> : PlainField<std::string> {
    static void Read(std::string& field, const Data& data, References&) { field = data.Text(); }
    static Data Write(const std::string& field) { return field; }
};

void ReadVector(float* parts, int count, const Data& data);
Data WriteVector(const float* parts, int count);

/// [x, y, z] in content files, {"x":…} in saved ones; both can be read.
template <int Count, class T>
struct VectorField : PlainField<T> {
    static void Read(T& field, const Data& data, References&) { ReadVector(&field.x, Count, data); }
    static Data Write(const T& field) { return WriteVector(&field.x, Count); }
};

template <>
struct FieldOf<Vector2> : VectorField<2, Vector2> {};
template <>
struct FieldOf<Vector3> : VectorField<3, Vector3> {};
template <>
struct FieldOf<Vector4> : VectorField<4, Vector4> {};

/// Angles about x, y and z, or a single one about y.
template <>
struct FieldOf<Quaternion> : PlainField<Quaternion> {
    static void Read(Quaternion& field, const Data& data, References&);
    static Data Write(const Quaternion& field);
};

/// "#RRGGBB", "#RRGGBBAA" or a name from Content/Palette.
template <>
struct FieldOf<Color> : PlainField<Color> {
    static void Read(Color& field, const Data& data, References&);
    static Data Write(const Color& field);
};

template <class T>
struct FieldOf<std::vector<T>> {
    static void Read(std::vector<T>& field, const Data& data, References& references) {
        const Data::List& items = data.Items();
        field.clear();
        field.resize(items.size());
        for (std::size_t i = 0; i < items.size(); ++i) {
            if constexpr (std::is_same_v<T, bool>) {
                field[i] = items[i].Bool();
            } else {
                try {
                    FieldOf<T>::Read(field[i], items[i], references);
                } catch (const DataError& error) {
                    throw error.In("[" + std::to_string(i) + "]");
                }
            }
        }
    }
    static Data Write(const std::vector<T>& field) {
        Data::List items;
        items.reserve(field.size());
        for (const auto& item : field) items.push_back(FieldOf<T>::Write(item));
        return items;
    }
    static void Copy(std::vector<T>& to, const std::vector<T>& from, const Copies& copies) {
        if constexpr (std::is_arithmetic_v<T>) {
            to = from;
        } else {
            to.resize(from.size());
            for (std::size_t i = 0; i < from.size(); ++i) FieldOf<T>::Copy(to[i], from[i], copies);
        }
    }
};

template <class T, std::size_t Size>
struct FieldOf<std::array<T, Size>> {
    static void Read(std::array<T, Size>& field, const Data& data, References& references) {
        if (data.Items().size() != Size) throw DataError::Expected("a list of " + std::to_string(Size), data);
        for (std::size_t i = 0; i < Size; ++i) FieldOf<T>::Read(field[i], data.Items()[i], references);
    }
    static Data Write(const std::array<T, Size>& field) {
        Data::List items;
        for (const T& item : field) items.push_back(FieldOf<T>::Write(item));
        return items;
    }
    static void Copy(std::array<T, Size>& to, const std::array<T, Size>& from, const Copies& copies) {
        for (std::size_t i = 0; i < Size; ++i) FieldOf<T>::Copy(to[i], from[i], copies);
    }
};

template <Described T>
struct FieldOf<T> {
    static void Read(T& field, const Data& data, References& references) {
        ReadFields(&field, FieldsOf(field), data, references, &references != &References::None());
    }
    static Data Write(const T& field) { return WriteFields(&field, FieldsOf(field)); }
    static void Copy(T& to, const T& from, const Copies& copies) { CopyFields(&to, &from, FieldsOf(from), copies); }
};

/// Read into what is there, since others may hold it too. A null stands for an empty one, also in a save file.
template <class T>
struct FieldOf<std::shared_ptr<T>> {
    static void Read(std::shared_ptr<T>& field, const Data& data, References& references) {
        if (!field) field = std::make_shared<T>();
        if (!data.IsNull()) FieldOf<T>::Read(*field, data, references);
    }
    static Data Write(const std::shared_ptr<T>& field) { return FieldOf<T>::Write(field ? *field : T()); }
    static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from, const Copies& copies) {
        if (!from) {
            to = nullptr;
            return;
        }
        to = std::make_shared<T>();
        FieldOf<T>::Copy(*to, *from, copies);
    }
};

/// Names and values: {"Shirt": "Berry"}.
template <class T>
struct FieldOf<std::map<std::string, T>> {
    static void Read(std::map<std::string, T>& field, const Data& data, References& references) {
        field.clear();
        for (const auto& [name, value] : data.Fields()) {
            try {
                FieldOf<T>::Read(field[name], value, references);
            } catch (const DataError& error) {
                throw error.In(name);
            }
        }
    }
    static Data Write(const std::map<std::string, T>& field) {
        Data::Members members;
        for (const auto& [name, value] : field) members.emplace_back(name, FieldOf<T>::Write(value));
        return members;
    }
    static void Copy(std::map<std::string, T>& to, const std::map<std::string, T>& from, const Copies& copies) {
        to.clear();
        for (const auto& [name, value] : from) FieldOf<T>::Copy(to[name], value, copies);
    }
};

/// As it was written, for formats that look at it themselves.
template <>
struct FieldOf<Data> : PlainField<Data> {
    static void Read(Data& field, const Data& data, References&) { field = data; }
    static Data Write(const Data& field) { return field; }
};

std::string TypeName(const std::type_info& type);

template <class T>
struct FieldOf<Ref<T>> {
    static void Read(Ref<T>& field, const Data& data, References& references) {
        if (data.IsNull()) {
            field = nullptr;
            return;
        }
        Object& found = references.Find(data.Text(), &IsA<T>, TypeName(typeid(T)));
        field = dynamic_cast<T*>(&found);
    }
    static Data Write(const Ref<T>&) { return {}; }    // saved records hold ids, not references
    static void Copy(Ref<T>& to, const Ref<T>& from, const Copies&) {
        to = from;
        if (T* target = from.Get()) {
            if (Object* copy = Copies::Of(dynamic_cast<const Object&>(*target))) to = dynamic_cast<T*>(copy);
        }
    }
};
