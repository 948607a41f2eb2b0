/*
 * Follows one nest through two rounds: a bird lands, flees from the player but not from a
 * crewmate, and leaves eggs that can be taken once. The steps depend on each other, because each
 * warp also lets a second pass in which the nest can react.
 */
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Interactable/BirdNestInteractable.h"
#include "Tests/Scripts/Game/TestGame.h"

TEST(BirdNest, GivesItsEggsToThePlayerOnceTheBirdHasFled) {
    TestGame game;
    game.Run(0.5);
    const Vector3 place(12, 0, 0);
    const auto nest = Instantiate(Content::Load<SceneObject>("Nodes/Nest"), place, Math::Unturned)
                          .GetInChildren<BirdNestInteractable>();
    SceneObject& parent = game.Game().sceneObject();
    const auto warp = [&](Vector3 to) {
        CharacterControllerNavigator& navigator = *game.Game().Player()->Character()->Navigator();
        navigator.WarpTo(to, navigator.Rotation(), false);
        game.Run(1);
    };
    const auto eggs = [&] { return Belongings().Items().GetDataCount(game.Data<ItemData>("ITEM.Egg")); };

    // The two waits enclose the landing, which ends between 3.6 and 3.8 seconds after the nest
    // appears.
    game.Run(3.6);
    EXPECT_FALSE(nest->IsBirdInNest()) << "it is still landing";
    game.Run(0.2);
    EXPECT_TRUE(nest->IsBirdInNest());
    game.Data<CrewmateData>("CREW.Lily")->InstantSpawnCharacter(place - Vector3(0, 0, 1), Math::Unturned, &parent);
    game.Run(1);
    EXPECT_TRUE(nest->IsBirdInNest()) << "it knows the crew";

    // From 2.5 away the player scares the bird but cannot reach the eggs; from 1 away they are
    // taken.
    warp(place + Vector3(0, 0, 2.5f));
    EXPECT_FALSE(nest->IsBirdInNest());
    EXPECT_EQ(eggs(), 0);
    warp(place + Vector3(0, 0, 1));
    EXPECT_EQ(eggs(), 3);

    warp(Vector3(0));
    warp(place + Vector3(0, 0, 1));
    EXPECT_EQ(eggs(), 3) << "there are no others yet";
    warp(Vector3(0));
    // Long enough for another bird to settle; its three eggs bring the count from 3 to 6.
    game.Run(65);
    EXPECT_TRUE(nest->IsBirdInNest());
    warp(place + Vector3(0, 0, 2.5f));
    warp(place + Vector3(0, 0, 1));
    EXPECT_EQ(eggs(), 6);
}
