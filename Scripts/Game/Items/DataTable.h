#pragma once
#include "Scripts/Game/Items/SavedList.h"

/// Saved records that belong to assets, at most one for each, in the order in which they came. A row derives from
/// Record and names its asset in Key().
///
/// Rows that are added during a walk are still visited; clearing the table ends the walk with an error.
template <class TData, class TRow>
class DataTable {
public:
    using Row = std::shared_ptr<TRow>;

    int Count() const { return int(_rows.size()); }
    const Row& Item(int index) const { return _rows.at(std::size_t(index)); }
    /// Throws std::out_of_range if there is none.
    const Row& Item(const Ref<TData>& data) const {
        const int index = Find(data);
        if (index < 0) throw std::out_of_range("The table has no row for \"" + data->Id() + "\"");
        return Item(index);
    }
    /// Null if there is none.
    Row TryGetRow(const Ref<TData>& data) const {
        const int index = Find(data);
        return index < 0 ? nullptr : Item(index);
    }
    bool ContainsData(const Ref<TData>& data) const { return Find(data) >= 0; }

    void Add(Row row) {
        const std::string id = row->Key().Id();
        if (!TryAdd(std::move(row))) throw std::invalid_argument("The table has a row for \"" + id + "\" already");
    }
    /// False if the asset has a row already.
    bool TryAdd(Row row) {
        if (Find(row->Key().Data()) >= 0) return false;
        _rows.push_back(std::move(row));
        return true;
    }
    bool Remove(const Ref<TData>& data) {
        const int index = Find(data);
        if (index >= 0) _rows.erase(_rows.begin() + index);
        return index >= 0;
    }
    /// Removes the row of the same asset; a row whose asset the game no longer has, itself.
    bool Remove(const Row& row) {
        if (row->Key().Data()) return Remove(row->Key().Data());
        return std::erase(_rows, Row(row)) > 0;
    }
    void RemoveAt(int index) {
        Item(index);
        _rows.erase(_rows.begin() + index);
    }
    void Clear() {
        _rows.clear();
        _walk.HasChanged = true;
    }

    auto begin() const { return SavedList::Walk<DataTable>(*this, _walk); }
    std::default_sentinel_t end() const { return {}; }

    FIELDS(Record, _rows)

private:
    int Find(const Ref<TData>& data) const {
        if (!std::exchange(_isMended, true)) SavedList::Mend(_rows);
        return SavedList::Find(_rows, data);
    }

    mutable std::vector<Row> _rows;
    mutable bool _isMended = false;    // what a save brought has been looked through
    mutable SavedList::WalkState _walk;
};
