/*
 * Lets crewmates live on small islands written for the purpose and watches what they choose to do.
 * Land writes the island, enlists the crew and restarts the game; then a test supplies workshops,
 * sites or meals and runs frames until something has happened. Most tests watch the first AI
 * alone, and its working time is added up on the way. The last ones check the time spent away,
 * which is worked out at once instead of being played, and several crewmates working side by side.
 */
#include "Scripts/Game/Characters/CrewmateAI.h"

#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Items/MealData.h"
#include "Tests/Scripts/Game/Map/BusyIsland.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

using State = CrewmateAI::StateType;
using Action = CrewmateCharacter::Action;

/// The crew on an island of the test's own.
class Crewmates : public testing::Test {
protected:
    void Land(const std::string& island, std::initializer_list<const char*> crew) {
        // The island has to be written before the restart that loads it.
        game.Write("Islands/01", island);
        for (const char* name : crew) {
            const auto crewmate = game.Data<CrewmateData>(std::string("CREW.") + name);
            Belongings().AddCards(crewmate->Card(), 1);
            crewmate->SetInParty(true);
        }
        TheCrew().SetEnergyMaxStage(4);
        Restart();
    }
    // Restarts as if the player had been away for so many seconds, then gives the crew half a
    // second to begin.
    void Restart(double away = 0) {
        game.Restart(away);
        game.Run(0.5);
    }

    static const GameLevel& Island() { return *GameLevel::Current(); }
    static CrewmateAI& First() { return *TheCrew().CrewmateAIs().at(0); }
    static CrewmateCharacter& Body() { return *First().Character(); }
    template <class T>
    static T& Piece(std::size_t index = 0) { return *Island().Pieces<T>().at(index); }
    static Ref<ItemData> Item(const char* name) { return TestGame::Data<ItemData>(std::string("ITEM.") + name); }
    // Measured from the middle of the square that Fence encloses.
    static bool IsBehindFence() { return glm::distance(Body().sceneObject().Position(), Vector3(20, 0, 20)) < 2; }
    static int Carried(const char* item) { return First().Inventory().Items().GetDataCount(Item(item)); }

    // What the player does meanwhile.

    static void TakeAll(const Storage& storage) { const_cast<DataCountTable<ItemData>&>(storage.Items()).Clear(); }
    // Replaces the workshop's stock with the ingredients for so many recipes; 0 leaves it with
    // nothing to do.
    static void Supply(Factory& factory, int recipes) {
        const auto stock = std::make_shared<FactoryProfile>();
        for (const auto& item : factory.CraftIn()) stock->ItemsIn.Add(item.Data(), recipes * item.Count());
        factory.LoadProfile(stock);
    }
    // Marks everything the current step needs as delivered, so that only the building itself
    // remains.
    static void Supply(BuildingInteractable& site) {
        const auto record = std::make_shared<BuildingProfile>();
        for (const auto& item : site.CurrentBuildStep().ItemsNeeded()) {
            record->CurrentCountItemsNeeded.push_back(item.Count());
        }
        site.LoadProfile(record);
    }

    /// False if that takes more than five minutes.
    bool RunUntil(const std::function<bool()>& test) {
        // Five minutes at 60 frames a second. The test is asked before each frame, so what is true
        // already costs no time.
        for (int frame = 0; frame < 5 * 3600; ++frame) {
            if (test()) return true;
            game.Frame();
            // Counts the frame just played if the first crewmate is working after it; the energy
            // is checked against this sum.
            timeAtWork += First().IsWorking() ? Time::Delta() : 0;
        }
        return false;
    }
    bool RunUntil(State state) {
        return RunUntil([state] { return First().State() == state; });
    }

    TestGame game;
    float timeAtWork = 0;    // of the first
};

