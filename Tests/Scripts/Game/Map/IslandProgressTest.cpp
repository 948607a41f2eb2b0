/*
 * Checks that the expeditions can be finished, by playing them in the running game. The fixture
 * opens one level for each parameter, and its tests ask for an order in which all can be built and
 * unlocked, for ways to every stop, for gates that hold until they are opened, and for space
 * between trigger zones. Further tests without the fixture look at the friends that gates set free
 * and at the lift of level 04. Walking goes through a Thumb, which pushes frame by frame, while
 * building and unlocking are done by direct calls.
 */
#include <set>

#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BirdNestInteractable.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Each expedition from the moment the crew arrives, without its scenes.
class IslandProgress : public testing::TestWithParam<const char*> {
protected:
    using Items = std::vector<DataCount<ItemData>>;
    static constexpr Vector3 Arrival{0, 0, 0};
    static constexpr float ArmLength = 1.5f;

    // The parameter has two digits: "03" unlocks 3 expeditions and opens "LEVEL.03". The run at
    // the end lets the level get going before a test asks for it.
    IslandProgress() {
        Game& game = Game::Instance();
        GameUI::Instance().Screen<UIAppRatingRequestPopup>().Enabled = false;
        game.SetUnlockedExpeditionLevelCount(GetParam()[1] - '0');
        game.SetCurrentLevel(GameResources::Instance().GetData<GameLevel>(std::string("LEVEL.") + GetParam()));
        player.Run(2);
    }

    static GameLevel& Island() { return *GameLevel::Current(); }

    // First finds walkable ground within reach of the place, then a path to it from the arrival.
    // Only a complete path counts, as one that ends early at an obstacle does not lead there. The
    // hit is read only if the first step succeeds.
    static bool HasWay(Vector3 place, float reach = 0.6f) {
        NavigationHit hit;
        NavigationPath path;
        const Navigation& ways = Navigation::Instance();
        return ways.SamplePosition(place, hit, NavigatorSize::Small, false, reach) &&
               ways.CalculatePath(Arrival, hit.position, path, NavigatorSize::Small, false) &&
               path.status == NavigationPathStatus::Complete;
    }
    // The middle of a closed tile cannot be walked to, so points 3.2 from it on the four sides are
    // tried. One that can be reached is enough.
    static bool HasWay(const UnlockableTileInteractable& tile) {
        const Vector3 middle = tile.sceneObject().Position(), side(3.2f, 0, 0), end(0, 0, 3.2f);
        return HasWay(middle - side) || HasWay(middle + side) || HasWay(middle - end) || HasWay(middle + end);
    }

    // A snapshot of what is active now. Building changes it, so the tests ask again after
    // BuildEverything.
    static std::vector<const Interactable*> PiecesInUse() {
        std::vector<const Interactable*> pieces;
        for (const Interactable* piece : Island().AllInChildren<Interactable>()) {
            if (piece->IsActive()) pieces.push_back(piece);
        }
        return pieces;
    }
    static void BuildEverything() {
        for (const auto& site : Island().Pieces<BuildingInteractable>()) site->InstantBuild();
    }

    // Members are made before the constructor's body runs, so the player is there when the body
    // first asks for the game.
    Thumb player;
};

