/*
 * Decides what the simulated player does next and turns an aim into one errand at a time. Choose
 * goes through the aims in order, and the helpers at the end work backward from an aim to a step
 * that can be taken at once: withdraw, work at a station or gather. The chain behind an errand is
 * not kept; it is worked out anew from what is carried and shown, so a long recipe gets done over
 * many calls. An empty plan tells the caller to try the next thing.
 */
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/PanelInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Tests/Scripts/Game/Player/Outings.h"
#include "Tests/Scripts/Game/Player/Player.h"

namespace {

constexpr int WorthTheWay = 8;    // items in a storage
constexpr int GoodHelping = 9;    // of one kind of food, to cook several meals at once
// Doubles as a mark: Craft does not fetch ingredients first when it is given this count.
constexpr int AsManyAsPossible = 999;

int Carried(const Ref<ItemData>& item) { return Belongings().Items().GetDataCount(item); }
const GameLevel& Island() { return *GameLevel::Current(); }

/// "Raft", say.
std::string NameOf(const Component& piece) { return piece.sceneObject().Name(); }

template <class T>
std::vector<Ref<T>> NearestFirst(std::vector<Ref<T>> pieces, Vector3 place) {
    // The list was passed by value, so the caller's own order stays. Pieces equally far away keep
    // the order they came in.
    std::ranges::stable_sort(
        pieces, {}, [&](const Ref<T>& piece) { return glm::distance(piece->sceneObject().Position(), place); });
    return pieces;
}

}    // namespace

Player::Plan Player::Choose() {
    // Cleared at every choice. Sail sets it again, but is reached only when the five before it
    // came up empty.
    _wantsToSail = false;
    for (const auto choose : {&Player::FollowHint, &Player::OpenChest, &Player::OpenChestBeyond, &Player::FeedCrew,
                              &Player::Build, &Player::Sail}) {
        if (Plan plan = (this->*choose)()) {
            // The dice are thrown only once there is a real plan. With whims at 0 the comparison
            // never holds, as no number drawn is below 0; at 0.1 about one plan in ten is up for a
            // change. A whim that comes to nothing leaves the plan as it was.
            const Plan whim = std::uniform_real_distribution<>(0, 1)(_mood) < _person.whims ? Whim() : Plan();
            return whim ? whim : plan;
        }
    }
    return {};
}

/// Whatever stands there: to bring what it wants, or just to see it. Empty if nobody gets there.
Player::Plan Player::Whim() {
    const std::vector<Interactable*> pieces = Island().AllInChildren<Interactable>();
    // Needs at least one interactable on the island, because of the modulo.
    Interactable& piece = *pieces[_mood() % pieces.size()];
    if (!piece.IsActive() || !CanReach(piece)) return {};
    if (!Sight::WishesOf(piece).empty()) return Serve(piece);
    // From 0 to 19 whole seconds from now. The errand outlives this call, so its lambda holds the
    // end by value.
    const double end = Now() + double(_mood() % 20);
    return Errand{"have a look at " + NameOf(piece), piece, [=] { return Now() > end; }};
}

// What to do.

Player::Plan Player::FollowHint() {
    const Ref<SceneObject> hint = Sight::Hint();
    if (!hint) return {};
    if (const auto station = hint->Get<Factory>()) return Craft(*station, AsManyAsPossible);
    if (hint->GetInParents<CookingPotInteractable>()) return FeedCrew();

    const auto site = hint->GetInParents<BuildingInteractable>(true);
    // A building that is not built yet goes before any nearer interactable above the arrow's
    // target.
    const Ref<Interactable> piece = site && !site->IsBuild() ? site : hint->GetInParents<Interactable>(true);
    if (!piece || !CanReach(*piece)) {
        Complain("The arrow points where nobody gets: " + hint->Path());
        return {};
    }
    if (const auto node = piece->Get<ItemDropOnHitInteractable>()) {
        // Also over when the arrow moves on, even if there is more to gather here.
        return Errand{"gather what the arrow shows", node, [=] { return node->IsEmpty() || Sight::Hint() != hint; }};
    }
    return Serve(*piece);
}

Player::Plan Player::OpenChest() {
    for (const auto& chest : NearestFirst(Island().Pieces<ChestInteractable>(), Place())) {
        if (!chest->AlreadyOpen() && CanReach(*chest)) return Errand{"open a chest", chest};
    }
    return {};
}

/// Later, when it comes back to the island and has learned how to get there.
Player::Plan Player::OpenChestBeyond() {
    const auto outing = std::ranges::find(Outings, Island().Id(), &Outing::level);
    if (outing == Outings.end() || !Island().IsCompleted()) return {};
    const auto card = GameResources::Instance().GetData<CardData>(outing->card);
    if (Belongings().GetCardRank(card) == 0) return {};
    // The outing gives a place on the ground, its y being the world's z. The chest nearest to it
    // is meant, so the island must have one.
    const auto chest =
        NearestFirst(Island().Pieces<ChestInteractable>(), {outing->chest.x, 0, outing->chest.y}).front();
    if (chest->AlreadyOpen()) return {};
    // CanReach is not asked, unlike for other chests: the way on foot ends at the edge.
    return Errand{"cross over to a chest", chest, [=] { return chest->AlreadyOpen(); }, outing->edge};
}

