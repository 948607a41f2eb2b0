#pragma once
#include "Plugins/TavrikTech/Utils/Switches.h"

/// What screens call an EnableListener.
class UIEventTrigger : public EnableListener {
    FIELDS(EnableListener)
};
