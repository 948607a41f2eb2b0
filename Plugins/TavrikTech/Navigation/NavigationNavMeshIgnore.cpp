/*
 * Hands the marker to COMPONENT; Navigation::Build looks for it and leaves its object out.
 */
#include "Plugins/TavrikTech/Navigation/NavigationNavMeshIgnore.h"

COMPONENT(NavigationNavMeshIgnore)
