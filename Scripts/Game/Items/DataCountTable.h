#pragma once
#include "Scripts/Game/Items/DataCount.h"
#include "Scripts/Game/Items/SavedList.h"

/// How many there are of each asset, in the order in which they first came: a saved inventory, a collection, an order.
/// Whoever changes it while somebody walks through it ends that walk with an error.
template <class TData>
class DataCountTable {
public:
    /// The number of different assets.
    int Count() const { return int(Slots().size()); }
    int TotalDataCount() const {
        std::int64_t total = 0;
        for (const Slot& slot : Slots()) total += slot.Count();
        return Numbers::ToInt(double(total));
    }
    DataCount<TData> Item(int index) const {
        const Slot& slot = Slots().at(std::size_t(index));
        return {slot.Key().Data(), slot.Count()};
    }
    int GetDataCount(const Ref<TData>& data) const {
        const int index = Find(data);
        return index < 0 ? 0 : Slots()[std::size_t(index)].Count();
    }

    /// Returns how many were added: all, or none for a count below 1.
    int Add(const Ref<TData>& data, int count) {
        if (count < 1) return 0;
        if (const int index = Find(data); index >= 0) {
            Slots()[std::size_t(index)].Add(count);
        } else {
            Slots().emplace_back(data, count);
        }
        _walk.HasChanged = true;
        return count;
    }
    /// Returns how many were removed: at most what there was.
    int Remove(const Ref<TData>& data, int count) {
        const int index = Find(data);
        if (index < 0) return 0;
        Slot& slot = Slots()[std::size_t(index)];
        const int removed = std::min(count, slot.Count());
        if (removed < 1) return 0;
        slot.Add(-removed);
        if (slot.Count() < 1) Slots().erase(Slots().begin() + index);
        _walk.HasChanged = true;
        return removed;
    }
    void Clear() {
        _slots.clear();
        _walk.HasChanged = true;
    }

    auto begin() const { return SavedList::Walk<DataCountTable>(*this, _walk); }
    std::default_sentinel_t end() const { return {}; }

    FIELDS(Record, _slots)

private:
    class Slot {
    public:
        Slot() = default;
        Slot(const Ref<TData>& data, int count) : _data(data), _count(count) {}

        const DataIdReference<TData>& Key() const { return _data; }
        int Count() const { return std::max(_count, 0); }
        void Add(int count) { _count = Numbers::ToInt(double(Count()) + count); }
        void Merge(const Slot& other) { Add(other.Count()); }

        FIELDS(Record, _data, _count)

    private:
        DataIdReference<TData> _data;
        int _count = 0;
    };

    /// What a save brought is looked through before anybody sees it.
    std::vector<Slot>& Slots() const {
        if (!std::exchange(_isMended, true)) {
            SavedList::Mend(_slots);
            std::erase_if(_slots, [](const Slot& slot) { return slot.Count() < 1; });
        }
        return _slots;
    }
    int Find(const Ref<TData>& data) const { return SavedList::Find(Slots(), data); }

    mutable std::vector<Slot> _slots;
    mutable bool _isMended = false;
    mutable SavedList::WalkState _walk;
};
