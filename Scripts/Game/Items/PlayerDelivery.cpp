/*
 * Hands missing items from the rucksack to a target while the player stands still. Update starts
 * or stops one sequence, which works through the target's list in steps. Each step moves the count
 * from one side to the other at once and starts a separate flight, which later reports the
 * landing.
 */
#include "Scripts/Game/Items/PlayerDelivery.h"

#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/DeliveryRhythm.h"
#include "Scripts/Game/Items/ItemFlight.h"

namespace {

constexpr float StandingSpeed = 0.01f;

Sequence FlySequence(Ref<IDeliveryTarget> target, Ref<SceneObject> place, std::size_t index, int count) {
    co_await ItemFlight::FromPlayer(target->LandingPlace()).Start(target->ItemsNeeded()[index].Data(), *place);
    target->OnItemsLanded(index, count);
}

/// What has gone from the rucksack has been delivered, in the same moment: the game may end between any two steps.
Sequence DeliverSequence(Ref<IDeliveryTarget> target, Ref<SceneObject> place) {
    PlayerInventory& rucksack = Belongings();
    DeliveryRhythm rhythm;
    for (std::size_t i = 0; i < target->ItemsNeeded().size(); ++i) {
        const Ref<ItemData> item = target->ItemsNeeded()[i].Data();
        // Both amounts are read again after each wait, as either may have changed. The next item
        // has its turn once one of them is 0.
        while (const int most = std::min(target->MissingCount(i), rucksack.Items().GetDataCount(item))) {
            const int count = std::min(rhythm.Amount(), most);
            // With an amount of 5 and 3 to give, 3 go and the rhythm slows down.
            if (count < rhythm.Amount()) rhythm.SlowDown();
            rhythm.Next();
            Game::Instance().Player()->Character()->Navigator()->LookAt(place, true);
            rucksack.RemoveItems(item, count);
            // Runs on the place and not on this sequence, so stopping the delivery leaves the
            // flight alone.
            Run(FlySequence(target, place, i, count), place.Get());
            target->AddItems(i, count);
            co_await Seconds(DeliveryRhythm::StepTime);
        }
    }
}

}    // namespace

void PlayerDelivery::Update(IDeliveryTarget& target, SceneObject& place) {
    const bool isStanding = Game::Instance().Player()->Character()->Navigator()->ActualSpeed() < StandingSpeed;
    if (!isStanding) {
        // The sequence pauses only in its wait, when rucksack and target agree, so it can be
        // stopped at any time. Starting again makes a new rhythm, and the pace begins afresh.
        Stop();
    } else if (!_delivering.IsRunning()) {
        _delivering.Start(DeliverSequence(target, place), &place);
    }
}
