#pragma once
#include <algorithm>
#include <vector>

#include "Engine/Core/Random.h"

namespace ListExtender {

/// Throws std::out_of_range where there is nothing to choose from.
template <class List>
auto& GetRandom(List& list) {
    return list.at(std::size_t(Random::Range(0, int(list.size()))));
}

template <class List>
void Shuffle(List& list) {
    for (int k = int(list.size()) - 1; k > 0; --k) {
        std::swap(list[std::size_t(k)], list[std::size_t(Random::Range(0, k + 1))]);
    }
}

/// Shuffles the list, then picks its first `n` that suit, or all if there are fewer.
template <class T, class Predicate>
std::vector<T> GetRandom(std::vector<T>& list, int n, Predicate predicate) {
    Shuffle(list);
    std::vector<T> picked;
    for (const T& item : list) {
        if (int(picked.size()) >= n) break;
        if (predicate(item)) picked.push_back(item);
    }
    return picked;
}
template <class T>
std::vector<T> GetRandom(std::vector<T>& list, int n) {
    return GetRandom(list, n, [](const T&) { return true; });
}

}    // namespace ListExtender

namespace ArrayExtender = ListExtender;