/// Round a fire with one seat: a site for one, a workshop, trees, a rack for 20 of their wood, and a rock.
const std::string Camp = R"({
    "GameLevel": { "_type": "Expedition", "_spawnPosition": "/Spawn" },
    "/Spawn": { "at": [0, 0, 3] },
    "/Ground": { "at": [0, -0.5, 0], "layer": "Terrain.Ground", "BoxCollider": { "size": [60, 1, 60] } },
    "/Tree": [
        { "is": "Nodes/Tree", "at": [8, 0, 4] }, { "is": "Nodes/Tree", "at": [12, 0, 4] },
        { "is": "Nodes/Tree", "at": [8, 0, 8] }, { "is": "Nodes/Tree", "at": [12, 0, 8] }
    ],
    "/Rock": { "is": "Nodes/Rock", "at": [9.5, 0, 2.2] },
    "/Rack": {
        "is": "Storages/TimberRack", "at": [0, 0, 10],
        "Storage": { "_tGuid": { "_value": "00000000-0000-0000-0000-000000000001" } }
    },
    "/Workshop": {
        "is": "Factories/Workshop", "at": [-10, 0, 0],
        "Factory": { "_tGuid": { "_value": "00000000-0000-0000-0000-000000000002" } }
    },
    "/Site": {
        "is": "Sites/StoneBin", "at": [-10, 0, 10],
        "BuildingInteractableManual": { "_tGuid": { "_value": "00000000-0000-0000-0000-000000000003" } },
        "/Places": { "NavigationPositionGroup": { "_positions": ["/Site/Places/1"] } }
    },
    "/Pot": {
        "is": "Cooking/Pot", "at": [0, 0, -10],
        "/Seats": { "NavigationPositionGroup": { "_positions": ["/Pot/Seats/1"] } },
        "/Diners": { "NavigationPositionGroup": { "_positions": ["/Pot/Diners/1"] } }
    }
})";

/// Four walls, so far from a place where they leave no way in or out.
std::string Fence(float distance) {
    // One of x and z is -1 or 1 and tells the side, the other is 0 and gives the long direction.
    // With a distance of 1.1, wall(-1, 0) stands at x 18.9, is 0.5 thick and 3.2 long, and so
    // reaches past the corners and closes them.
    const auto wall = [distance](float x, float z) {
        const auto length = [distance](float side) { return std::to_string(side == 0 ? 2 * distance + 1 : 0.5f); };
        const std::string at = std::to_string(20 + x * distance) + ", 1, " + std::to_string(20 + z * distance);
        const std::string size = length(x) + ", 2, " + length(z);
        return R"({ "at": [)" + at + R"(], "layer": "Terrain.Ground", "BoxCollider": { "size": [)" + size + "] } }";
    };
    // Ends with a comma because it is put in front of another key of the island.
    return "\"/Wall\": [" + wall(-1, 0) + ", " + wall(1, 0) + ", " + wall(0, -1) + ", " + wall(0, 1) + "],\n";
}

}    // namespace

TEST_F(Crewmates, FindWorkUntilThereIsNone) {
    Land(Camp, {"Lily"});
    // The energy has to last for all the work, since what is spent is compared at the end.
    TheCrew().SetEnergy(1);
    Supply(Piece<Factory>(), 2);
    Supply(Piece<BuildingInteractable>());
    ASSERT_TRUE(RunUntil([] { return Piece<Factory>().ItemsOut().TotalDataCount() == 2; }));
    ASSERT_TRUE(RunUntil([] { return Piece<BuildingInteractable>().IsBuild(); }));
    ASSERT_TRUE(RunUntil([] { return Piece<Storage>().IsFull(Item("Wood")); }));
    // Wood that no longer fitted into the rack stays with her, and cutting at the rock must not
    // add to it.
    const int woodLeft = Carried("Wood");
    // The finished site counts as the second storage, and without it there would be no room for
    // stone.
    ASSERT_TRUE(RunUntil([] { return Piece<Storage>(1).IsFull(Item("Stone")); })) << "in the bin that she has built";
    EXPECT_EQ(Carried("Wood"), woodLeft) << "a tree stands beside the rock";
    const auto isSitting = [] {
        return Body().CharacterAnimation()->Animator()->GetBool(CharacterAnimatorHash::IsSitting);
    };
    EXPECT_TRUE(RunUntil(isSitting));
    EXPECT_EQ(First().State(), State::Resting);
    EXPECT_GT(timeAtWork, 30);
    // Only work costs energy: 60 seconds of it, for example, would leave 0.8.
    EXPECT_NEAR(TheCrew().Energy(), 1 - timeAtWork / 300, 0.001f) << "five minutes of work cost one stage";

    // Room in the rack is new work, which gets her up from the fire.
    TakeAll(Piece<Storage>());
    EXPECT_TRUE(RunUntil([] { return Body().CurrentAction() == Action::WoodCutting; }));
    EXPECT_FALSE(isSitting());
}

