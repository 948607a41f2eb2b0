/*
 * Plays the first island with a thumb on the screen and checks its ground, its ways and what it
 * remembers. A test starts a game of its own and changes the island through tiles and building
 * sites. After such a change the game runs for a moment before ways are asked for, so that
 * navigation can take it in. Some tests restart the game halfway to see what was saved, and look
 * things up again afterwards.
 */
#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Map/Dock.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

TEST(Fernshore, CanBeWalkedAllAround) {
    Thumb player;
    EXPECT_NEAR(glm::length(player.Place()), 0, 0.3f);
    for (const Vector2 stop : {Vector2(-5, 1.5f), {-8, 3.5f}, {-13, 2.5f}, {-17, 2.5f}, {-19.5f, -2.5f}, {-18.5f, -8},
                               {-13, -9}, {-7, -7}, {-4, -6}, {3.2f, -6.8f}, {6, -9}, {12, -10}, {17, -10}, {19, -6},
                               {17.5f, -2.5f}, {14, 2}, {12.5f, 7}, {8.5f, 7}, {5, 2}, {0, 0}}) {
        ASSERT_TRUE(player.WalkTo(stop)) << "to " << stop.x << ", " << stop.y << ", stuck at " << player.Place().x
                                         << ", " << player.Place().z;
    }
    player.Lift();
    player.Run(0.5);
    const Vector3 rest = player.Place();
    player.Run(1);
    // Compared exactly: once the thumb is up and the body has come to rest, it must not creep at
    // all.
    EXPECT_EQ(player.Place(), rest);

    player.Restart();
    EXPECT_TRUE(player.WalkTo({-5, 1.5f}));
}

TEST(Fernshore, KeepsThoseWhoPushOnLand) {
    Thumb player;
    for (int i = 0; i < 16; ++i) {
        // Steps of 22.5 degrees. The player isn't brought back in between, so a push starts
        // wherever the last one ended and also runs along the shore.
        const float angle = 2 * Math::Pi * float(i) / 16;
        const Vector2 way(std::cos(angle), std::sin(angle));
        for (int frame = 0; frame < 420; ++frame) player.Push(way);
        EXPECT_GT(player.Ground().HeightAt(player.Place()), -0.8f) << player.Place().x << ", " << player.Place().z;
        EXPECT_GT(player.Place().y, -0.9f) << player.Place().x << ", " << player.Place().z;
        EXPECT_LT(player.Place().z, 8.5f) << "over the closed bridge";
        // The closed tile covers the strip up to 2.5 on both sides of the middle, from -8 on;
        // standing beside it is allowed.
        EXPECT_TRUE(player.Place().z > -8 || std::abs(player.Place().x) > 2.5f) << "in the closed tile";
    }
}

TEST(Fernshore, LetsTheCrewWalkToItsShore) {
    Thumb player;
    const Navigation& ways = Navigation::Instance();
    CrewmateData& andy = *GameResources::Instance().GetData<CrewmateData>("CREW.Andy");
    SceneObject& game = Game::Instance().sceneObject();
    Navigator& walker = *andy.InstantSpawnCharacter({1, 0, -1}, Math::Unturned, &game)->Navigator();
    for (int i = 0; i < 24; ++i) {
        // A point 30 units out at sea, turned by 15 degrees each time. The nearest place to walk
        // on is then taken as the shore.
        const Vector3 sea = Math::FromEuler({0, 15.0f * float(i), 0}) * Vector3(0, 0, 30);
        const Vector3 shore = ways.SamplePosition(sea, NavigatorSize::Small, false, 30);
        // Starts a tenth of the way to the sea point further inland, which is 3 units, and again
        // on a place this walker can stand on.
        walker.WarpTo(ways.SamplePosition(shore - 0.1f * sea, walker), walker.Rotation(), false);
        player.Run(0.1);
        walker.MoveTo(shore, true);
        player.Run(6);
        // Whoever is still on the move after six seconds for about three units is stuck against
        // something.
        EXPECT_FALSE(walker.IsMoving()) << "to " << shore.x << ", " << shore.z;
    }
}

