#pragma once
#include <memory>

/// Lets a std::unique_ptr hold what a C library gives: Freed<rcHeightfield, rcFreeHeightField>.
template <class T, auto Free>
using Freed = std::unique_ptr<T, decltype([](T* object) { Free(object); })>;