/// All that there is to do, with what can be got until then.
TEST_P(IslandProgress, NeedsNothingThatIsStillClosed) {
    // What can be got so far, by name. Amounts do not matter: an item that can be had once counts
    // as had for good.
    std::set<std::string> items;
    const auto has = [&items](const Items& needed) {
        // An empty list is satisfied at once, so whatever needs nothing is never held up.
        return std::ranges::all_of(needed, [&](const auto& item) { return items.contains(item.Data()->Name()); });
    };
    std::string order;
    // Repeats until a pass finds nothing new. Supplies do not ask for another pass, because they
    // are collected first and the rest of the same pass already uses them.
    for (bool isNew = true; isNew;) {
        isNew = false;
        player.Run(1);
        for (const auto& supply : Island().Pieces<ItemDropOnHitInteractable>()) {
            if (supply->IsAccessible()) items.insert(supply->ItemData()->Name());
        }
        for (const auto& factory : Island().Pieces<Factory>()) {
            if (!factory->IsActive() || !factory->IsAccessible() || !has(factory->CraftIn())) continue;
            // Only the first product counts. second is true just for an item not known yet;
            // without that a working factory would keep the loop going for ever.
            isNew |= items.insert(factory->CraftOut()[0].Data()->Name()).second;
        }
        for (const auto& site : Island().Pieces<BuildingInteractable>()) {
            if (site->IsBuild() || !site->IsAccessible()) continue;
            // All steps must be affordable, not only the next one, because InstantBuild finishes
            // the site in one go.
            if (!std::ranges::all_of(site->BuildSteps(), [&](const auto& step) { return has(step.ItemsNeeded()); })) {
                continue;
            }
            site->InstantBuild();
            order += site->sceneObject().Name() + " ";
            isNew = true;
        }
        for (const auto& tile : Island().Tiles()) {
            if (tile->IsUnlocked() || !tile->IsUnlockable() || !items.contains("Tool") || !HasWay(*tile)) continue;
            tile->PlayUnlock(false);
            order += tile->sceneObject().Name() + " ";
            isNew = true;
            // One tile at a time: the run at the start of the next pass brings the ways and the
            // supplies up to date before another tile is judged.
            break;
        }
    }
    for (const auto& site : Island().Pieces<BuildingInteractable>()) {
        EXPECT_TRUE(site->IsBuild()) << site->sceneObject().Name() << " after " << order;
        for (const auto& place : site->NavPositionGroup()->Positions()) {
            Vector3 spot = place->Position();
            // The position may float above the ground or lie below it. With a reach of only 0.3
            // the height alone could make the search miss.
            spot.y = player.Ground().HeightAt(spot);
            EXPECT_TRUE(HasWay(spot, 0.3f))
                << "nobody could help with " << site->sceneObject().Name() << " at " << spot.x << ", " << spot.z;
        }
    }
    for (const auto& tile : Island().Tiles()) {
        EXPECT_TRUE(tile->IsUnlocked()) << tile->sceneObject().Name() << " after " << order;
    }
    // Friends who are still locked up are pieces of the island, so with all tiles open none may be
    // left.
    EXPECT_TRUE(Island().Pieces<CrewmateCharacter>().empty()) << "somebody waits for ever after " << order;
    EXPECT_TRUE(has(Island().ShipInteractable()->ItemsNeeded())) << "the ship never leaves";
}

/// By thumb, once before anything is built and once after.
TEST_P(IslandProgress, LetsThePlayerWalkUpToEverything) {
    // Opens all tiles first, so that only what is not built yet can be in the way.
    for (const auto& tile : Island().Tiles()) tile->PlayUnlock(false);
    for (const auto& chest : Island().Pieces<ChestInteractable>()) chest->sceneObject().SetActive(false);    // not now
    for (const bool isBuilt : {false, true}) {
        if (isBuilt) BuildEverything();
        player.Run(1);
        std::vector<Vector3> stops;
        for (const Interactable* piece : PiecesInUse()) {
            if (dynamic_cast<const ShipInteractable*>(piece)) continue;    // from where it is built
            const Vector3 stop = piece->TriggerPosition();
            // Before building, stops without a way are passed over. Afterwards each one is taken,
            // so a stop that cannot be reached makes the test fail.
            if (isBuilt || HasWay(stop, ArmLength)) stops.push_back(stop);    // a bridge may be missing
        }
        while (!stops.empty()) {
            // Goes to the nearest stop, measured anew from where the last walk ended.
            const auto next = std::ranges::min_element(
                stops, {}, [this](Vector3 stop) { return glm::distance(stop, player.Place()); });
            // Copied, because erase makes the iterator invalid.
            const Vector3 stop = *next;
            stops.erase(next);
            ASSERT_TRUE(player.WalkTo({stop.x, stop.z}))
                << "to " << stop.x << ", " << stop.z << ", stuck at " << player.Place().x << ", " << player.Place().z;
            player.Lift();
        }
    }
}

