/*
 * Cooks, stores and serves meals at the pot and checks that neither food nor meals get lost when
 * something interrupts. A visit offers the action button, the button starts the minigame, and
 * TapAt hits or misses the green part of its bar, which turns ingredients into a meal or burns
 * them. Finished meals lie on a tray with a limited number of places, from which hungry crewmates
 * are fed and their shared energy rises. Restarts in the middle of these steps show what has been
 * saved, and the same berries and meals are counted before and after.
 */
#include "Scripts/Game/Interactable/CookingPotInteractable.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Items/PoolableObject.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICookingMinigame.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UIRecipe.h"
#include "Scripts/Game/UI/WorldSpace/UICookingPotPopup.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Kit at the pot of Fernshore.
class CookingPot : public testing::Test {
protected:
    static constexpr Vector2 AtPot{-12.8f, -6.5f}, Away{-5, 1.5f};

    template <class TData>
    static Ref<TData> Data(const std::string& id) {
        return GameResources::Instance().GetData<TData>(id);
    }
    static Ref<MealData> Meal(const std::string& name) { return Data<MealData>("MEAL." + name); }
    static CookingPotInteractable& Pot() { return *GameLevel::Current()->CookingPotInteractable(); }
    static int Owned(const std::string& item) {
        return Belongings().Items().GetDataCount(Data<ItemData>("ITEM." + item));
    }
    static void Give(const std::string& item, int count) {
        Belongings().AddItems(Data<ItemData>("ITEM." + item), count);
    }
    static int Ready(const std::string& meal) { return Pot().MealsData().GetDataCount(Meal(meal)); }

    /// A site becomes the pot.
    CookingPot() { Pot().LinkedBuildingInteractable()->InstantBuild(); }
    // Lifting the thumb matters as much as the place, and the short run afterwards gives the pot
    // time to react. The pot looks at the belongings when the player arrives, so tests that change
    // them walk Away and come back.
    void Visit(Vector2 place) {
        ASSERT_TRUE(player.WalkTo(place));
        player.Lift();
        player.Run(0.2);
    }

    // The minigame.

    static Ref<SceneObject> Part(const std::string& path) {
        return Pot().GetInChildren<UICookingMinigame>(true)->sceneObject().Find("Cooking" + path);
    }
    static Button& CookButton() {
        return *GameUI::Instance().Screen<UIInteractableButtons>().sceneObject().Find("Action")->Get<Button>();
    }
    void Cook() {
        ASSERT_TRUE(CookButton().IsActive());
        player.Tap(CookButton());
        ASSERT_TRUE(Pot().IsPlaying);
    }
    // Entries that are on their way out are skipped, so the list holds what is still to be cooked
    // even while the old ones are animated.
    static std::vector<std::string> Queue() {
        std::vector<std::string> meals;
        for (const UIRecipe* recipe : Part("/Room/Recipes")->AllInChildren<UIRecipe>()) {
            if (!recipe->sceneObject().IsLeaving()) meals.push_back(recipe->MealData()->Name());
        }
        return meals;
    }
    /// Taps when the cursor comes from the left to this part of the way from the bar's end to the green (0 to 1), or
    /// over the green (1 to 2).
    void TapAt(float part) {
        const Rect& green = *Part("/Room/Frame/Bar/Green")->Get<Rect>();
        const float left = green.AnchorMin().x, right = green.AnchorMax().x;
        // With a green from 0.4 to 0.6, Beside (0.9) aims at 0.36, Green (1.5) at 0.5 and Far
        // (0.2) at 0.08.
        const float goal = part < 1 ? left * part : left + (right - left) * (part - 1);
        // The bar is 900 wide with its origin in the middle, so -450 becomes 0 and 450 becomes 1,
        // the scale of the anchors.
        const auto cursor = [] { return Part("/Room/Frame/Bar/Cursor")->LocalPosition().x / 900 + 0.5f; };
        // Waits for the frame in which the cursor passes the goal from left to right; on the way
        // back last is not below the goal. Starting last at 1 makes at least one frame pass before
        // the tap. The minigame has to be running, since nothing else ends the loop.
        for (float last = 1; !(last < goal && cursor() >= goal); player.Frame()) last = cursor();
        player.Tap(*Part("")->Get<Image>());
    }
    static constexpr float Green = 1.5f, Beside = 0.9f, Far = 0.2f;

