/*
 * Hands DummyNavigator to the COMPONENT macro; its methods all stand in the header.
 */
#include "Plugins/TavrikTech/Navigation/DummyNavigator.h"

COMPONENT(DummyNavigator)
