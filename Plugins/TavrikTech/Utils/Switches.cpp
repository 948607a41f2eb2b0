/*
 * Holds the COMPONENT lines of three switches and the body of DeactivateObject::Execute.
 */
#include "Plugins/TavrikTech/Utils/Switches.h"

COMPONENT(EnableListener)
COMPONENT(EnableWhenVisible)
COMPONENT(DeactivateObject)

void DeactivateObject::Execute() {
    if (ObjectToDeactivate.IsSet()) {
        ObjectToDeactivate->SetActive(false);
    } else {
        sceneObject().SetActive(false);
    }
}
