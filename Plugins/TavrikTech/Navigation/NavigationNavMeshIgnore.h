#pragma once
#include "Engine/Scene/Component.h"

/// Nobody walks on this object, nor on anything below it.
class NavigationNavMeshIgnore : public Component {
    FIELDS(Component)
};
