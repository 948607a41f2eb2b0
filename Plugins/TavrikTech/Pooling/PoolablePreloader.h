#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

/// Fills the pool when it starts, if there is one, and goes.
class PoolablePreloader : public Component {
public:
    struct Item : Record {
        Ref<PoolableBehaviour> Original;
        int Count = 0;
        bool ForceActivate = false;
        int MaxCumulation = -1;    // below 1: no limit
        FIELDS(Record, Original, Count, ForceActivate, MaxCumulation)
    };

    FIELDS(Component, _items)

protected:
    void OnStarted() override;

private:
    std::vector<Item> _items;
};
