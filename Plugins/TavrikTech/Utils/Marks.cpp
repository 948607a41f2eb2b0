/*
 * Holds only the COMPONENT line of TimeScaler, which has no code.
 */
#include "Plugins/TavrikTech/Utils/Marks.h"

COMPONENT(TimeScaler)
