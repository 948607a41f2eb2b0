#pragma once
#include "Engine/Graphics/Lines.h"

/// Forgets the trail beside it when switched off: it would lead from the old place to the next.
class AutoClearTrail : public Component {
    FIELDS(Component)

protected:
    void OnDeactivated() override { Get<TrailRenderer>()->Clear(); }
};
