#include "Scripts/Game/Interactable/ChestInteractable.h"

COMPONENT(ChestInteractable)
