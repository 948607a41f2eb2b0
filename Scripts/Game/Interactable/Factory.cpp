#include "Scripts/Game/Interactable/Factory.h"

COMPONENT(Factory)
