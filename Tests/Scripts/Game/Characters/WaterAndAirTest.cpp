/*
 * Walks, swims and glides a body over the edges of the islands and checks where it ends up, how
 * long it was in water or air and what that cost in stamina. Traveller wraps the steps: it changes
 * the level, hands out the cards for the skills, puts the body down and steers it to a goal frame
 * by frame. Head does not lift the thumb when it returns, so a test that wants the body to rest
 * has to call Lift itself.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Control.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/ParagliderCharacter.h"
#include "Scripts/Game/Characters/StaminaCharacter.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Tests/Scripts/Game/Player/Outings.h"
#include "Tests/Scripts/Game/Player/Sight.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Kit at places where the land ends.
class Traveller : public Thumb {
public:
    CrewmateCharacter& Body() const { return *Game::Instance().Player()->Character(); }
    bool IsSwimming() const { return Body().CharacterAnimation()->IsSwimming(); }
    bool IsGliding() const { return Body().ParagliderCharacter()->IsParagliding(); }
    float Stamina() const { return Body().StaminaCharacter()->Stamina(); }
    bool IsBarShown() const { return Body().sceneObject().Find("Stamina/Board")->IsActive(); }

    void Learn(const char* card) { Belongings().AddCards(GameResources::Instance().GetData<CardData>(card), 1); }
    void Sail(const char* level) {
        Game::Instance().SetUnlockedExpeditionLevelCount(4);
        Game::Instance().SetCurrentLevel(GameResources::Instance().GetData<GameLevel>(level));
        Run(1);
    }
    void StandAt(Vector3 place) {
        Body().Navigator()->WarpTo(place, Math::Unturned, false);
        Run(0.5);
    }
    void CloseWhateverOpens() {
        // Ten seconds of game time, with a tap on the first button every half second as long as
        // something keeps a cutscene from starting. That also deals with screens that open one
        // after another.
        for (double end = Time::Now() + 10; Time::Now() < end; Run(0.5)) {
            if (!Cutscene::CanStart()) Tap(*Sight::Buttons().at(0));
        }
    }
    /// Straight there, whatever lies between. Returns how long it swam and glided.
    float Head(Vector2 goal, double seconds) {
        int frames = 0;
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            // Aims anew each frame, so sliding along an obstacle does not spoil the course. Height
            // is left out: the way ends within 0.3 units of the goal on the map, or when the
            // seconds are over.
            const Vector2 way = goal - Vector2(Place().x, Place().z);
            if (glm::length(way) < 0.3f) break;
            Push(glm::normalize(way));
            // Adds 1 for a frame in water or air. 90 such frames make 1.5 seconds, and a result of
            // exactly 0 means not a single one.
            frames += IsSwimming() || IsGliding();
        }
        return float(frames) / 60;
    }
};

class Beyond : public testing::TestWithParam<Outing> {};

TEST_P(Beyond, AreChestsFromWhichOneGetsHome) {
    const auto& [name, level, card, edge, place, home] = GetParam();
    Traveller kit;
    kit.Sail(level);
    kit.Learn("CARD.Swimming");
    kit.Learn("CARD.Gliding");
    GameLevel::Current()->UnlockAll(false);
    kit.Run(2);
    const auto& chests = GameLevel::Current()->Pieces<ChestInteractable>();
    // Takes the chest nearest to the place on the map, height aside. The level must have at least
    // one, or there is nothing to dereference.
    const auto chest = *std::ranges::min_element(chests, {}, [&](const auto& piece) {
        const Vector3 at = piece->sceneObject().Position();
        return glm::distance(Vector2(at.x, at.z), place);
    });
    const auto isAtHome = [&] {
        NavigationPath path;
        // Home is the origin, and being there means that a complete path leads to it. Beside the
        // chest there must be none, or the outing could have been done on foot.
        Navigation::Instance().CalculatePath(kit.Place(), Vector3(0), path, NavigatorSize::Small, false);
        return path.status == NavigationPathStatus::Complete;
    };
    kit.StandAt(edge);
    EXPECT_GT(kit.Head(place, 8), 0.2f);
    EXPECT_TRUE(chest->AlreadyOpen()) << "stopped at " << kit.Place().x << ", " << kit.Place().z;
    EXPECT_FALSE(isAtHome());
    kit.Lift();
    kit.CloseWhateverOpens();
    EXPECT_GT(kit.Head(home, 8), 0.2f);
    kit.Lift();
    kit.Run(1);
    EXPECT_TRUE(isAtHome()) << "stopped at " << kit.Place().x << ", " << kit.Place().z;
}

// The outing's name becomes part of the test's name, so it has to be unique and made of letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Everywhere, Beyond, testing::ValuesIn(Outings),
                         [](const auto& info) { return std::string(info.param.name); });

const Vector3 Beach(-24, 0, 2);
const Vector2 Islet(-26, 11);    // beyond the strait

TEST(Water, KeepsThoseOnLandWhoCannotSwim) {
    Traveller kit;
    kit.StandAt(Beach);
    EXPECT_EQ(kit.Head(Islet, 4), 0);
    // The islet lies at z = 11, so stopping short of 6 means that the strait was not crossed.
    EXPECT_LT(kit.Place().z, 6);
    EXPECT_GT(kit.Place().y, -1);
    kit.StandAt({-2, 0, -15.4f});
    kit.Head({-6, -11.4f}, 2);
    EXPECT_GT(kit.Place().y, -1) << "in the mouth of a cove";
}

TEST(Water, KeepsEverybodyOnLandWhereNobodyCouldClimbOut) {
    Traveller kit;
    // The skill is there, so at the places below it is the shore itself that has to hold the body
    // back.
    kit.Learn("CARD.Swimming");
    const struct {
        const char* level;
        Vector3 from;
        Vector2 goal;
    } Shores[] = {
        {"LEVEL.Hub", {24, 0, 2}, {40, 2}},
        {"LEVEL.Hub", {0, 0, -22}, {10, -22}},    // from the pier
        {"LEVEL.03", {28, 0, -3}, {34, 14}},      // round the cliff and its gates
    };
    for (const auto& [level, from, goal] : Shores) {
        kit.Sail(level);
        kit.StandAt(from);
        EXPECT_EQ(kit.Head(goal, 4), 0) << level << " from " << from.x << ", " << from.z;
        EXPECT_GT(kit.Place().y, -1);
    }
}

TEST(Water, CarriesSwimmersToTheIsletAndBackForSomeStamina) {
    Traveller kit;
    kit.Learn("CARD.Swimming");
    kit.StandAt(Beach);
    const float there = kit.Head(Islet, 5);
    EXPECT_GT(there, 0.2f);
    EXPECT_GT(kit.Place().z, 10);
    EXPECT_FALSE(kit.IsSwimming());
    // Read before any rest, as stamina refills: 1.5 seconds in the water would leave 3.5 of 5.
    EXPECT_NEAR(kit.Stamina(), 5 - there, 0.05f) << "a unit a second";
    EXPECT_TRUE(kit.IsBarShown());
    kit.Lift();
    kit.Run(3);
    EXPECT_EQ(kit.Stamina(), 5);
    EXPECT_FALSE(kit.IsBarShown());
    EXPECT_GT(kit.Head({Beach.x, Beach.z}, 5), 0.2f);
    EXPECT_LT(kit.Place().z, 3);
}

TEST(Water, GivesTheDrownedBackToTheShore) {
    Traveller kit;
    kit.Learn("CARD.Swimming");
    kit.StandAt(Beach);
    kit.Head({-25, 3}, 1);
    // The goal is too far to reach. Stamina of 5 lasts five seconds, and the other half second
    // passes while the screen goes dark.
    EXPECT_NEAR(kit.Head({-60, 3}, 12), 5.5, 0.2) << "until its stamina is gone and the screen black";
    kit.Lift();
    kit.Run(2);
    EXPECT_GT(kit.Place().y, -1) << "at " << kit.Place().x << ", " << kit.Place().z;
    EXPECT_GT(kit.Place().x, -30) << "back where it left the land";
    EXPECT_FALSE(kit.IsSwimming());
    EXPECT_EQ(kit.Stamina(), 5);
    const Vector3 shore = kit.Place();
    kit.Head({-18, -3}, 1);
    EXPECT_GT(glm::distance(kit.Place(), shore), 4) << "and can go on";
}

TEST(Air, CarriesGlidersFromTheSummitToTheNeedle) {
    Traveller kit;
    kit.Sail("LEVEL.04");
    kit.StandAt({16, 10, 38});
    kit.Learn("CARD.Gliding");
    const float flight = kit.Head({35, 38}, 6);
    EXPECT_NEAR(flight, 3.5f, 0.5f);
    EXPECT_TRUE(kit.IsGliding());
    EXPECT_NEAR(kit.Stamina(), 5 - flight, 0.05f);
    // At half a unit a second, 3.5 seconds of gliding take 1.75 off the summit's 10 and leave
    // 8.25, still above the ground beside the chest.
    EXPECT_GT(kit.Place().y, 7.7f);
    kit.Lift();
    kit.Run(0.5);
    EXPECT_FALSE(kit.IsGliding());
    EXPECT_NEAR(kit.Place().y, 7.5f, 0.3f) << "beside the chest";
}

TEST(Air, GivesWhoeverFallsBehindTheMountainBackToTheSummit) {
    Traveller kit;
    kit.Learn("CARD.Swimming");
    kit.Sail("LEVEL.04");
    kit.StandAt({8, 10, 38});
    kit.Head({8, 44.5f}, 3);
    kit.Lift();
    kit.Run(2);
    // It has to be at the foot of the mountain by now, or the last check could pass without a
    // fall.
    ASSERT_NEAR(kit.Place().y, 0, 0.3f);
    kit.Head({14, 44.3f}, 2);
    kit.Head({8, 90}, 9);
    kit.Lift();
    kit.Run(2);
    // The summit counts as the place to return to, not the foot from which it swam out.
    EXPECT_NEAR(kit.Place().y, 10, 0.3f) << "at " << kit.Place().x << ", " << kit.Place().z;
}

TEST(Air, EndsOnTheGroundAlsoForThoseWhoGoOnWalking) {
    Traveller kit;
    kit.Learn("CARD.Gliding");
    // Warped directly, as StandAt would let half a second pass, in which the body could sink
    // before Head begins to count.
    kit.Body().Navigator()->WarpTo({-5, 2.1f, 0}, Math::Unturned, false);
    EXPECT_NEAR(kit.Head({5, 0}, 5) + kit.Head({-5, 0}, 5) + kit.Head({5, 0}, 5), 4.2f, 0.3f) << "half a unit a second";
    EXPECT_GT(kit.Stamina(), 0.5f);
    EXPECT_FALSE(kit.IsGliding());
}

TEST(Air, NobodyStaysInItWhoseBodyThePlayerLeaves) {
    Traveller kit;
    kit.Learn("CARD.Gliding");
    kit.Learn("CARD.Lily");
    kit.Sail("LEVEL.04");
    Crew& crew = TheCrew();
    const auto lily = GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
    lily->SetInParty(true);
    crew.ApplyParty();
    kit.Run(0.5);
    kit.StandAt({16, 10, 38});
    crew.SetEnergy(3);
    // Kept here because kit.Body() answers with Lily's body after the change.
    CrewmateCharacter& body = kit.Body();
    ASSERT_GT(kit.Head({35, 40}, 1.5), 0.3f);
    crew.SetControlledCrewmate(lily);
    crew.ApplyParty();
    kit.Run(2);
    EXPECT_FALSE(body.ParagliderCharacter()->IsParagliding());
    EXPECT_TRUE(body.Navigator()->IsGrounded());
    EXPECT_NEAR(body.Navigator()->ActualMoveSpeed(), 4 * crew.EnergyStatsMultiplier(), 0.1f)
        << "as the rest of the crew";
    EXPECT_FALSE(body.sceneObject().Find("Stamina/Board")->IsActive());

    kit.Lift();
    // By now this moves Lily, whom the player controls, and not the body left behind.
    kit.StandAt({0, 0, 0});
    crew.SetControlledCrewmate(body.Data());
    crew.ApplyParty();
    kit.Run(1);
    EXPECT_NEAR(body.Navigator()->MoveSpeed(), 6, 0.1f) << "as fast as before";
}

}    // namespace
