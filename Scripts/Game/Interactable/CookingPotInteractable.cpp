#include "Scripts/Game/Interactable/CookingPotInteractable.h"

COMPONENT(CookingPotInteractable)
