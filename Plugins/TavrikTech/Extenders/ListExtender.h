#pragma once
#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

#include "Engine/Core/Object.h"
#include "Engine/Core/Random.h"

namespace ListExtender {

/// The first that passes the test; empty if none does.
template <class T, class Test>
Ref<T> FirstWhere(const std::vector<Ref<T>>& list, Test test) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const Ref<T>& item) { return test(*item); });
    return found == list.end() ? Ref<T>() : *found;
}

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

/// Some elements of a list by chance, to go through or to keep as a std::vector. Each time somebody starts to go
/// through them, the list itself is shuffled, and they are others.
template <class T, class Predicate>
class RandomPicks {
public:
    RandomPicks(std::vector<T>& list, int count, Predicate predicate)
        : _list(list), _count(count), _predicate(std::move(predicate)) {}

    class Iterator {
    public:
        explicit Iterator(const RandomPicks& picks) : _picks(picks), _left(picks._count) { SkipUnsuited(); }
        T& operator*() const { return _picks._list[_index]; }
        void operator++() {
            ++_index;
            --_left;
            SkipUnsuited();
        }
        bool operator==(std::default_sentinel_t) const { return _left <= 0 || _index >= _picks._list.size(); }

    private:
        void SkipUnsuited() {
            while (*this != std::default_sentinel && !_picks._predicate(**this)) ++_index;
        }
        const RandomPicks& _picks;
        int _left;
        std::size_t _index = 0;
    };
    Iterator begin() const {
        Shuffle(_list);
        return Iterator(*this);
    }
    std::default_sentinel_t end() const { return {}; }

    operator std::vector<T>() const {
        std::vector<T> picked;
        for (const T& item : *this) picked.push_back(item);
        return picked;
    }

private:
    std::vector<T>& _list;
    int _count;
    Predicate _predicate;
};

/// `n` that suit, or all if there are fewer.
template <class T, class Predicate>
auto GetRandom(std::vector<T>& list, int n, Predicate predicate) {
    return RandomPicks<T, Predicate>(list, n, std::move(predicate));
}
template <class T>
auto GetRandom(std::vector<T>& list, int n) {
    return GetRandom(list, n, [](const T&) { return true; });
}

/// Adds the same item `count` times.
template <class T>
void AddRange(std::vector<T>& list, const std::type_identity_t<T>& item, int count) {
    if (count > 0) list.insert(list.end(), std::size_t(count), item);
}
/// Drops what is too much at the end, or fills up with the default.
template <class T>
void Resize(std::vector<T>& list, int size, const std::type_identity_t<T>& defaultValue = {}) {
    list.resize(std::size_t(size), defaultValue);
}
template <class T>
void ReplaceContentWith(std::vector<T>& list, const std::vector<T>& other) {
    list = other;
}

}    // namespace ListExtender

namespace ArrayExtender = ListExtender;
