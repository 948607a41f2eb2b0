/*
 * Follows wood and stone through the workshop, where one of each becomes a hammer, and checks that
 * nothing is lost or doubled on the way. The player can work at the bench, fill the store, or
 * collect what is finished; a crewmate can work from the store, and time spent away is caught up
 * at the next start. Each of these moves things between the belongings, ItemsIn and ItemsOut,
 * which Total adds up, so it has to stay the same through every restart. The last test leaves the
 * single workshop and checks the ground around the factories of four islands.
 */
#include "Scripts/Game/Interactable/Factory.h"

#include "Engine/Interface/Text.h"
#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"
#include "Scripts/Game/Interactable/DynamicStorage.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/WorldSpace/UIFactory.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Kit and Lily on Fernshore, where the workshop stands.
class Workshop : public testing::Test {
protected:
    static constexpr Vector2 AtWork{18.1f, 0.2f}, AtStore{19, -2.9f}, AtCollect{21.3f, -2.9f}, Away{13, 0.5f};

    template <class TData>
    static Ref<TData> Data(const char* id) {
        return GameResources::Instance().GetData<TData>(id);
    }
    static Ref<ItemData> Wood() { return Data<ItemData>("ITEM.Wood"); }
    static Ref<ItemData> Stone() { return Data<ItemData>("ITEM.Stone"); }
    static Ref<ItemData> Hammer() { return Data<ItemData>("ITEM.Tool"); }
    static Factory& Shop() { return Thumb::Piece<Factory>("Workshop"); }

    static int Owned(const Ref<ItemData>& item) { return Belongings().Items().GetDataCount(item); }
    static int Stored(const Ref<ItemData>& item) { return Shop().ItemsIn().GetDataCount(item); }
    static int Made() { return Shop().ItemsOut().GetDataCount(Hammer()); }
    /// Of wood and stone, also what has become of them.
    static Vector2 Total() {
        const int hammers = Owned(Hammer()) + Made();
        return {Owned(Wood()) + Stored(Wood()) + hammers, Owned(Stone()) + Stored(Stone()) + hammers};
    }
    static void Give(int wood, int stone) {
        Belongings().AddItems(Wood(), wood);
        Belongings().AddItems(Stone(), stone);
    }
    // The seconds count from the lifting of the thumb, which is when a zone begins to work, and
    // not from the start of the walk.
    void Visit(Vector2 place, double seconds) {
        ASSERT_TRUE(player.WalkTo(place));
        player.Lift();
        player.Run(seconds);
    }

    /// Lily, who goes where the test sends her.
    static CrewmateCharacter& Lily() { return *Data<CrewmateData>("CREW.Lily")->InstantiatedCharacter(); }
    void BringLily() {
        Belongings().AddCards(Data<CardData>("CARD.Lily"), 1);
        Data<CrewmateData>("CREW.Lily")->SetInParty(true);
        player.Restart();
        // With her own AI switched on she would walk off and choose her own work.
        Lily().AI()->SetEnabled(false);
    }
    void SendLily(Vector3 place) {
        Lily().Navigator()->WarpTo(place, Lily().Navigator()->Rotation(), true);
        player.Run(0.1);
    }

    Thumb player;
};

}    // namespace

TEST_F(Workshop, TurnsWhatThePlayerGathersIntoHammersToTheItemThroughAnyEnd) {
    Visit({9.2f, -2}, 8);
    Visit({13.9f, -3.6f}, 8);
    const Vector2 gathered = Total();
    // Two hammers are made by hand before the store is filled, so six of each leave at least four
    // to hand over in two goes.
    ASSERT_GE(gathered.x, 6);
    ASSERT_GE(gathered.y, 6);

    // A batch takes 1.5 s without upgrades, so 1.3 s is most of one but not all. The 2.5 s of the
    // next visit hold one full batch of two hammers and part of a second, which is dropped when
    // the thumb returns.
    Visit(AtWork, 1.3);
    EXPECT_GT(Shop().Progress(), 0.7f);
    player.Restart();
    EXPECT_EQ(Owned(Hammer()), 0) << "quit before the first were done";
    Visit(AtWork, 2.5);
    EXPECT_EQ(Owned(Hammer()), 2);
    player.Push({0.05f, 0});
    player.Run(3);
    EXPECT_EQ(Owned(Hammer()), 2) << "the thumb is back on the joystick";
    EXPECT_EQ(Shop().Progress(), 0);

    // So short a stop hands over only the first two, which puts the restart in the middle of the
    // transfer.
    Visit(AtStore, 0.12);
    EXPECT_EQ(Stored(Wood()), 2);
    player.Restart();
    EXPECT_EQ(Total(), gathered) << "quit while things were handed over";
    Visit(AtStore, 1);
    EXPECT_EQ(std::min(Owned(Wood()), Owned(Stone())), 0);
    const int stored = Stored(Wood());
    EXPECT_EQ(Stored(Stone()), stored) << "whole recipes only";

    player.Restart(3600);
    EXPECT_EQ(Made(), stored);
    EXPECT_EQ(Total(), gathered);
    Visit(AtCollect, 0.12);
    // The two made by hand and the first two from the crate; the rest waits there over the
    // restart.
    EXPECT_EQ(Owned(Hammer()), 4);
    player.Restart();
    Visit(AtCollect, 1);
    EXPECT_EQ(Owned(Hammer()), 2 + stored);
    EXPECT_EQ(Total(), gathered);
}

