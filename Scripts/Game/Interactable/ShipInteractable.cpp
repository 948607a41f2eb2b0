#include "Scripts/Game/Interactable/ShipInteractable.h"

COMPONENT(ShipInteractable)