TEST(Fernshore, HasItsPiecesAndWaysAmongThem) {
    Thumb player;
    const GameLevel& island = *GameLevel::Current();
    EXPECT_EQ(island.Id(), "LEVEL.01");
    EXPECT_EQ(island.Pieces<ItemDropOnHitInteractable>().size(), 14u);
    EXPECT_EQ(island.AvailablesSupplyItemTypes().size(), 3u);
    EXPECT_EQ(island.Pieces<Storage>().size(), 2u);
    EXPECT_EQ(island.Pieces<ChestInteractable>().size(), 2u);
    EXPECT_TRUE(island.CookingPotInteractable());
    EXPECT_TRUE(island.ShipInteractable());
    // The tile is found by any point on it, not just its middle, and a point off all tiles gives
    // nothing.
    EXPECT_EQ(island.GetTile(Vector3(1, 0, 6)), island.Tiles()[0]);
    EXPECT_FALSE(island.GetTile(Vector3(20, 0, 0)));

    // The status is asked for as well, because a path may be found that ends short of its goal.
    const auto hasWay = [](Vector3 to) {
        NavigationPath path;
        return Navigation::Instance().CalculatePath(Vector3(0), to, path, NavigatorSize::Small, false) &&
               path.status == NavigationPathStatus::Complete;
    };
    EXPECT_TRUE(hasWay({17.5f, 0, -2.5f})) << "to the workshop";
    EXPECT_FALSE(hasWay({0, 0, -13.5f})) << "through brambles";
    // Opens all tiles without the show, so that the ways can be asked for a moment later.
    for (const auto& tile : island.Tiles()) tile->PlayUnlock(false);
    player.Run(0.1);
    EXPECT_TRUE(hasWay({0, 0, -13.5f}));
    NavigationHit hit;
    // Searches no further than 1 unit around, so a place to stand on elsewhere doesn't count.
    EXPECT_FALSE(Navigation::Instance().SamplePosition({4.5f, 0, 7}, hit, NavigatorSize::Small, false, 1))
        << "behind the old tree, where nobody would be seen";
}

TEST(Fernshore, ShowsTheCrewOnlyWorkThatItCanReach) {
    Thumb player;
    const GameLevel& island = *GameLevel::Current();
    const auto item = [](const char* id) { return GameResources::Instance().GetData<ItemData>(id); };
    // Asked from beyond the bridge, where a nearer tree stands. As nobody can get there yet, the
    // answer has to be one on this side.
    const auto tree = island.GetClosestSupplyInteractable(item("ITEM.Wood"), {8, 0, 12});
    ASSERT_TRUE(tree);
    EXPECT_LT(tree->sceneObject().Position().z, 6) << "the nearest stands beyond the bridge";
    EXPECT_FALSE(island.GetClosestSupplyInteractable(item("ITEM.Berry"), Vector3(0))) << "there is no bridge yet";
    EXPECT_FALSE(island.GetStorage(item("ITEM.Stone"))) << "there is only a plan of it";
    // Builds only the sites that hold a storage. The bridge stays unbuilt, and the brambles stay
    // too.
    for (const auto& site : island.Pieces<BuildingInteractable>()) {
        if (site->GetInChildren<Storage>(true)) site->InstantBuild();
    }
    player.Run(0.5);
    EXPECT_TRUE(island.GetStorage(item("ITEM.Stone")));
    // Built but out of reach counts as no storage; opening the second tile is what brings it into
    // play.
    EXPECT_FALSE(island.GetStorage(item("ITEM.Wood"))) << "behind brambles";
    island.Tiles()[1]->PlayUnlock(false);
    player.Run(0.5);
    EXPECT_EQ(island.GetStorage(item("ITEM.Wood")).Get(), &player.Piece<Storage>("TimberRack"));
}

TEST(Fernshore, LeadsOverTheBridgeOnceItIsBuilt) {
    Thumb player;
    const GameLevel& island = *GameLevel::Current();
    island.Tiles()[0]->PlayUnlock(false);
    player.Run(0.1);
    // The open tile alone isn't enough, as the gap is closed only by the bridge.
    EXPECT_FALSE(player.WalkTo({0, 14}));
    player.Piece<BuildingInteractable>("Bridge").InstantBuild();
    player.Run(0.1);
    EXPECT_TRUE(player.WalkTo({0, 14})) << "stuck at " << player.Place().z;
    EXPECT_TRUE(player.WalkTo({0, 10}));
    for (const float side : {-1.0f, 1.0f}) {
        // Sixty frames to one side, then sixty to the other. The height has to stay that of the
        // planks, which shows that the edges hold on both sides.
        for (int frame = 0; frame < 60; ++frame) player.Push({side, 0});
        EXPECT_NEAR(player.Place().y, 0.1f, 0.05f) << "over its edge";
    }
}