Player::Plan Player::FeedCrew() {
    const Ref<CookingPotInteractable>& pot = Island().CookingPotInteractable();
    if (!pot || !pot->IsActive() || pot->MealsCount() > 0 || TheCrew().CrewmateAIs().empty()) return {};
    int food = 0;
    for (const auto& item : Island().AvailablesSupplyItemTypes()) {
        if (item->Type() != ItemType::RawFood) continue;
        // One kind of food after the other: as long as fewer than nine of this kind are carried
        // and more can be had, getting them comes before cooking.
        if (Plan plan = Obtain(item, GoodHelping)) return plan;
        food += Carried(item);
    }
    // Reached when no kind can be added to. The kinds count together: 5 of one and 4 of another
    // make 9 and are cooked, while 8 in all give no plan.
    return food < GoodHelping ? Plan() : Errand{"cook", pot};
}

/// What has been begun, or whatever wants the least of all that can be had.
Player::Plan Player::Build() {
    for (const auto& site : Island().Pieces<BuildingInteractable>()) {
        if (Sight::ShowsProgress(*site) && CanReach(*site)) return Errand{"build " + NameOf(*site), site};
    }
    std::vector<std::pair<int, Ref<Interactable>>> projects;
    const auto add = [&](const auto& pieces) {
        for (const auto& piece : pieces) {
            int missing = 0;
            // Items of different kinds are simply added up: a board that wants 5 of one and 3 of
            // another weighs 8. Pieces that want nothing are left out.
            for (const auto& wish : Sight::WishesOf(*piece)) missing += wish.count;
            if (missing > 0) projects.emplace_back(missing, piece);
        }
    };
    add(Island().Tiles());
    add(Island().Pieces<BuildingInteractable>());
    if (const auto& ship = Island().ShipInteractable()) add(std::vector{ship});
    // Among equals the order of adding decides: tiles, then buildings, then the ship.
    std::ranges::stable_sort(projects, {}, [](const auto& project) { return project.first; });
    for (const auto& [missing, piece] : projects) {
        if (!CanReach(*piece)) continue;
        // Empty if something it wants cannot be had now; then the next cheapest gets its turn.
        if (Plan plan = Serve(*piece)) return plan;
    }
    return {};
}

/// From home, once there is nothing left to do.
Player::Plan Player::Sail() {
    const Ref<DockInteractable> pier = Island().GetInChildren<DockInteractable>();
    _wantsToSail = bool(pier);
    return pier ? Plan(Errand{"sail away", pier}) : Plan();
}

// How to do it.

Player::Plan Player::Serve(Interactable& piece) {
    // Goes after the first wish that is still short and leaves the others for later calls. With 5
    // and 3 wanted and 5 and 1 carried, the first is passed over and the second obtained up to 3.
    // If that cannot be had, the whole plan is empty.
    for (const auto& wish : Sight::WishesOf(piece)) {
        if (Carried(wish.item) < wish.count) return Obtain(wish.item, wish.count);
    }
    return Errand{"bring it to " + NameOf(piece), piece};
}

// The count is how many to carry in the end, not how many more. Carrying 3 of 10, Withdraw and
// Craft are asked for the missing 7, but Gather for 10, because it compares with all that is
// carried.
Player::Plan Player::Obtain(const Ref<ItemData>& item, int count) {
    if (Carried(item) >= count) return {};
    if (Plan plan = Withdraw(item, count - Carried(item))) return plan;
    for (const auto& station : Island().Pieces<Factory>()) {
        // The first active station that makes the item settles it: an empty plan from there is
        // returned too, and nothing is gathered instead.
        if (station->CraftOut()[0].Data() == item && station->IsActive()) return Craft(*station, count - Carried(item));
    }
    return Gather(item, count);
}

Player::Plan Player::Withdraw(const Ref<ItemData>& item, int count) {
    for (const auto& storage : NearestFirst(Island().Pieces<Storage>(), Place())) {
        // A storage need not hold everything: for 3 wanted it must have 3, for 20 wanted 8 will
        // do.
        if (!storage->IsActive() || storage->Items().GetDataCount(item) < std::min(count, WorthTheWay)) continue;
        if (CanReach(*storage->Interactable())) return Errand{"empty " + NameOf(*storage), storage->Interactable()};
    }
    return {};
}

Player::Plan Player::Craft(const Factory& station, int count) {
    for (const auto& line : station.CraftIn()) {
        const int needed = count * line.Count();
        // For 4 products at 2 apiece, 8 must be carried before work begins. Obtain may come back
        // here for an ingredient that is itself crafted, so recipes must not run in a circle.
        if (count < AsManyAsPossible && Carried(line.Data()) < needed) return Obtain(line.Data(), needed);
    }
    const Ref<Interactable> bench = station.sceneObject().Find("Craft")->Get<Interactable>();
    if (!CanReach(*bench)) return {};
    const Ref<ItemData>& product = station.CraftOut()[0].Data();
    // The target is fixed when the errand is made: with 2 carried and 4 more wanted it ends at 6.
    // Although product is a reference, the capture copies the Ref it stands for, so the errand
    // does not depend on the station's list.
    return Errand{"work at " + NameOf(station), bench,
                  [=, enough = Carried(product) + count] { return Carried(product) >= enough; }};
}

Player::Plan Player::Gather(const Ref<ItemData>& item, int count) {
    for (const auto& node : NearestFirst(Island().Pieces<ItemDropOnHitInteractable>(), Place())) {
        if (node->ItemData() != item || node->IsEmpty() || !CanReach(*node)) continue;
        // A node that runs empty ends the errand before the count is reached; the next choice then
        // finds another node for the rest.
        return Errand{"gather " + item->DisplayedName(), node,
                      [=] { return node->IsEmpty() || Carried(item) >= count; }};
    }
    return {};
}
