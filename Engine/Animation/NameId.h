#pragma once
#include <cstdint>
#include <string_view>

/// The number by which animators know a parameter, a state or a tag. Letter case counts; it is never 0.
constexpr std::int32_t NameId(std::string_view name) {
    std::uint32_t hash = 2166136261;
    for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619;
    return hash ? std::int32_t(hash) : 1;
}
