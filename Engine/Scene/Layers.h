#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

/// Sorts objects by what may touch, see or draw them. Content/Layers names them; layer 0 is "Default".
namespace Layers {

constexpr int MaxCount = 32;

/// Throws a DataError if there is none of this name.
int Find(std::string_view name);
/// One bit a layer.
unsigned Mask(std::initializer_list<std::string_view> names);
bool Collide(int a, int b);

void Define(std::vector<std::string> names);
/// Two layers pass through each other, or a layer through itself.
void SetCollide(int a, int b, bool collide);

}    // namespace Layers