TEST(Fernshore, GivesLilyBackOnceABridgeLeadsToHer) {
    Thumb player;
    // Looks her up at each call, so that it also finds the right one after the restart.
    const auto lily = [] { return GameResources::Instance().GetData<CrewmateData>("CREW.Lily"); };
    const auto isSitting = [](CrewmateCharacter& body) {
        return body.CharacterAnimation()->Animator()->GetBool(CharacterAnimatorHash::IsSitting);
    };
    const GameLevel& island = *GameLevel::Current();
    ASSERT_EQ(island.Pieces<CrewmateCharacter>().size(), 1u);
    // Held on to from here, to show that the body which joins the crew is the one that sat on the
    // island and not a new one.
    const Ref<CrewmateCharacter> body = island.Pieces<CrewmateCharacter>()[0];
    EXPECT_TRUE(isSitting(*body));
    // Two things have to come together, the open tile and the bridge. With only the first she
    // stays seated.
    island.Tiles()[0]->PlayUnlock(false);
    player.Run(1);
    EXPECT_TRUE(isSitting(*body)) << "there is no bridge yet";

    player.Piece<BuildingInteractable>("Bridge").InstantBuild();
    player.Run(0.1);
    EXPECT_FALSE(isSitting(*body));
    // She has left the island's pieces for the crew at once, though her own will is switched on
    // only when she has got up.
    EXPECT_TRUE(island.Pieces<CrewmateCharacter>().empty());
    EXPECT_EQ(lily()->InstantiatedCharacter(), body);
    EXPECT_TRUE(lily()->InParty());
    EXPECT_FALSE(body->AI()->IsEnabled()) << "she still gets up";
    player.Run(3);
    EXPECT_TRUE(body->AI()->IsEnabled());

    player.Restart();
    // After loading she must be there once, with the crew, and not a second time on the island.
    EXPECT_EQ(TheCrew().CrewmateAIs().size(), 1u);
    EXPECT_TRUE(lily()->InstantiatedCharacter());
    EXPECT_TRUE(GameLevel::Current()->Pieces<CrewmateCharacter>().empty()) << "nobody waits there any more";
}

TEST(Fernshore, HidesThePlatformUntilTheShipLeaves) {
    Thumb player;
    Dock& dock = *GameLevel::Current()->GetInChildren<Dock>();
    const SceneObject& platform = *dock.sceneObject().Find("Platform");
    EXPECT_FALSE(platform.IsActive());
    dock.EnablePlatform();
    EXPECT_TRUE(platform.IsActive());
    // The ground under the place where the ship departs has to lie below the water, so that the
    // ship is afloat.
    EXPECT_LT(player.Ground().HeightAt(dock.ShipDeparture()->Position()), dock.WaterHeight()) << "the ship is ashore";
}

TEST(Fernshore, RemembersWhatThePlayerMadeOfIt) {
    Thumb player;
    // Both are functions, since the restart replaces what they lead to.
    const auto wood = [] { return GameResources::Instance().GetData<ItemData>("ITEM.Wood"); };
    const auto rack = [] { return &Thumb::Piece<Storage>("TimberRack"); };
    // Offered 25, the rack takes the 20 it has room for and still answers yes. Only when nothing
    // fits does it refuse, as the next line shows.
    EXPECT_TRUE(rack()->AddItem(wood(), 25));
    EXPECT_FALSE(rack()->AddItem(wood(), 1)) << "it is full";
    GameLevel::Current()->Tiles()[1]->PlayUnlock(false);

    player.Restart();
    EXPECT_EQ(rack()->Items().GetDataCount(wood()), 20);
    // The tile left closed has to stay closed, so loading brings back single tiles and doesn't
    // open them all.
    EXPECT_FALSE(GameLevel::Current()->Tiles()[0]->IsUnlocked());
    EXPECT_TRUE(GameLevel::Current()->Tiles()[1]->IsUnlocked());
    EXPECT_TRUE(player.WalkTo({0, -8})) << "where brambles were";
}

TEST(Fernshore, IsGatheredByWalkingUpToThings) {
    Thumb player;
    // Asks for the data anew at each call, because the game is restarted halfway.
    const auto carried = [](const char* id) {
        const auto item = GameResources::Instance().GetData<ItemData>(id);
        return Belongings().Items().GetDataCount(item);
    };
    ASSERT_TRUE(player.WalkTo({9.2f, -2})) << "to a tree";
    player.Lift();
    player.Run(8);
    EXPECT_EQ(carried("ITEM.Wood"), 6);
    ASSERT_TRUE(player.WalkTo({3.2f, -6.4f})) << "to a rock";
    player.Lift();
    // Three seconds are too short to finish the rock, so the restart comes while it is still being
    // worked on.
    player.Run(3);
    const int stones = carried("ITEM.Stone");
    EXPECT_GT(stones, 0);

    player.Restart();
    EXPECT_EQ(carried("ITEM.Wood"), 6);
    // What was on its way to the player when the game ended counts as collected, so the number
    // grows without another blow.
    EXPECT_GT(carried("ITEM.Stone"), stones) << "some were still in the air";
    EXPECT_LT(carried("ITEM.Stone"), 6);
    ASSERT_TRUE(player.WalkTo({9.2f, -2}));
    player.Lift();
    player.Run(8);
    // Six from before and six more: what is carried is saved, but how far the tree was worn down
    // isn't.
    EXPECT_EQ(carried("ITEM.Wood"), 12) << "each visit finds it full";
}

}    // namespace
