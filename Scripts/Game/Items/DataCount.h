#pragma once
#include <algorithm>
#include <vector>

#include "Engine/Core/Fields.h"

/// So many of an asset, in authored lists and in those that the game makes while it runs.
template <class TData>
class DataCount {
public:
    DataCount() = default;
    DataCount(Ref<TData> data, int count) : _count(count), _data(std::move(data)) {}

    const Ref<TData>& Data() const { return _data; }
    int Count() const { return _count; }
    void SetCount(int count) { _count = count; }

    FIELDS(Record, _count, _data)

private:
    int _count = 0;
    Ref<TData> _data;
};

/// What is done with such lists. Where an asset stands in one twice, the first counts.
namespace DataCounts {

template <class TData>
using List = std::vector<DataCount<TData>>;

template <class Counts, class TData>
auto Find(Counts& list, const Ref<TData>& data) {
    return std::find_if(list.begin(), list.end(), [&](const auto& pair) { return pair.Data() == data; });
}

template <class TData>
void AddTo(List<TData>& list, const std::type_identity_t<Ref<TData>>& data, int count) {
    const auto found = Find(list, data);
    if (found == list.end()) {
        list.emplace_back(data, count);
    } else {
        found->SetCount(found->Count() + count);
    }
}
template <class TData>
void AddTo(List<TData>& list, const List<TData>& source) {
    for (const DataCount<TData>& pair : source) AddTo(list, pair.Data(), pair.Count());
}

/// Nothing stays of a pair that falls below 1.
template <class TData>
void RemoveFrom(List<TData>& list, const std::type_identity_t<Ref<TData>>& data, int count) {
    const auto found = Find(list, data);
    if (found == list.end()) return;
    found->SetCount(found->Count() - count);
    if (found->Count() < 1) list.erase(found);
}
/// Returns how many there were.
template <class TData>
int RemoveAllFrom(List<TData>& list, const std::type_identity_t<Ref<TData>>& data) {
    const auto found = Find(list, data);
    if (found == list.end()) return 0;
    const int count = found->Count();
    list.erase(found);
    return count;
}

template <class TData>
int GetCountFrom(const List<TData>& list, const std::type_identity_t<Ref<TData>>& data) {
    const auto found = Find(list, data);
    return found == list.end() ? 0 : found->Count();
}

}    // namespace DataCounts
