/*
 * Hands each listed item to the Pool once at the start, then removes itself, whether there was a
 * pool or not.
 */
#include "Plugins/TavrikTech/Pooling/PoolablePreloader.h"

#include "Plugins/TavrikTech/Pooling/Pool.h"

COMPONENT(PoolablePreloader)

void PoolablePreloader::OnStarted() {
    if (Pool::HasInstance()) {
        for (const Item& item : _items) {
            Pool::Instance().Preload(*item.Original, item.Count, item.ForceActivate, item.MaxCumulation);
        }
    }
    Destroy(this);
}
