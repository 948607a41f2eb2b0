#pragma once
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Scripts/Game/Items/DataIdReference.h"

/// What DataTable and DataCountTable share: saved lists with at most one entry for each asset,
/// which is the entry's Key().
namespace SavedList {

template <class T>
const T& Plain(const T& entry) { return entry; }
template <class T>
const T& Plain(const std::shared_ptr<T>& entry) { return *entry; }

/// The place of the asset's entry, or -1. There are a few dozen at most: looking at each is as fast as hashing.
template <class Entries, class TData>
int Find(const Entries& entries, const Ref<TData>& data) {
    if (!data) throw std::invalid_argument("A table has no entry for a missing asset");
    for (std::size_t i = 0; i < entries.size(); ++i) {
        if (Plain(entries[i]).Key().Data() == data) return int(i);
    }
    return -1;
}

/// A save may name what the game no longer has, or the same thing twice, and must load all the same.
template <class Entries>
void Mend(Entries& entries) {
    Entries whole;
    for (auto& entry : entries) {
        const auto& key = Plain(entry).Key();
        const int known = key.Data() ? Find(whole, key.Data()) : -1;
        if (key.Data() && known < 0) {
            whole.push_back(std::move(entry));
            continue;
        }
        Log::Warning("The save names \"" + key.Id() + (key.Data() ? "\" twice" : "\", which the game does not have"));
        if constexpr (requires { entry.Merge(entry); }) {
            if (known >= 0) whole[std::size_t(known)].Merge(entry);
        }
    }
    entries = std::move(whole);
}

/// One walk through a table at a time. A copied table is not being walked.
struct WalkState {
    bool IsRunning = false, HasChanged = false;

    WalkState() = default;
    WalkState(const WalkState&) {}
    WalkState& operator=(const WalkState&) { return *this; }
};

/// Ends its walk when the loop is left, in whatever way.
template <class Table>
class Walk {
public:
    Walk(const Table& table, WalkState& state) : _table(table), _state(state) {
        if (_state.IsRunning) throw std::logic_error("Enumerator is already running.");
        _state.IsRunning = true;
        _state.HasChanged = false;
    }
    Walk(const Walk&) = delete;
    ~Walk() { _state.IsRunning = false; }

    decltype(auto) operator*() const { return _table.Item(_index); }
    Walk& operator++() {
        if (_state.HasChanged) throw std::logic_error("DataTable changed during enumeration.");
        ++_index;
        return *this;
    }
    bool operator==(std::default_sentinel_t) const { return _index >= _table.Count(); }

private:
    const Table& _table;
    WalkState& _state;
    int _index = 0;
};

}    // namespace SavedList
