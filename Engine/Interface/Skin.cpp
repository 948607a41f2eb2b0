/*
 * Holds the ASSET line of Skin, whose fields are declared in its header.
 */
#include "Engine/Interface/Skin.h"

ASSET(Skin)
