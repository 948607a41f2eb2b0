/*
 * Registers the dock component, whose few methods stand in its class.
 */
#include "Scripts/Game/Map/Dock.h"

COMPONENT(Dock)