TEST_F(Workshop, CatchesUpOnEachAbsenceOnce) {
    Give(15, 15);
    Visit(AtStore, 2);
    ASSERT_EQ(Stored(Wood()), 15);
    // Nobody works here, yet absence counts: 9 s / 1.5 s = 6 batches of one hammer each.
    player.Restart(9);    // six batches
    EXPECT_EQ(Made(), 6);
    player->Quit();
    player.Restart();
    EXPECT_EQ(Made(), 6);
    // Another 12 s are 8 batches, 6 + 8 = 14, and leave one wood and one stone in the store.
    Game::Instance().FastForwardTime(12);
    EXPECT_EQ(Made(), 14);
    Game::Instance().FastForwardTime(0);
    EXPECT_EQ(Made(), 14);

    Give(20, 20);
    // The store holds 20 and has 1, so it takes 19 of the 20 and one stays with the player.
    Visit(AtStore, 2);
    EXPECT_EQ(Stored(Wood()), 20) << "full";
    player.Restart(86400);
    EXPECT_EQ(Made(), 20) << "there is no room for more";
    // Only 6 hammers fit beside the 14, which leaves 20 - 6 = 14 in the store. The sum is 14
    // stored, 20 made and 1 in hand, the 35 that were given.
    EXPECT_EQ(Stored(Wood()), 14);
    EXPECT_EQ(Total(), Vector2(35));
}

TEST_F(Workshop, IsWithinReachOfWhoeverWorksThere) {
    Give(5, 5);
    for (const Vector2 place : {Vector2(17.4f, 0), Vector2(17.8f, 1.2f)}) {
        Visit(place, 0.5);
        ASSERT_GT(Shop().Progress(), 0);
        EXPECT_LT(glm::length(Math::Flat(player.Place() - Shop().CraftTransform().Position())), 1.9f);
    }
}

TEST_F(Workshop, GivesThePlayerAtWorkEverythingAtOnce) {
    Give(4, 4);
    Visit(AtStore, 1);
    // Three seconds away are two batches, so two hammers lie ready and two of each are still
    // stored when the player starts to work.
    player.Restart(3);
    ASSERT_EQ(Made(), 2);
    Give(1, 1);
    Visit(AtWork, 1.7);
    EXPECT_EQ(Owned(Hammer()), 4) << "what lay there, and what it made of the stock";
    player.Run(1.5);
    EXPECT_EQ(Owned(Hammer()), 5) << "then from the rucksack";
    EXPECT_EQ(Shop().Progress(), 0);
}

TEST_F(Workshop, LetsOneCrewmateWorkForAsLongAsThereIsWork) {
    BringLily();
    Visit(Away, 1);
    const Vector2 found = Total();    // there are trees on the way
    const Vector3 place = Shop().CrewmatePosTarget()->Position();
    EXPECT_FALSE(GameLevel::Current()->GetClosestFactory(place)) << "nothing to do";
    Give(5, 5);
    // Storing takes whole recipes, so wood from the trees on the way stays with the player and the
    // store gets five pairs.
    Visit(AtStore, 1);
    Visit(Away, 0);
    ASSERT_EQ(GameLevel::Current()->GetClosestFactory(place), Ref(Shop()));
    SendLily(place);
    player.Run(2);
    EXPECT_EQ(Made(), 0) << "a visitor";

    Shop().SetWorkingCrewmateAI(Lily().AI());
    EXPECT_FALSE(GameLevel::Current()->GetClosestFactory(place)) << "taken";
    // She makes two per batch like the player: 2 after 1.5 s, 4 after 3 s, and the last single one
    // after 4.5 s, within the 4.7 s of both runs.
    player.Run(1.7);
    EXPECT_EQ(Made(), 2);
    EXPECT_EQ(Lily().CurrentAction(), CrewmateCharacter::Action::Factoring);
    player.Run(3);
    EXPECT_EQ(Made(), 5);
    EXPECT_EQ(Lily().CurrentAction(), CrewmateCharacter::Action::None);

    Give(6, 6);
    Visit(AtStore, 1.7);
    EXPECT_EQ(Made(), 7) << "she has never left her place";
    // The player collects the 7 and joins her. Together a batch takes 0.75 s, so 0.8 s are enough
    // for two more, 7 + 2 = 9.
    Visit(AtWork, 0.8);
    EXPECT_EQ(Made(), 0);
    const int hammers = Owned(Hammer());
    EXPECT_EQ(hammers, 9) << "two are twice as fast";
    player.Push({0.05f, 0});
    player.Run(1.6);
    EXPECT_EQ(Made(), 2) << "she goes on alone";
    Shop().SetWorkingCrewmateAI({});
    EXPECT_EQ(Shop().Progress(), 0);
    player.Run(3);
    EXPECT_EQ(Made(), 2);
    // All 5 + 6 pairs have become hammers, 9 with the player and 2 in the crate.
    EXPECT_EQ(Total(), found + 11.0f);
}

