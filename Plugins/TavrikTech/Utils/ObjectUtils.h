#pragma once
#include "Engine/Core/Fields.h"

namespace ObjectUtils {

/// A copy of a record with all records in it, which shares nothing with the source. Null for null.
template <Described T>
std::shared_ptr<T> Clone(const std::shared_ptr<T>& source) {
    std::shared_ptr<T> copy;
    FieldOf<std::shared_ptr<T>>::Copy(copy, source, Copies());
    return copy;
}

}    // namespace ObjectUtils
