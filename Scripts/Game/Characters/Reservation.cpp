/*
 * Books a factory or a place in a group for one crewmate and gives it back. Either Take first lets
 * go of what was held before, unless it is the same group again.
 */
#include "Scripts/Game/Characters/Reservation.h"

#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Interactable/Factory.h"

void Reservation::Take(::Factory& factory) {
    Release();
    _factory = factory;
    factory.SetWorkingCrewmateAI(_owner);
}

bool Reservation::Take(NavigationPositionGroup& group) {
    if (_group != Ref(group)) Release();
    NavigationPositionGroup::INavigatorInfo place;
    // With no place left it ends up holding nothing, for a former booking is not brought back.
    _group = group.Add(*_owner.Character()->Navigator(), place) ? &group : nullptr;
    return bool(_group);
}

void Reservation::Release() {
    const Ref<::Factory> factory = std::exchange(_factory, {});
    // Another crewmate may have been set there since, and must then stay.
    if (factory && factory->WorkingCrewmateAI().Get() == &_owner) factory->SetWorkingCrewmateAI({});
    if (const Ref<NavigationPositionGroup> group = std::exchange(_group, {})) {
        group->Remove(*_owner.Character()->Navigator());
    }
}
