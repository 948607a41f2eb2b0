#pragma once
#include "Plugins/TavrikTech/Extenders/ObjectExtender.h"

/// Things that look now one way, now another: each look is an object, or a component of one.
namespace Looks {

template <class T>
void ShowOnly(const std::vector<Ref<T>>& looks, const Ref<T>& shown) {
    for (const Ref<T>& look : looks) ObjectExtender::ObjectOf(*look).SetActive(look == shown);
}

/// The first is for rank 1 and without the card, the second for rank 2, and the last for all above. Returns it.
template <class T>
Ref<T> ShowRank(const std::vector<Ref<T>>& looks, int rank) {
    const Ref<T> shown = looks.at(std::size_t(std::max(std::min(rank, int(looks.size())), 1) - 1));
    ShowOnly(looks, shown);
    return shown;
}

}    // namespace Looks