TEST_F(Crewmates, KeepNothingForThemselvesWhenSomebodyElseMovesThem) {
    Land(Camp, {"Lily"});
    // Tells whether a place is held by asking the place itself, since a crewmate who is moved away
    // could forget it and leave it taken for good.
    const auto isTaken = [](const char* place) {
        const std::string name = place;
        if (name == "workshop") return bool(Piece<Factory>().WorkingCrewmateAI());
        if (name == "site") return Piece<BuildingInteractable>().IsFull();
        const CookingPotInteractable& pot = *Island().CookingPotInteractable();
        return (name == "seat" ? pot.RestingNavPositionGroup() : pot.EatingNavPositionGroup())->IsFull();
    };
    for (const auto& [place, state] : {std::pair("workshop", State::Factoring), {"site", State::Building},
                                       {"seat", State::Resting}, {"table", State::Eating}}) {
        SCOPED_TRACE(place);
        // Enough for the work to last beyond the two and a half seconds in which she is watched.
        if (state == State::Factoring) Supply(Piece<Factory>(), 20);
        if (state == State::Building) Supply(Piece<BuildingInteractable>());
        // Without any energy she rests; with half a stage she can work, or eat once there are
        // meals.
        TheCrew().SetEnergy(state == State::Resting ? 0.0f : 0.5f);
        if (state == State::Eating) Island().CookingPotInteractable()->AddAllMeals();
        ASSERT_TRUE(RunUntil(state));
        game.Run(2);
        EXPECT_TRUE(isTaken(place));
        // A pause stops her legs and hands but keeps the place, and she takes up the same state
        // afterwards. Switching the AI off, further down, gives the place back.
        First().SetIsPaused(true);
        game.Run(0.5);
        EXPECT_FALSE(Body().Navigator()->IsMoving());
        EXPECT_EQ(Body().CurrentAction(), Action::None);
        EXPECT_TRUE(isTaken(place)) << "she will go on";
        First().SetIsPaused(false);
        EXPECT_EQ(First().State(), state);

        First().SetEnabled(false);
        EXPECT_FALSE(isTaken(place));
        // Takes the finished round's work away, or she would return to it instead of reaching the
        // next state.
        if (state == State::Factoring) Supply(Piece<Factory>(), 0);
        if (state == State::Building) Piece<BuildingInteractable>().InstantBuild();
        First().SetEnabled(true);
    }
}

TEST_F(Crewmates, GetOutOfWhereNoWayLeadsOut) {
    std::string island = Camp;
    // The walls go in as one more entry in front of the trees.
    island.insert(island.find("\"/Tree\""), Fence(1.1f));
    Land(island, {"Lily"});
    Body().Navigator()->WarpTo({20, 0, 20}, Math::Unturned, false);
    game.Run(0.1);
    // Makes sure that she really starts inside, or the check after six seconds would prove
    // nothing.
    ASSERT_TRUE(IsBehindFence());
    game.Run(6);
    EXPECT_FALSE(IsBehindFence());
}

TEST_F(Crewmates, StrollAroundAGardenWithoutAGate) {
    // The area for strolling reaches from 14 to 26 on both axes and the walls stand at 17 and 23,
    // so many of its points cannot be reached on foot. She has to keep walking round them.
    game.Write("Islands/Hub", R"({
        "GameLevel": { "_type": "HUB", "_spawnPosition": "/Spawn" },
        "/Spawn": {},
        "/Ground": { "at": [0, -0.5, 0], "layer": "Terrain.Ground", "BoxCollider": { "size": [60, 1, 60] } },
        )" + Fence(3) + R"("/Stroll": { "at": [20, 0, 20], "NavigationArea": { "_boundsSize": [12, 1, 12] } }
    })");
    Land(Camp, {"Lily"});
    game.TravelTo("Hub");
    float way = 0;
    for (int second = 0; second < 120; ++second) {
        const Vector3 before = Body().sceneObject().Position();
        game.Run(1);
        // Adds up the way second by second, so that standing still before the fence would show.
        way += glm::distance(before, Body().sceneObject().Position());
        ASSERT_FALSE(IsBehindFence()) << "after " << second << " s";
    }
    EXPECT_GT(way, 60);
}

