#pragma once
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Plugins/TavrikTech/Utils/TGuid.h"

/// The base of interactables that have a saved record.
class TGuidInteractable : public Interactable, public ITGuidProvider {
public:
    const ::TGuid& TGuid() const final { return _tGuid; }

    FIELDS(Interactable, _tGuid)

private:
    ::TGuid _tGuid;
};