    // Lily, who is hungry.

    void BringLily() {
        Belongings().AddCards(Data<CardData>("CARD.Lily"), 1);
        Data<CrewmateData>("CREW.Lily")->SetInParty(true);
        player.Restart();
    }

    Thumb player;
};

}    // namespace

TEST_F(CookingPot, MakesMealsByThumbToTheBerryThroughAnyEnd) {
    Visit(AtPot);
    EXPECT_FALSE(CookButton().IsActive()) << "there is nothing to cook";
    // A tart takes 6 berries and a bowl 3, so 21 berries make three tarts (18) and one bowl (3),
    // the queue expected below.
    Give("Berry", 21);
    player.Run(1);
    EXPECT_FALSE(CookButton().IsActive()) << "not before the player comes anew";
    Visit(Away);
    Visit(AtPot);
    Cook();
    EXPECT_EQ(Queue(), (std::vector<std::string>{"BerryTart", "BerryTart", "BerryTart", "BerryBowl"}));
    EXPECT_TRUE(GameUI::Instance().IsHUDHidden());

    TapAt(Green);
    EXPECT_EQ(Owned("Berry"), 15);
    EXPECT_EQ(Ready("BerryTart"), 1);
    // The berries are already taken and the meal already counted while it still flies, so a
    // restart at this point must neither return the one nor drop the other.
    player.Restart();
    EXPECT_EQ(Owned("Berry"), 15) << "quit while the meal flies to the tray";
    EXPECT_EQ(Ready("BerryTart"), 1);
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());

    Visit(AtPot);
    Cook();
    TapAt(Beside);
    EXPECT_EQ(Owned("Berry"), 15) << "near the green is neither good nor bad";
    // A burnt meal costs its 6 berries, 15 - 6 = 9, and adds nothing to the tray. The 9 left are
    // enough for one tart and one bowl.
    TapAt(Far);
    EXPECT_EQ(Owned("Berry"), 9);
    EXPECT_EQ(Pot().MealsCount(), 1) << "burnt";
    player.Run(0.5);
    EXPECT_EQ(Queue(), (std::vector<std::string>{"BerryTart", "BerryBowl"}));
    player.Restart();
    EXPECT_EQ(Owned("Berry"), 9) << "quit in the middle of the game";

    Visit(AtPot);
    Cook();
    player.Tap(*Part("/Room/Close")->Get<Button>());
    EXPECT_FALSE(Pot().IsPlaying);
    EXPECT_EQ(Owned("Berry"), 9) << "the tap that ends it is none on the bar";
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
    Visit(Away);
    Visit(AtPot);
    Cook();
    // The first hit uses 6 berries for the second tart, the next uses the last 3 for the bowl.
    // Together with the tart from the beginning that makes the 3 on the popup.
    TapAt(Green);
    TapAt(Green);
    EXPECT_EQ(Owned("Berry"), 0);
    EXPECT_FALSE(Pot().IsPlaying) << "it ends with the berries";
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
    player.Run(1);
    EXPECT_TRUE(GameCamera::Instance().IsTrackingPlayer());
    EXPECT_EQ(Pot().GetInChildren<UICookingPotPopup>()->GetInChildren<Text>()->Written(), "3");
    ASSERT_TRUE(player.WalkTo(Away)) << "the thumb leads Kit again";

    player->SetPaused(true);    // put away, and then closed
    player.Restart(8 * 3600);
    EXPECT_EQ(Ready("BerryTart"), 2) << "meals keep";
    EXPECT_EQ(Ready("BerryBowl"), 1);
}

