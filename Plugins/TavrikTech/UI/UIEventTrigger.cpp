/*
 * Registers UIEventTrigger as a component; its behaviour comes from EnableListener.
 */
#include "Plugins/TavrikTech/UI/UIEventTrigger.h"

COMPONENT(UIEventTrigger)
