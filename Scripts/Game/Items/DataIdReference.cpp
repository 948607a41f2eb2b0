/*
 * Looks ids up among the game's resources, whatever their kind.
 */
#include "Scripts/Game/Items/DataIdReference.h"

#include "Scripts/Game/GameResources.h"

Ref<IData> DataIds::Find(const std::string& id) { return GameResources::Instance().GetData<IData>(id); }
