/*
 * Registers the relay as a component; its methods are all inline.
 */
#include "Engine/Interface/PointerRelay.h"

COMPONENT(PointerRelay)
