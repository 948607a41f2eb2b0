#include "Scripts/Game/Items/ItemFlight.h"

#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/ItemObject.h"

namespace {

Sequence FlySequence(Ref<ItemObject> item, Ref<SceneObject> to, ItemFlight flight) {
    co_await AnimationUtils::JumpTo(item->sceneObject(), *to, flight.end, flight.endRotation, {}, flight.height,
                                    flight.duration);
    if (item) item->Land();
}

}    // namespace

SequenceHandle ItemFlight::Start(const Ref<ItemData>& item, SceneObject& to) const {
    ItemObject& object =
        GameResources::Instance().ItemObject()->Spawn(item, from, rotation, &Game::Instance().sceneObject());
    object.SetIsPickable(false);
    return Run(FlySequence(object, to, *this), nullptr);
}
