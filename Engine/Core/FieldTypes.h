/*
 * Gives each supported type static Read, Write and Copy functions, which FieldTypeOf wraps into
 * the function pointers that a Field carries. The right FieldOf is picked at compile time, and
 * containers, records and described values call the FieldOf of what they hold, so nested data is
 * handled by recursion. References is handed down while reading and Copies while copying, because
 * a Ref or a shared record deep inside still needs them. Types without such links inherit a Copy
 * that just assigns.
 */
#pragma once
#include <array>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Core/Fields.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/Numbers.h"

// How each type of field is read, written and copied. A type of its own gets a FieldOf beside it.

template <class T>
struct PlainField {
    // Assignment will do for values that lead to nothing inside a template. Numbers and
    // enumerations that are fields themselves skip even this, since CopyFields copies their bytes;
    // elements of containers can still come here.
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
            // The limits of T are checked before the cast, so 300 for a std::uint8_t is an error
            // instead of wrapping round to 44.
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
            // The detour through text gives the double nearest to the short decimal form, where a
            // plain conversion would keep the rounding of the float.
            return *Numbers::ToNumber(Numbers::ToText(field));    // 0.1 rather than 0.10000000149011612
        } else {
            return field;
        }
    }
};

template <class T>
    requires std::is_enum_v<T>
struct FieldOf<T> : PlainField<T> {
    // Takes both forms: the number that Write puts into saved data, and a name listed by ENUM. The
    // number is cast as it stands, without a look at the list; a name has to match one of the list
    // exactly.
    static void Read(T& field, const Data& data, References&) {
        if (data.AsWhole()) {
            field =
                T(ReadWhole(data, std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max()));
            return;
        }
        const EnumNames<T> known = NamesOf(T());
        const int index = FindName(known.names, data.Text());
        if (index < 0) throw DataError::Expected("one of " + std::string(known.names), data);
        // ENUM builds names and values from the same list, so the index of a name is also that of
        // its value.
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
    // Passes the address of x as the start of Count floats, which relies on the parts of T
    // following each other without gaps.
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
        // Clearing before the resize makes every element anew. Otherwise an element that is a
        // record would keep old values for members absent from the data, and a shared one would be
        // changed for its other holders too.
        field.clear();
        field.resize(items.size());
        for (std::size_t i = 0; i < items.size(); ++i) {
            if constexpr (std::is_same_v<T, bool>) {
                field[i] = items[i].Bool();
            } else {
                Within("[" + std::to_string(i) + "]", [&] { FieldOf<T>::Read(field[i], items[i], references); });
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
            // No clearing is needed here, as each element is overwritten by its own Copy, which
            // also leads references on to the copied objects.
            to.resize(from.size());
            for (std::size_t i = 0; i < from.size(); ++i) FieldOf<T>::Copy(to[i], from[i], copies);
        }
    }
};

template <class T, std::size_t Size>
struct FieldOf<std::array<T, Size>> {
    static void Read(std::array<T, Size>& field, const Data& data, References& references) {
        // The size is part of the type, so a shorter or longer list is refused before the first
        // element changes.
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
        // Unknown members are errors except when reading with References::None(), as ReadRecord
        // does, so a save that holds a field since removed from the class still loads. The
        // comparison is by address and works because None() returns the same object each time.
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
    // A null pointer is written as a default T, so reading it back gives a record with default
    // values and not a null.
    static Data Write(const std::shared_ptr<T>& field) { return FieldOf<T>::Write(field ? *field : T()); }
    static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from, const Copies& copies) {
        if (!from) {
            to = nullptr;
            return;
        }
        // The reference stays valid while nested records add entries of their own, because
        // std::map does not move its elements.
        std::shared_ptr<void>& copy = copies.OfRecord(from.get());
        if (copy) {
            // The record was already reached through another field, so both fields of the copy
            // share one record, as they do in the original.
            to = std::static_pointer_cast<T>(copy);
            return;
        }
        // The new record is entered before its fields are copied. A record that leads back to
        // itself then finds this entry, where the recursion would otherwise not end.
        copy = to = std::make_shared<T>();
        FieldOf<T>::Copy(*to, *from, copies);
    }
};

/// Names and values: {"Shirt": "Berry"}.
template <class T>
struct FieldOf<std::map<std::string, T>> {
    static void Read(std::map<std::string, T>& field, const Data& data, References& references) {
        // The data replaces the whole map: names it does not mention are gone afterwards.
        field.clear();
        for (const auto& [name, value] : data.Fields()) {
            Within(name, [&] { FieldOf<T>::Read(field[name], value, references); });
        }
    }
    static Data Write(const std::map<std::string, T>& field) {
        Data::Members members;
        for (const auto& [name, value] : field) members.emplace_back(name, FieldOf<T>::Write(value));
        return members;
    }
    static void Copy(std::map<std::string, T>& to, const std::map<std::string, T>& from, const Copies& copies) {
        to.clear();
        // Indexing creates a default value under the name, which Copy then fills in place.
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
        // IsA<T> lets Find pass over objects of another class, and the type name tells it what was
        // wanted.
        Object& found = references.Find(data.Text(), &IsA<T>, TypeName(typeid(T)));
        field = dynamic_cast<T*>(&found);
    }
    static Data Write(const Ref<T>&) { return {}; }    // saved records hold ids, not references
    // A reference to something inside the template is led to its counterpart in the copy, and one
    // to something outside keeps its target. For a Lamp whose _flame was copied along with it, the
    // new _flame is the copied one. This needs the objects to be entered with Copies::Add before
    // fields are copied.
    static void Copy(Ref<T>& to, const Ref<T>& from, const Copies&) {
        to = from;
        if (T* target = from.Get()) {
            if (Object* copy = Copies::Of(dynamic_cast<const Object&>(*target))) to = dynamic_cast<T*>(copy);
        }
    }
};