TEST_F(Crewmates, MakeUpForTheTimeAway) {
    Land(Camp, {"Lily", "Troy"});
    // Empties the rack first, so that the result is only what the time away has brought in.
    const auto woodAfter = [this](double seconds) {
        TakeAll(Piece<Storage>());
        Restart(seconds);
        return Piece<Storage>().Items().GetDataCount(Item("Wood"));
    };
    // Two of them, and five things that give six in 25 seconds. One is a rock, and nobody wants stones.
    for (const auto& [energy, seconds, wood] :
         {std::tuple(1.0f, 9.0, 0), {1.0f, 10.0, 3}, {1.0f, 20.0, 7}, {1.0f, 86400.0, 16}, {0.05f, 86400.0, 5}, {0.0f, 86400.0, 0}}) {
        // The numbers fit this sum: 2 crewmates x 20 s x 6 / 25, of which four fifths are wood,
        // make 7.68, so 7. Less than 10 s brings nothing. An energy of 0.05 lasts for 15 s of work
        // and gives 5.76, so 5. A whole day is limited by the rack: four fifths of its 20 places
        // are 16.
        TheCrew().SetEnergy(energy);
        EXPECT_EQ(woodAfter(seconds), wood) << seconds << " s with an energy of " << energy;
    }

    TakeAll(Piece<Storage>());
    TheCrew().SetEnergy(1);
    // Calls the game directly and so skips the half second that the fixture adds. The 20 seconds
    // must survive this short visit and be made up for at the next start, hence the same 7 as
    // above.
    game.Restart(20);    // and ends before anybody knows what there was to do
    EXPECT_EQ(woodAfter(0), 7);

    // A site comes first, and makes them hungry.
    CookingPotInteractable& pot = *Island().CookingPotInteractable();
    pot.AddAllMeals();
    const int meals = pot.MealsCount();
    TheCrew().SetEnergy(0.5f);
    TakeAll(Piece<Storage>());
    Supply(Piece<BuildingInteractable>());
    game.Game().FastForwardTime(18);
    EXPECT_TRUE(Piece<BuildingInteractable>().IsBuild());
    // The site takes 8 of the 18 seconds, and the 10 that remain give 3 as in the table.
    EXPECT_EQ(Piece<Storage>().Items().GetDataCount(Item("Wood")), 3) << "in the ten seconds after it";
    // One meal is eaten, which more than makes up for the energy spent.
    EXPECT_EQ(pot.MealsCount(), meals - 1);
    EXPECT_GT(TheCrew().Energy(), 0.5f);
}

TEST_F(Crewmates, WorkTogetherOnALargeIsland) {
    Land(BusyIsland(), {"Lily", "Troy", "John", "Andy", "Marvin"});
    // Twenty recipes for each workshop, and with five crewmates several of them are busy at once.
    for (const auto& factory : Island().Pieces<Factory>()) Supply(*factory, 20);
    Supply(Piece<BuildingInteractable>());
    Island().CookingPotInteractable()->AddAllMeals();
    TheCrew().SetEnergy(0.5f);
    game.Run(150);
    EXPECT_TRUE(Piece<BuildingInteractable>().IsBuild());
    for (const auto& factory : Island().Pieces<Factory>()) {
        EXPECT_EQ(factory->ItemsOut().TotalDataCount(), 20);
        // With nothing left to craft, the workshop must have been released for others.
        EXPECT_FALSE(factory->WorkingCrewmateAI());
    }
    EXPECT_GT(Piece<Storage>().Items().TotalDataCount(), 50);
    // More than one kind of item in the same storage shows that they spread over different
    // sources.
    EXPECT_TRUE(Piece<Storage>().Items().Count() > 1) << "not everybody gathers the same";
}
