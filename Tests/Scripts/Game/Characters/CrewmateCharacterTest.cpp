/*
 * Checks what the player's body does with its hands and head: how tool rank scales its power, how
 * often each action lands a hit, which targets its range holds and whom its head follows. Every
 * test builds its own TestGame and works on the player's character in it. Power and tool are read
 * straight after a change, while hits, targets and head tracking are read after the game has run
 * on.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"

#include "Engine/Physics/Colliders.h"
#include "Plugins/TavrikTech/Animations/CharacterHeadAnimation.h"
#include "Scripts/Game/Characters/ActionRange.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

using Action = CrewmateCharacter::Action;

TEST(Body, BetterToolsHitHarder) {
    TestGame game;
    CrewmateCharacter& kit = *game.Game().Player()->Character();
    const auto pickaxe = game.Data<CardData>("CARD.Pickaxe");
    // Indexed by rank, so the entry at 0 is a filler. Rank 1 leaves the bare power, rank 3 makes
    // it two and a half times as large.
    const float ByRank[] = {1, 1, 1.5f, 2.5f};
    kit.SetCurrentAction(Action::Mining);
    const float bare = kit.GetCurrentActionPower();
    PlayerInventory& inventory = Belongings();
    for (int rank = 1; rank < 4; ++rank) {
        inventory.AddGold(1000);
        inventory.AddCards(pickaxe, 10);    // the first of them unlocks it
        // The first round must be refused in spite of the gold and cards just given, and the power
        // then stays at the bare value.
        EXPECT_EQ(inventory.UpgradeCard(pickaxe), rank > 1);
        EXPECT_FLOAT_EQ(kit.GetCurrentActionPower(), bare * ByRank[rank]) << rank;
    }
}

TEST(Body, SwingsUntilItIsToldToStop) {
    TestGame game;
    game.Run(0.5);
    CrewmateCharacter& kit = *game.Game().Player()->Character();
    int hits = 0;
    kit.ActionAnimationHit.Add(&kit, [&hits](CrewmateCharacter&) { ++hits; });
    struct Case {
        Action action;
        const char* tool;
        int hitsInTenSeconds;
    };
    for (const auto& [action, tool, expected] : {Case{Action::Mining, "Pickaxe", 13}, {Action::WoodCutting, "Axe", 13},
                                                 {Action::TreeShaking, "", 13}, {Action::Build, "Hammer", 34},
                                                 {Action::Factoring, "", 1}}) {
        hits = 0;
        kit.SetCurrentAction(action);
        EXPECT_EQ(kit.CurrentTool() ? kit.CurrentTool()->Name() : "", tool);
        game.Run(10);
        // Ten seconds may cut a swing at either end, hence the tolerance of one. 13 hits mean one
        // about every 0.77 seconds; Factoring may give 0 to 2, which shows that it does not keep
        // repeating.
        EXPECT_NEAR(hits, expected, 1) << EnumName(action);
    }
    kit.SetCurrentAction(Action::None);
    EXPECT_FALSE(kit.CurrentTool());
    hits = 0;
    game.Run(8);
    EXPECT_EQ(hits, 0);
}

TEST(Body, KnowsWhatItsHandsReach) {
    TestGame game;
    game.Run(0.5);
    CrewmateCharacter& kit = *game.Game().Player()->Character();
    game.Write("Tree", R"({ "SphereCollider": { "radius": 0.5, "isTrigger": true }, "ActionRangeTarget": {} })");
    const Vector3 ahead = kit.sceneObject().Position() + Vector3(0, 0.5f, 1);
    SceneObject& tree = Instantiate(Content::Load<SceneObject>("Tree"), ahead, Quaternion(1, 0, 0, 0));
    const auto reached = [&] {
        game.Frames(2);
        return kit.ActionRange()->Targets().size();
    };
    EXPECT_EQ(reached(), 1u);
    // Nothing moves here: the range has to forget the tree when switched off and find it again
    // where it stands when switched on.
    kit.ActionRange()->SetEnabled(false);
    EXPECT_EQ(reached(), 0u);
    kit.ActionRange()->SetEnabled(true);
    EXPECT_EQ(reached(), 1u);
    tree.SetPosition(ahead + Vector3(0, 0, 5));
    EXPECT_EQ(reached(), 0u);
    tree.SetPosition(ahead);
    EXPECT_EQ(reached(), 1u);
    Destroy(tree);
    EXPECT_EQ(reached(), 0u);
}

TEST(Body, LooksAtWhoeverStandsBeforeItExceptInScenes) {
    TestGame game;
    CrewmateCharacter& kit = *game.Game().Player()->Character();
    const auto head = kit.GetInChildren<CharacterHeadAnimation>();
    const auto put = [&](const char* name, Vector3 from) {
        const Vector3 place = kit.sceneObject().ToWorld(from);
        return game.Data<CrewmateData>(name)->InstantSpawnCharacter(place, Math::Unturned, &game.Game().sceneObject());
    };
    const auto lily = put("CREW.Lily", {0.5f, 0, 3}), troy = put("CREW.Troy", {-1.5f, 0, 0});
    const auto looksAt = [&](const Ref<CrewmateCharacter>& other) {
        // The target may be a part of a body rather than its root, hence IsIn. Having no target
        // counts as not looking.
        const Ref<SceneObject>& target = head->HeadTrackingTarget();
        return other && target && target->IsIn(other->sceneObject());
    };
    game.Run(4);
    // Troy is closer, 1.5 units against 3, but stands to the side, so distance alone must not
    // decide.
    EXPECT_TRUE(looksAt(lily));
    GameUI::Instance().SetCinematicMode(true, true);
    game.Run(3);
    EXPECT_FALSE(head->HeadTrackingTarget());
    GameUI::Instance().SetCinematicMode(false, true);
    lily->sceneObject().SetActive(false);
    game.Run(2);
    EXPECT_TRUE(looksAt(troy));
}

}    // namespace
