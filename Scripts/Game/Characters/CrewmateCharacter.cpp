#include "Scripts/Game/Characters/CrewmateCharacter.h"

#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Items/CrewmateData.h"

COMPONENT(CrewmateCharacter)

void CrewmateCharacter::OnCreated() {
    _navigator = Get<CharacterControllerNavigator>();
    std::string name = sceneObject().Name();
    name = name.substr(0, name.find("(Clone)"));
    sceneObject().SetName(name);
    _data = GameResources::Instance().GetData<CrewmateData>(CrewmateData::GetIdFromName(name));
}

void CrewmateCharacter::OnDestroyed() {
    if (_data) _data->OnCharacterDestroy(*this);
}
