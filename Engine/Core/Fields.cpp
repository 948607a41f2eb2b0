#include "Engine/Core/Fields.h"

#include <cstring>
#include <cxxabi.h>

#include "Engine/Core/ClassInfo.h"

namespace {

class NoReferences final : public References {
public:
    Object& Find(const std::string& path, bool (*)(Object&), std::string_view) override { Refuse(path); }
    Object& FindPart(const std::string& path, std::string_view) override { Refuse(path); }

private:
    [[noreturn]] static void Refuse(const std::string& path) {
        throw DataError("a reference (\"" + path + "\") in data that can hold none");
    }
};

/// The next name of "A, B, C".
std::string_view TakeName(std::string_view& names) {
    const std::size_t comma = names.find(',');
    std::string_view name = names.substr(0, comma);
    names.remove_prefix(comma == names.npos ? names.size() : comma + 1);
    name.remove_prefix(std::min(name.find_first_not_of(' '), name.size()));
    return name;
}

}    // namespace

References& References::None() {
    static NoReferences none;
    return none;
}

void Copies::Add(const Object& original, Object& copy) {
    Life& life = LifeAccess::Of(original);
    life.copy = &copy;
    _originals.push_back(&life);
}

Copies::~Copies() {
    for (Life* life : _originals) life->copy = nullptr;
}

std::string_view FieldCollector::NextName(std::string_view& names) { return TakeName(names); }

void FieldCollector::TakeFrom(const ClassInfo& base, const Object& instance) {
    const FieldList& fields = base.Fields(instance);
    _fields.insert(_fields.end(), fields.begin(), fields.end());
}

int FindName(std::string_view names, std::string_view name) {
    for (int index = 0; !names.empty(); ++index) {
        if (TakeName(names) == name) return index;
    }
    return -1;
}

std::string_view NameAt(std::string_view names, int index) {
    std::string_view name;
    for (int i = 0; i <= index; ++i) name = TakeName(names);
    return name;
}

void ReadFields(void* origin, const FieldList& fields, const Data& data, References& references, bool strict) {
    // Saved members stand in the order of the fields: look at the next one first.
    std::size_t next = 0;
    for (const auto& [name, value] : data.Fields()) {
        std::size_t tried = 0;
        while (tried < fields.size() && fields[(next + tried) % fields.size()].name != name) ++tried;
        if (tried == fields.size()) {
            if (!strict) continue;
            std::string known;
            for (const Field& field : fields) known += (known.empty() ? "" : ", ") + std::string(field.name);
            throw DataError("there is no field \"" + name + "\"; there are: " + known);
        }
        const Field& field = fields[(next + tried) % fields.size()];
        next += tried + 1;
        Within(name, [&] { field.type->read(static_cast<char*>(origin) + field.offset, value, references); });
    }
}

Data WriteFields(const void* origin, const FieldList& fields) {
    Data::Members members;
    members.reserve(fields.size());
    for (const Field& field : fields) {
        members.emplace_back(field.name, field.type->write(static_cast<const char*>(origin) + field.offset));
    }
    return members;
}

void CopyFields(void* to, const void* from, const FieldList& fields, const Copies& copies) {
    for (const Field& field : fields) {
        char* target = static_cast<char*>(to) + field.offset;
        const char* source = static_cast<const char*>(from) + field.offset;
        if (field.type->plainSize) {
            std::memcpy(target, source, field.type->plainSize);
        } else {
            field.type->copy(target, source, copies);
        }
    }
}

std::int64_t ReadWhole(const Data& data, std::int64_t min, std::int64_t max) {
    const std::int64_t value = data.Whole();
    if (value < min || value > max) {
        throw DataError::Expected("a whole number from " + std::to_string(min) + " to " + std::to_string(max), data);
    }
    return value;
}

void ReadVector(float* parts, int count, const Data& data) {
    static constexpr const char* Names[] = {"x", "y", "z", "w"};
    if (data.AsMembers()) {
        for (int i = 0; i < count; ++i) {
            if (const Data* part = data.Find(Names[i])) parts[i] = float(part->Number());
        }
        return;
    }
    if (!data.AsList()) {    // one number stands for all
        const float value = float(data.Number());
        std::fill(parts, parts + count, value);
        return;
    }
    if (int(data.Items().size()) != count) throw DataError::Expected(std::to_string(count) + " numbers", data);
    for (int i = 0; i < count; ++i) parts[i] = float(data.Items()[i].Number());
}

Data WriteVector(const float* parts, int count) {
    static constexpr const char* Names[] = {"x", "y", "z", "w"};
    Data::Members members;
    for (int i = 0; i < count; ++i) members.emplace_back(Names[i], FieldOf<float>::Write(parts[i]));
    return members;
}

void FieldOf<Quaternion>::Read(Quaternion& field, const Data& data, References&) {
    Vector3 angles{0};
    if (data.AsList()) {
        ReadVector(&angles.x, 3, data);
    } else {
        angles.y = float(data.Number());
    }
    field = Math::FromEuler(angles);
}

Data FieldOf<Quaternion>::Write(const Quaternion& field) {
    const Vector3 angles = Math::ToEuler(field);
    return Data::List{angles.x, angles.y, angles.z};
}

void FieldOf<Color>::Read(Color& field, const Data& data, References&) {
    const auto color = Color::FromText(data.Text());
    if (!color) throw DataError::Expected("a colour (\"#RRGGBB\" or a name of the palette)", data);
    field = *color;
}

Data FieldOf<Color>::Write(const Color& field) { return field.ToHex(); }

std::string TypeName(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? text : type.name();
    std::free(text);
    return name;
}