TEST_F(CookingPot, HidesTheBoardsOfOtherSitesUntilCookingEndsInAnyWay) {
    const auto areBoardsSeen = [] { return TargetCamera::Instance().UICamera().Mask() == Layer::MaskUIAll(); };
    // Each end looks up the pot only when it is called, because a restart in between replaces the
    // objects. Leaving the island has to stay last, as the loop would not find this pot again
    // afterwards.
    const std::pair<const char*, std::function<void()>> Ends[] = {
        {"the food is used up", [&] { TapAt(Green); }},
        {"closed", [&] { player.Tap(*Part("/Room/Close")->Get<Button>()); }},
        {"switched off", [&] { Pot().GetInChildren<UICookingMinigame>()->SetEnabled(false); }},
        {"destroyed", [&] { Destroy(Pot().GetInChildren<UICookingMinigame>()->sceneObject()); }},
        {"the island is left", [&] { Game::Instance().SetCurrentLevel(Data<GameLevel>("LEVEL.02")); }},
    };
    for (const auto& [how, end] : Ends) {
        // Tops the berries up to 3, just one bowl, so that a single hit uses up the food. Ends
        // that cook nothing leave the 3, and the next round adds none.
        Give("Berry", 3 - Owned("Berry"));
        Visit(Away);
        Visit(AtPot);
        EXPECT_TRUE(areBoardsSeen()) << how;
        Cook();
        EXPECT_FALSE(areBoardsSeen()) << how;
        end();
        EXPECT_FALSE(areBoardsSeen()) << "not before the usual view: " << how;
        player.Run(1.5);
        EXPECT_TRUE(areBoardsSeen()) << how;
        // Only a new start brings back the minigame that this end has destroyed.
        if (how == std::string_view("destroyed")) player.Restart();
    }
}

TEST_F(CookingPot, IsNotPointedAtWhileThePlayerCooks) {
    Give("Berry", 3);
    Visit(AtPot);
    Game::Instance().AidArrow()->SetCurrentTarget(Pot().PotTransform());
    Cook();
    player.Run(0.5);
    EXPECT_EQ(Game::Instance().AidArrow()->sceneObject().Find("Mark")->LocalScale().x, 0);
}

TEST_F(CookingPot, FeedsTheHungryMealByMealThroughAnyEnd) {
    BringLily();
    // Nine berries give one tart and one bowl, so the order in which they are eaten can be told
    // apart.
    Give("Berry", 9);
    Visit(AtPot);
    Cook();
    TapAt(Green);
    TapAt(Green);
    player.Run(2);
    EXPECT_EQ(Pot().MealsCount(), 2);
    TheCrew().SetEnergy(0.81f);
    player.Run(4);
    EXPECT_EQ(Pot().MealsCount(), 2) << "nobody is hungry";

    TheCrew().SetEnergy(0.1f);
    // Stops at the frame in which a meal leaves the tray, before it has any effect on the energy.
    // The limit of 1200 frames keeps the test from hanging if nobody comes to eat.
    for (int frame = 0; Pot().MealsCount() == 2 && frame < 1200; ++frame) player.Frame();
    EXPECT_EQ(Ready("BerryTart"), 0) << "the more nourishing first";
    EXPECT_NEAR(TheCrew().Energy(), 0.1f, 0.001f);
    // A meal counts as eaten only when its energy has arrived. Until then a restart has to put it
    // back on the tray, or the crew would lose it unfed.
    player.Restart();
    EXPECT_EQ(Ready("BerryTart"), 1) << "quit with the tart in the air";

    for (int frame = 0; TheCrew().Energy() < 0.5f && frame < 1200; ++frame) player.Frame();
    EXPECT_NEAR(TheCrew().Energy(), 1, 0.001f) << "more than one stage does not fit in";
    player.Run(3);
    EXPECT_EQ(Ready("BerryBowl"), 1) << "that was enough";
    EXPECT_FALSE(TheCrew().CrewmateAIs()[0]->NeedToEat());
    player.Restart();
    EXPECT_EQ(Pot().MealsCount(), 1);
    EXPECT_NEAR(TheCrew().Energy(), 1, 0.001f);
}

