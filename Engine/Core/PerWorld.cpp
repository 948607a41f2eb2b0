/*
 * Lists the statics in use, newest first, so that a reset can unwind them.
 */
#include "Engine/Core/PerWorld.h"

#include <utility>

namespace {
PerWorldBase* latest = nullptr;
}

void PerWorldBase::Used() {
    if (std::exchange(_isUsed, true)) return;
    _next = std::exchange(latest, this);
}

void PerWorldBase::ResetAll() {
    while (PerWorldBase* value = latest) {
        // Unlinked before Reset, whose destructors may list further values.
        latest = std::exchange(value->_next, nullptr);
        value->_isUsed = false;
        value->Reset();
    }
}
