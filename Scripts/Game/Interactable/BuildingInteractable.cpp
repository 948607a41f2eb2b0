#include "Scripts/Game/Interactable/BuildingInteractable.h"

COMPONENT(BuildingInteractable)
