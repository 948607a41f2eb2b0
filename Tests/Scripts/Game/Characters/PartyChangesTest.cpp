#include "Engine/Core/Random.h"
#include "Engine/Physics/CharacterController.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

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
    Crew& crew = *Game::Instance().Crew();
    for (const char* name : {"Lily", "Troy", "Nate", "Andy", "John", "Marvin"}) {
        const auto crewmate = GameResources::Instance().GetData<CrewmateData>(std::string("CREW.") + name);
        Game::Instance().Player()->Inventory().AddCards(crewmate->Card(), 1);
    }
    const GameLevel& island = *GameLevel::Current();
    for (const auto& tile : island.Tiles()) tile->PlayUnlock(true);
    const auto kit = crew.ControlledCrewmate();
    for (int i = 0; i < 40; ++i) {
        for (const auto& crewmate : crew.Crewmates()) crewmate->SetInParty(Random::Range(0, 3) > 0);
        crew.SetControlledCrewmate(crew.Crewmates()[std::size_t(Random::Range(0, int(crew.Crewmates().size())))]);
        crew.ApplyParty();
        player.Run(Random::Range(0.01f, 6.0f));
    }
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
