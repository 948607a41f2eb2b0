#pragma once
#include "Engine/Core/Fields.h"

/// How much room a body needs: its place among the agents of Content/Navigation.
enum class NavigatorSize { Small, Medium, Large };
ENUM(NavigatorSize, Small, Medium, Large)
