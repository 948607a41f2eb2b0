/*
 * Converts vectors, rotations and colours between Data and their C++ form, behind the FieldOf
 * types of the header. The readers throw a DataError that says what was expected when a range,
 * count or colour does not fit, and the writers give a form that the matching reader takes back.
 * Rotations go through ReadVector and the Euler functions of Math.
 */
#include "Engine/Core/FieldTypes.h"

#include <cxxabi.h>

std::int64_t ReadWhole(const Data& data, std::int64_t min, std::int64_t max) {
    const std::int64_t value = data.Whole();
    if (value < min || value > max) {
        throw DataError::Expected("a whole number from " + std::to_string(min) + " to " + std::to_string(max), data);
    }
    return value;
}

// Absent members leave their part as it was, so {"y": 2} changes y alone, while a list must hold
// exactly count numbers. The parts must lie one after the other in memory, and the names limit
// count to 4.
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
        // A lone 90 becomes the angles 0, 90, 0.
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
    // __cxa_demangle allocates with malloc, so its text is freed once copied. On failure it is
    // null, which free accepts.
    std::free(text);
    return name;
}
