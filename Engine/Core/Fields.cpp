/*
 * Does the work on fields at run time, when only a list of names, offsets and type functions is
 * left of a class. FieldCollector builds that list from the text and members given by FIELDS;
 * ReadFields, WriteFields and CopyFields then walk it, adding each offset to the start of the
 * instance. Copies keeps its links from original to copy in the Life of each original and takes
 * them back when destroyed.
 */
#include "Engine/Core/Fields.h"

#include <cstring>

#include "Engine/Core/ClassInfo.h"

namespace {

// Refuses every lookup. A null reference still reads well, since FieldOf<Ref<T>> handles it
// without a lookup.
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
    // From "A, B" this takes "A" and leaves " B"; the next call finds no comma, takes the rest
    // without its space and leaves nothing.
    const std::size_t comma = names.find(',');
    std::string_view name = names.substr(0, comma);
    names.remove_prefix(comma == names.npos ? names.size() : comma + 1);
    // For an empty or blank name the search gives npos, which the minimum turns into the full
    // length.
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
    // A link left behind would lead references of a later copy to objects of this one.
    for (Life* life : _originals) life->copy = nullptr;
}

std::string_view FieldCollector::NextName(std::string_view& names) { return TakeName(names); }

void FieldCollector::TakeFrom(const ClassInfo& base, const Object& instance) {
    // The offsets are taken over unchanged, so they must count from the same start as _origin.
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
    // Taking index + 1 names ends on the wanted one; past the end the result is empty.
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
    // One offset serves both sides, so they must be of the same class.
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
