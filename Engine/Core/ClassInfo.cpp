/*
 * Holds the register of classes by name and answers questions about one class by walking from it
 * up through its bases. Classes enter the register through static initialisers, and their fields
 * are described only when somebody first asks.
 */
#include "Engine/Core/ClassInfo.h"

#include <cstdio>
#include <cstdlib>
#include <map>

namespace {
std::map<std::string_view, const ClassInfo*>& Classes() {
    // Made at the first call, since initialisers in other source files may register before this
    // one has run its own. The keys do not own their text, so names must outlive the map.
    static std::map<std::string_view, const ClassInfo*> classes;
    return classes;
}
}    // namespace

const FieldList& ClassInfo::Fields(const Object& instance) const {
    if (!_hasFields) {
        // Set before describing, so a call for the same class from within does not start over.
        _hasFields = true;
        // Distances count from the Object, which is the same place for every base of it.
        FieldCollector collector(&instance, _fields);
        describe(const_cast<Object&>(instance), collector);
    }
    return _fields;
}

const Operation* ClassInfo::FindOperation(std::string_view wanted) const {
    // The most derived class comes first, so its operation hides one of the same name in a base.
    for (const ClassInfo* info = this; info; info = info->base) {
        for (const Operation& operation : info->operations) {
            if (operation.name == wanted) return &operation;
        }
    }
    return nullptr;
}

bool ClassInfo::Is(const ClassInfo& other) const {
    for (const ClassInfo* info = this; info; info = info->base) {
        if (info == &other) return true;
    }
    return false;
}

Object* ClassInfo::Make() const {
    if (!create) throw std::logic_error(std::string(name) + " is abstract: nothing can be made of it");
    Object* object = create();
    // Makes the object know its real class, which create does not set.
    object->_class = this;
    return object;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    const auto found = Classes().find(name);
    return found == Classes().end() ? nullptr : found->second;
}

bool ClassInfo::Register(const ClassInfo& info) {
    if (!Classes().emplace(info.name, &info).second) {
        std::fprintf(stderr, "Two classes are called %.*s\n", int(info.name.size()), info.name.data());
        std::abort();
    }
    return true;
}
