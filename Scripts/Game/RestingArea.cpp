/*
 * Only registers the component; its flag and accessors are inline in the header.
 */
#include "Scripts/Game/RestingArea.h"

COMPONENT(RestingArea)
