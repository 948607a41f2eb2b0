/*
 * Registers ScreenEffect as a component; derived classes supply the material through Prepare().
 */
#include "Engine/Graphics/ScreenEffect.h"

COMPONENT(ScreenEffect)
