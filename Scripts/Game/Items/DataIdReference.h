#pragma once
#include "Scripts/Game/Items/DataAsset.h"

namespace DataIds {
/// Whatever has this id; empty if the game does not have it.
Ref<IData> Find(const std::string& id);
}    // namespace DataIds

/// How saved records name an asset: by its id, which is looked up once. An asset that the game no longer has keeps its
/// id here, and is empty.
template <class TData>
class DataIdReference {
public:
    DataIdReference() = default;
    DataIdReference(const Ref<TData>& data) : _dataId(data->Id()), _data(data), _isResolved(true) {}
    DataIdReference(TData& data) : DataIdReference(Ref<TData>(data)) {}

    const Ref<TData>& Data() const {
        if (!_isResolved) {
            _isResolved = true;
            _data = dynamic_cast<TData*>(DataIds::Find(_dataId).Get());
        }
        return _data;
    }
    const std::string& Id() const { return _dataId; }
    /// Is there an asset of this id, of whatever kind?
    bool IsIdValid() const { return bool(DataIds::Find(_dataId)); }

    FIELDS(Record, _dataId)

private:
    std::string _dataId;
    mutable Ref<TData> _data;
    mutable bool _isResolved = false;
};
