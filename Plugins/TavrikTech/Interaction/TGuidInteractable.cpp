/*
 * Makes TGuidInteractable a component; its members are inline in the header.
 */
#include "Plugins/TavrikTech/Interaction/TGuidInteractable.h"

COMPONENT(TGuidInteractable)