/// From all sides, with all that one can learn.
TEST_P(IslandProgress, ClosesEachThicketUntilItIsPaid) {
    // With these cards water and heights are no barrier, so only the closed tile itself can keep
    // the player out.
    for (const char* card : {"CARD.Swimming", "CARD.Gliding"}) {
        Belongings().AddCards(GameResources::Instance().GetData<CardData>(card), 1);
    }
    BuildEverything();
    for (const auto& tile : Island().Tiles()) {
        const Vector3 middle = tile->sceneObject().Position();
        // Counts the sides from which the player gets in. From each he is set down 3.2 before the
        // middle and pushed towards it for 90 frames.
        const auto waysIn = [&] {
            int count = 0;
            for (const Vector2 way : {Vector2(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
                const Vector3 start = middle - 3.2f * Vector3(way.x, 0, way.y);
                if (std::abs(player.Ground().HeightAt(start)) > 0.5f) continue;    // a cliff, or the sea
                Game::Instance().Player()->Character()->Navigator()->WarpTo(start, Math::Unturned, false);
                player.Run(0.2);
                for (int frame = 0; frame < 90; ++frame) player.Push(way);
                player.Lift();
                const Vector3 left = middle - player.Place();
                // The dot product is the distance still left to the middle along the way. It
                // starts at 3.2, so less than 2.4 means that he came more than 0.8 forward: stuck
                // at 2.9 does not count, and past the middle it is negative and does.
                count += glm::dot(Vector2(left.x, left.z), way) < 2.4f;
            }
            return count;
        };
        EXPECT_EQ(waysIn(), 0) << tile->sceneObject().Name();
        tile->PlayUnlock(false);
        player.Run(1);
        // Two open sides at least, one to come in by and one to go on; a single one would be a
        // dead end.
        EXPECT_GE(waysIn(), 2) << tile->sceneObject().Name();
    }
}

/// Whoever stands in two zones at once can use only the first. Corners may touch.
TEST_P(IslandProgress, LeavesRoomBetweenThingsToUse) {
    constexpr float Corner = 0.65f;
    for (const bool isBuilt : {false, true}) {
        if (isBuilt) BuildEverything();
        player.Run(0.5);
        const auto pieces = PiecesInUse();
        for (const Interactable* piece : pieces) {
            const Bounds zone = piece->Trigger().WorldBounds();
            for (const Interactable* other : pieces) {
                const Bounds near = other->Trigger().WorldBounds();
                // What lies in a closed tile waits for it.
                if (other == piece || zone.Contains(near.Center()) || near.Contains(zone.Center())) continue;
                // How deep the zones overlap on each axis, negative when they are apart. With x
                // from 0 to 4 and from 3.5 to 6 it is the smaller of 0.5 and 6. The smaller of x
                // and z decides, so 0.5 is allowed even along a whole side. Height is ignored.
                const Vector3 overlap = glm::min(zone.max - near.min, near.max - zone.min);
                EXPECT_LT(std::min(overlap.x, overlap.z), Corner)
                    << piece->sceneObject().Path() << " and " << other->sceneObject().Path();
            }
        }
    }
}

// Each value becomes part of a level's id and its second character the number of unlocked
// expeditions, so a new one needs the same two digits.
INSTANTIATE_TEST_SUITE_P(Islands, IslandProgress, testing::Values("01", "02", "03", "04"));

TEST(LaterIslands, GiveAFriendBackForEachGate) {
    Thumb player;
    // The names follow the order of Tiles(), so reordering the tiles of a level means reordering
    // them here. An empty name stands for a tile that frees nobody.
    const struct {
        const char *island, *friends[3];    // whom each tile frees
    } Gates[] = {{"02", {"Troy", "Nate"}}, {"03", {"Andy", "", "John"}}};
    for (const auto& [name, friends] : Gates) {
        Game::Instance().SetUnlockedExpeditionLevelCount(name[1] - '0');
        Game::Instance().SetCurrentLevel(GameResources::Instance().GetData<GameLevel>(std::string("LEVEL.") + name));
        player.Run(1);
        for (std::size_t i = 0; i < GameLevel::Current()->Tiles().size(); ++i) {
            const std::size_t before = TheCrew().Crewmates().size();
            GameLevel::Current()->Tiles()[i]->PlayUnlock(false);
            player.Run(0.2);
            const auto& crew = TheCrew().Crewmates();
            // Someone set free is expected at the end of the crew. If the crew did not grow, the
            // name is empty, which is right only for a tile without a friend.
            EXPECT_EQ(crew.size() > before ? crew.back()->DisplayName() : "", friends[i]) << name << ", tile " << i;
        }
    }
}

}    // namespace

// Walks north from x -5, z 26 until z 36, where the height must be about 10, and then back to z
// 26, where it must be about 0 again. The player only ever pushes straight on, so the lift has to
// do the rest.
TEST(LaterIslands, CarryWhoeverWalksOnUpToMarvinAndDownAgain) {
    Thumb player;
    Game& game = Game::Instance();
    // Marks the scene with Marvin as seen beforehand, so that it does not interrupt the walk.
    game.CutsceneProgression().Cutscene04UnlockMarvin = true;
    Belongings().AddCards(GameResources::Instance().GetData<CardData>("CARD.Swimming"), 1);    // no wall to them
    game.SetUnlockedExpeditionLevelCount(4);
    game.SetCurrentLevel(GameResources::Instance().GetData<GameLevel>("LEVEL.04"));
    player.Run(1);
    GameUI::Instance().Screen<UIAppRatingRequestPopup>().Enabled = false;
    for (const auto& tile : GameLevel::Current()->Tiles()) tile->PlayUnlock(false);
    player.Run(1);
    ASSERT_TRUE(player.WalkTo({-5, 26}));
    // The limit of 600 frames ends the loop if the way is blocked; the height checked afterwards
    // then shows it.
    for (int frame = 0; frame < 600 && player.Place().z < 36; ++frame) player.Push({0, 1});
    EXPECT_NEAR(player.Place().y, 10, 0.2f) << "at " << player.Place().z;
    for (int frame = 0; frame < 600 && player.Place().z > 26; ++frame) player.Push({0, -1});
    EXPECT_NEAR(player.Place().y, 0, 0.2f) << "at " << player.Place().z;
}

// Changes the controlled character while the lift is on its way, at a height of 3 or more. Lily
// must then be able to walk back south to z 24, which fails if she is stuck at the lift.
TEST(LaterIslands, LeaveNobodyBehindTheLiftWhoTakesOverOnIt) {
    Thumb player;
    GameUI::Instance().Screen<UIAppRatingRequestPopup>().Enabled = false;
    for (const char* card : {"CARD.Swimming", "CARD.Lily"}) {
        Belongings().AddCards(GameResources::Instance().GetData<CardData>(card), 1);
    }
    Game::Instance().SetUnlockedExpeditionLevelCount(4);
    Game::Instance().SetCurrentLevel(GameResources::Instance().GetData<GameLevel>("LEVEL.04"));
    player.Run(1);
    for (const auto& tile : GameLevel::Current()->Tiles()) tile->PlayUnlock(false);
    const auto lily = GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
    // Lily has to be in the party, and the party applied, before control can pass to her further
    // down.
    lily->SetInParty(true);
    TheCrew().ApplyParty();
    player.Run(1);
    ASSERT_TRUE(player.WalkTo({-5, 26}));
    while (player.Place().y < 3) player.Push({0, 1});
    player.Lift();
    // The thumb was lifted just before, so the push meant for the first character does not carry
    // over to her.
    TheCrew().SetControlledCrewmate(lily);
    TheCrew().ApplyParty();
    player.Run(3);
    for (int frame = 0; frame < 600 && player.Place().z > 24; ++frame) player.Push({0, -1});
    // The loop stops at z 24 or after 600 frames. The small margin accepts the first case and
    // catches the second.
    EXPECT_LT(player.Place().z, 24.1f) << "at " << player.Place().x << ", " << player.Place().y;
}
