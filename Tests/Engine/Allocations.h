#pragma once
#include <cstddef>

/// Counted while benchmarks run, because a steady frame must not need any.
namespace Allocations {
extern std::size_t made, freed;
}