TEST_F(CookingPot, ServesWhatSuitsTheCrewBest) {
    BringLily();
    CrewmateAI& lily = *TheCrew().CrewmateAIs()[0];
    lily.SetEnabled(false);    // it eats only when the test says so
    for (const char* meal : {"BerryBowl", "BerryTart", "CocoCup", "SunsetSalad", "MushroomSkewer"}) {
        // Each round adds the ingredients of one meal and calls the success directly, without the
        // bar, until one meal of every kind is on the tray.
        for (const auto& line : Meal(meal)->Ingredients()) Belongings().AddItems(line.Data(), line.Count());
        Pot().MinigameSuccessAnimation();
    }
    EXPECT_EQ(TheCrew().EnergyMaxStage(), 3) << "the best meal so far opens its stage";
    // The order of the cases matters, since there is one meal of each kind. At 0.2 the tart goes
    // first, then the bowl, which adds 0.5, and then the cocoa, which adds 1. The skewer is left
    // for the end, where 2.5 can rise no further than the maximum of 3.
    struct {
        float energy;
        const char* meal;
        float energyAfter;
    } Cases[] = {
        {1.1f, "SunsetSalad", 2.01f}, {0.2f, "BerryTart", 1.01f},  {0.2f, "BerryBowl", 0.7f},
        {0.2f, "CocoCup", 1.2f},      {2.5f, "MushroomSkewer", 3},
    };
    for (const auto& c : Cases) {
        TheCrew().SetEnergy(c.energy);
        const SequenceHandle eating = Pot().Feed(lily);
        // The meal leaves the tray as soon as Feed is called, while the energy follows when the
        // sequence has ended.
        EXPECT_EQ(Ready(c.meal), 0) << c.meal << " at " << c.energy;
        player.Run(1.6);
        EXPECT_FALSE(eating.IsRunning());
        EXPECT_NEAR(TheCrew().Energy(), c.energyAfter, 0.001f) << c.meal;
    }
    EXPECT_EQ(Pot().MealsCount(), 0);
}

TEST_F(CookingPot, KeepsEachMealInItsPlace) {
    const auto places = [] {
        std::vector<Vector3> places;
        for (const PoolableObject* meal : Pot().AllInChildren<PoolableObject>()) {
            places.push_back(meal->sceneObject().Position());
        }
        return places;
    };
    Pot().AddAllMeals();
    EXPECT_EQ(Pot().MealsCount(), 12);
    EXPECT_TRUE(Pot().IsFull());
    player.Run(1.5);
    const std::vector<Vector3> full = places();
    Give("Berry", 6);
    EXPECT_FALSE(Pot().GetCurrentRecipe()) << "there is no room";
    // Three of the first kind go, and those in places 1 to 3 are the ones that leave. Nine remain:
    // the first stays in place 0, and the others keep 4 to 11, so places()[1] is full[4] and
    // places()[8] is full[11]. After the restart this holds only if the places are saved, and not
    // just the counts.
    Pot().RemoveMeals(Pot().MealsData().Item(0).Data(), 3);
    player.Restart();
    ASSERT_EQ(places().size(), 9u);
    EXPECT_EQ(places()[0], full[0]);
    EXPECT_EQ(places()[1], full[4]) << "there is a gap behind it";
    EXPECT_EQ(places()[8], full[11]);

    const auto kettle = Data<CardData>("CARD.BigKettle");
    Pot().SetUpgradeRank(kettle, 3);
    EXPECT_EQ(Pot().MealsCount(), 9);
    player.Run(0.1);
    EXPECT_EQ(places()[8], full[11]) << "the larger tray begins at the same place";
    Pot().AddAllMeals();
    EXPECT_EQ(Pot().MealsCount(), 20);
    // Of the 20 meals only as many remain as the smaller tray has places, so lowering the rank is
    // the one step here that discards meals.
    Pot().SetUpgradeRank(kettle, 1);
    EXPECT_EQ(Pot().MealsCount(), 12) << "what has no place on a smaller tray is gone";
}

TEST_F(CookingPot, HasRoomForTheCrew) {
    // Places that the crew cannot stand on would leave crewmates unable to rest or eat, so each
    // one is looked up on the navigation ground.
    for (const auto& group : {Pot().RestingNavPositionGroup(), Pot().EatingNavPositionGroup()}) {
        for (const Ref<SceneObject>& place : group->Positions()) {
            NavigationHit hit;
            EXPECT_TRUE(
                Navigation::Instance().SamplePosition(place->Position(), hit, NavigatorSize::Small, false, 0.1f))
                << place->Path();
        }
    }
}