TEST_F(Workshop, IsFasterAndRoomierWithEachRankOfItsCard) {
    const Ref<CardData> card = Data<CardData>("CARD.DeftHands");
    struct Case {
        int rank;
        double batchTime;
        int room;
    };
    for (const Case& c : {Case{0, 1.5, 20}, {1, 1.25, 20}, {2, 1, 30}, {3, 0.75, 40}}) {
        Shop().SetUpgradeRank(card, c.rank);
        Belongings().ClearItems();
        // After the two hammers 48 of each are left, more than the largest store of 40, so what is
        // stored shows the room and not the supply.
        Give(50, 50);
        Visit(AtWork, c.batchTime - 0.1);
        EXPECT_EQ(Owned(Hammer()), 0) << c.rank;
        player.Run(0.2);
        EXPECT_EQ(Owned(Hammer()), 2) << c.rank;
        Visit(AtStore, 3);
        EXPECT_EQ(Stored(Wood()), c.room) << c.rank;
        // Even a full store needs no more than 30 s (20 at 1.5 s, 40 at 0.75 s), so an hour
        // empties it. Collecting then clears the crate for the next rank.
        Shop().FastForwardData(3600);
        Visit(AtCollect, 3);
        ASSERT_EQ(Stored(Wood()), 0);
    }
}

TEST_F(Workshop, ShowsWhatItTakesAndGives) {
    const UIFactory& popup = *Shop().GetInChildren<UIFactory>(true);
    const auto words = [&popup] {
        std::string all;
        for (const Text* text : popup.AllInChildren<Text>()) all += text->Written() + "; ";
        return all;
    };
    // One digit for each pile, the number of its visible parts without \"Top\". An empty crate
    // counts as 1, the crate itself.
    const auto shown = [] {
        const auto piles = GameLevel::Current()->AllInChildren<DynamicStorage>();
        std::string counts;
        for (const DynamicStorage* pile : piles) {
            const auto parts = pile->sceneObject().Children();
            counts += std::to_string(std::count_if(parts.begin(), parts.end(), [](const SceneObject* part) {
                return part->Name() != "Top" && part->IsActive();
            }));
        }
        return counts;
    };
    EXPECT_FALSE(popup.IsEnabled());
    Visit(AtStore, 0.1);
    EXPECT_TRUE(popup.IsEnabled());
    EXPECT_EQ(words(), "<#FF0000FF>0</color> / 1; <#FF0000FF>0</color> / 1; <#2E2A3FFF>0</color>; ");
    EXPECT_EQ(shown(), "111") << "empty crates";
    Visit(Away, 0);
    // The 12 stones limit the recipes, so 12 of the 20 wood are taken as well. Each of these two
    // crates then shows 6 parts more, and the one for hammers, between them, stays at 1.
    Give(20, 12);
    Visit(AtStore, 2);
    EXPECT_EQ(words(), "<#2E2A3FFF>12</color> / 1; <#2E2A3FFF>12</color> / 1; <#2E2A3FFF>0</color>; ");
    EXPECT_EQ(shown(), "717");
    ASSERT_TRUE(player.WalkTo({5, -2}));
    EXPECT_FALSE(popup.IsEnabled());
}

TEST(Factories, CanBeReachedByCrewAndPlayerOnEveryIsland) {
    Thumb player;
    // Compares on the ground plane only, so the height of a zone or a target does not count as
    // distance.
    const auto distanceToGround = [](Vector3 place) {
        place.y = 0;
        return glm::length(
            Math::Flat(Navigation::Instance().SamplePosition(place, NavigatorSize::Small, false, 3) - place));
    };
    for (const char* name : {"LEVEL.01", "LEVEL.02", "LEVEL.03", "LEVEL.04"}) {
        Game::Instance().SetCurrentLevel(GameResources::Instance().GetData<GameLevel>(name));
        player.Run(1.5);
        ASSERT_EQ(GameLevel::Current()->Id(), name);
        for (const Ref<Factory>& factory : GameLevel::Current()->Pieces<Factory>()) {
            const std::string where = name + factory->sceneObject().Path();
            for (const auto* zone : factory->AllInChildren<DelegatePlayerHoldInteractable>()) {
                EXPECT_LT(distanceToGround(zone->TriggerPosition()), 0.4f) << where << zone->sceneObject().Name();
            }
            const Vector3 crewmate = factory->CrewmatePosTarget()->Position();
            EXPECT_LT(distanceToGround(crewmate), 0.3f) << where;
            const Bounds work =
                factory->CraftTransform().Get<DelegatePlayerHoldInteractable>()->Trigger().WorldBounds();
            // Half the size on each axis is the limit, so in a zone 2 wide the crewmate may stand
            // less than 1 from its center. Height is left out.
            const Vector3 off = glm::abs(crewmate - work.Center());
            EXPECT_TRUE(off.x < work.Size().x / 2 && off.z < work.Size().z / 2)
                << where << ": nobody works beside the bench";
        }
    }
}
