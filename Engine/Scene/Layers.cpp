/*
 * Keeps the names of the layers and which pairs pass through each other; a layer's number is its
 * place in the list of names.
 */
#include "Engine/Scene/Layers.h"

#include <stdexcept>

#include "Engine/Core/Data.h"
#include "Engine/Core/PerWorld.h"

namespace {

struct Table {
    std::vector<std::string> names{"Default"};
    // Bit b of entry a is set if the two do not collide, so at zero all do.
    unsigned passes[Layers::MaxCount] = {};
};
PerWorld<Table> table;

}    // namespace

namespace Layers {

int Find(std::string_view name) {
    for (std::size_t i = 0; i < table->names.size(); ++i) {
        if (table->names[i] == name) return int(i);
    }
    throw DataError("there is no layer \"" + std::string(name) + "\"");
}

unsigned Mask(std::initializer_list<std::string_view> names) {
    unsigned mask = 0;
    for (const std::string_view name : names) mask |= 1u << Find(name);
    return mask;
}

bool Collide(int a, int b) { return !(table->passes[a] & 1u << b); }

void Define(std::vector<std::string> names) {
    if (names.size() > MaxCount) throw std::length_error("There can be 32 layers");
    table->names = std::move(names);
}

// Written on both sides, so Collide may be asked in either order: turning off 0 and 3 sets 8 in
// entry 0 and 1 in entry 3.
void SetCollide(int a, int b, bool collide) {
    const auto set = [collide](unsigned& mask, int layer) {
        mask = collide ? mask & ~(1u << layer) : mask | 1u << layer;
    };
    set(table->passes[a], b);
    set(table->passes[b], a);
}

}    // namespace Layers
