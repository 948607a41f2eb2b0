#pragma once
#include <string>
#include <string_view>

namespace JsonUtils {

/// Compact JSON with line breaks and indents, for people. Throws std::out_of_range for a bracket too many.
std::string Format(std::string_view json);

}    // namespace JsonUtils
