/*
 * Checks that changing the party, or the body the player controls, at an awkward moment leaves the
 * world in order. The wishes are first set on the crewmates and the Crew, then ApplyParty is
 * called, and the game runs on before bodies and places are looked at. One test does this forty
 * times after random waits, the other while a crewmate rides a lift.
 */
#include "Engine/Core/Random.h"
#include "Engine/Physics/CharacterController.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

// Sends in as many new visitors as the group has positions; a single place still reserved makes
// one Add fail. The visitors are not removed, so a group can be asked once. One without positions
// counts as free.
bool IsFree(NavigationPositionGroup& group) {
    return std::ranges::all_of(group.Positions(), [&group](const auto&) {
        SceneObject& visitor = SceneObject::Create("Visitor");
        visitor.Add<CharacterController>();
        NavigationPositionGroup::INavigatorInfo place;
        return group.Add(visitor.Add<CharacterControllerNavigator>(), place);
    });
}

}    // namespace

TEST(PartyChanges, InTheMiddleOfAnythingLeaveNothingReserved) {
    Thumb player;
    Crew& crew = TheCrew();
    for (const char* name : {"Lily", "Troy", "Nate", "Andy", "John", "Marvin"}) {
        const auto crewmate = GameResources::Instance().GetData<CrewmateData>(std::string("CREW.") + name);
        Belongings().AddCards(crewmate->Card(), 1);
    }
    const GameLevel& island = *GameLevel::Current();
    for (const auto& tile : island.Tiles()) tile->PlayUnlock(true);
    const auto kit = crew.ControlledCrewmate();
    for (int i = 0; i < 40; ++i) {
        // The upper bound is left out, so this draws 0, 1 or 2 and about two crewmates in three
        // join.
        for (const auto& crewmate : crew.Crewmates()) crewmate->SetInParty(Random::Range(0, 3) > 0);
        crew.SetControlledCrewmate(crew.Crewmates()[std::size_t(Random::Range(0, int(crew.Crewmates().size())))]);
        crew.ApplyParty();
        player.Run(Random::Range(0.01f, 6.0f));
    }
    // Even with nobody in the party the controlled crewmate keeps a body, so one character has to
    // remain.
    for (const auto& crewmate : crew.Crewmates()) crewmate->SetInParty(false);
    crew.SetControlledCrewmate(kit);
    crew.ApplyParty();
    player.Run(1);
    EXPECT_EQ(Game::Instance().AllInChildren<CrewmateCharacter>().size(), 1u);
    for (const auto& factory : island.Pieces<Factory>()) EXPECT_FALSE(factory->WorkingCrewmateAI());
    for (auto* group : island.AllInChildren<NavigationPositionGroup>(true)) {
        EXPECT_TRUE(IsFree(*group)) << group->sceneObject().Path();
    }
}

TEST(PartyChanges, TakeWhoeverThePlayerBecomesOffTheLift) {
    Thumb player;
    Game& game = Game::Instance();
    Crew& crew = TheCrew();
    const auto lily = GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
    Belongings().AddCards(lily->Card(), 1);
    game.SetUnlockedExpeditionLevelCount(4);
    game.SetCurrentLevel(GameResources::Instance().GetData<GameLevel>("LEVEL.04"));
    player.Run(1);
    GameLevel::Current()->UnlockAll(false);
    lily->SetInParty(true);
    crew.ApplyParty();
    player.Run(3);

    CrewmateCharacter& body = *lily->InstantiatedCharacter();
    CharacterControllerNavigator& navigator = *body.Navigator();
    navigator.WarpTo({-5, 0, 24}, Math::Unturned, true);
    for (double end = Time::Now() + 10; Time::Now() < end && body.sceneObject().Position().y < 2; player.Frame()) {
        // The order to walk is repeated as long as the AI is on. Once it goes off on the lift, the
        // loop just waits until the body is above 2 or ten seconds are over.
        if (body.AI()->IsEnabled()) navigator.MoveTo({0, 10, 38}, true);
    }
    ASSERT_FALSE(body.AI()->IsEnabled()) << "on its way up";
    crew.SetControlledCrewmate(lily);
    crew.ApplyParty();
    player.Run(10);
    // The AI is off both on the lift and under the player's control, so the place checked next is
    // what tells the two apart.
    EXPECT_FALSE(body.AI()->IsEnabled());
    EXPECT_LT(glm::length(player.Place()), 1) << "where the player stood";
}
