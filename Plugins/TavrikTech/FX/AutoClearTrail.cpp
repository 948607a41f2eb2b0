/*
 * Registers the component with a trail renderer as its need, which OnDeactivated counts on.
 */
#include "Plugins/TavrikTech/FX/AutoClearTrail.h"

COMPONENT(AutoClearTrail, {.needs = {&TrailRenderer::Class()}})
