/*
 * Follows the crew through a whole game: who is in it, who sails in the party, who has a body in
 * the world and who leads. Changes are made on the crewmates' data and the crew, and take effect
 * through ApplyParty, a restart or a trip. The tests then compare the data with the bodies and
 * their AIs, mostly after letting the game run, since bodies fade in and out. Many of them restart
 * or travel again to see that the saved state agrees with the live one.
 */
#include <set>

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Colliders.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Animations/CharacterHeadAnimation.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/ActionRange.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Interactable/CrewmateInteractable.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

using Action = CrewmateCharacter::Action;

/// Lets them join, and sails with them.
void TakeAlong(TestGame& game, const std::vector<std::string>& names) {
    // The card makes somebody a member of the crew, and the flag asks for a place in the party.
    // The restart then builds the bodies from both, so references to objects of the level should
    // be fetched after this call.
    for (const std::string& name : names) {
        const auto crewmate = game.Data<CrewmateData>("CREW." + name);
        Belongings().AddCards(crewmate->Card(), 1);
        crewmate->SetInParty(true);
    }
    game.Restart();
}

std::vector<std::string> Party() {
    std::vector<std::string> names;
    for (const auto& crewmate : TheCrew().PartyCrewmates()) names.push_back(crewmate->DisplayName());
    return names;
}

TEST(Crew, PartyStandsInTwoRowsBehindThePlayer) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy", "Nate", "John", "Andy"});
    ::Crew& crew = TheCrew();
    std::vector<Vector3> places;
    for (const auto& ai : crew.CrewmateAIs()) {
        places.push_back(ai->sceneObject().Position());
        EXPECT_TRUE(ai->IsActive());
    }
    // Two stand one step behind at x -0.5 and 0.5, then three stand two steps behind at -1, 0 and
    // 1. Kit leads and has no place in these rows.
    EXPECT_EQ(places, (std::vector<Vector3>{{-0.5f, 0, -1}, {0.5f, 0, -1}, {-1, 0, -2}, {0, 0, -2}, {1, 0, -2}}));
    game.Game().SetUnlockedExpeditionLevelCount(3);
    game.TravelTo("02");
    EXPECT_FALSE(game.Data<CrewmateData>("CREW.Lily")->InstantiatedCharacter()) << "all work there is done";
}

TEST(Crew, ComesBackAsItWasSaved) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy"});
    // The limit goes up before the energy, which is cut to it: in the test of damaged saves below,
    // 1e30 comes back as 1.
    TheCrew().SetEnergyMaxStage(3);
    TheCrew().SetEnergy(2.5f);
    TheCrew().SetControlledCrewmate(game.Data<CrewmateData>("CREW.Troy"));
    game.Restart();
    // Troy leads, yet the party keeps its order.
    EXPECT_EQ(Party(), (std::vector<std::string>{"Kit", "Lily", "Troy"}));
    EXPECT_EQ(game.Game().Player()->Character()->Data()->DisplayName(), "Troy");
    EXPECT_EQ(TheCrew().Energy(), 2.5f);
    EXPECT_EQ(TheCrew().EnergyMaxStage(), 3);
}

TEST(Crew, CanBeLedByAnybodyWhateverEnergyADamagedSaveNames) {
    // Too much is cut to the upper limit of 1, while a negative value and one that is no number
    // become 0. In all three cases the rest of the save must still be read, so Lily leads.
    for (const std::string energy : {"1e30", "-1e30", "\"NaN\""}) {
        TestGame game(R"({ "Crew": { "Energy": )" + energy + R"(, "ControlledCharacter": { "_dataId": "CREW.Lily" },
            "Crewmates": { "_rows": [{ "DataIdReference": { "_dataId": "CREW.Lily" }, "InParty": true }] } } })");
        EXPECT_EQ(game.Game().Player()->Character()->Data()->DisplayName(), "Lily");
        EXPECT_EQ(TheCrew().Energy(), energy == "1e30" ? 1 : 0);
    }
}

TEST(Crew, SixSailAndTheLeaderIsOneOfThem) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy", "Nate", "John", "Andy", "Marvin", "Hazel"});
    // Kit and the seven named make eight who want to sail, and six places are filled.
    EXPECT_EQ(Party().size(), 6u);
    TheCrew().SetControlledCrewmate(game.Data<CrewmateData>("CREW.Hazel"));
    game.Restart();
    EXPECT_EQ(Party().size(), 6u);
    // Hazel was named last and found no place before; as the leader she gets one at the cost of
    // another, so the size stays at six.
    EXPECT_EQ(Party().back(), "Hazel");
}

TEST(Crew, WhoeverIsWonAtHomeAppearsThereAndGetsToWork) {
    TestGame game;
    const auto lily = game.Data<CrewmateData>("CREW.Lily"), troy = game.Data<CrewmateData>("CREW.Troy");
    Belongings().AddCards(lily->Card(), 1);
    EXPECT_FALSE(lily->InstantiatedCharacter()) << "on an island she is only in the crew";
    game.TravelTo("Hub");
    Belongings().AddCards(troy->Card(), 1);
    // At home the body appears together with the card, but its AI waits until the fade is over.
    ASSERT_TRUE(troy->InstantiatedCharacter());
    CrewmateAI& ai = *troy->InstantiatedCharacter()->AI();
    EXPECT_FALSE(ai.IsEnabled()) << "he still fades in";
    game.Run(0.3);
    EXPECT_TRUE(ai.IsEnabled());
    EXPECT_EQ(TheCrew().CrewmateAIs().size(), 2u);

    const SequenceHandle fade = troy->UnspawnCharacter();
    // The data lets go of the body at once, while the body itself lives on until its fade has
    // ended.
    EXPECT_FALSE(troy->InstantiatedCharacter());
    EXPECT_TRUE(ai.IsAlive());
    game.Run(0.3);
    EXPECT_FALSE(fade.IsRunning());
    // The list keeps the entry of a destroyed AI, so whoever walks through it has to expect empty
    // references.
    EXPECT_FALSE(TheCrew().CrewmateAIs().at(1)) << "he is gone";
}

TEST(Crew, ChangesItsPartyOnTheIsland) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy", "Andy", "John", "Nate", "Marvin"});
    ::Crew& crew = TheCrew();
    const auto of = [&game](const char* name) { return game.Data<CrewmateData>(std::string("CREW.") + name); };
    // The names of those at work. An AI that is switched off shows up as "idle" and so spoils the
    // comparison.
    const auto workers = [&crew] {
        std::set<std::string> names;
        for (const auto& ai : crew.CrewmateAIs()) {
            names.insert(ai->IsEnabled() ? ai->Character()->Data()->DisplayName() : "idle");
        }
        return names;
    };
    // Marvin is missing: with Kit and the five before him the six places are taken.
    ASSERT_EQ(workers(), (std::set<std::string>{"Lily", "Troy", "Andy", "John", "Nate"}));

    of("Lily")->SetInParty(false);
    of("Marvin")->SetInParty(true);
    crew.SetControlledCrewmate(of("Troy"));
    crew.ApplyParty();
    game.Run(1);
    EXPECT_FALSE(of("Lily")->InstantiatedCharacter());
    EXPECT_EQ(game.Game().Player()->Character(), of("Troy")->InstantiatedCharacter());
    // Kit has handed over the lead, so his body now works like the others.
    EXPECT_EQ(workers(), (std::set<std::string>{"Kit", "Andy", "John", "Nate", "Marvin"}));

    // The player's old body stays behind, too.
    of("Troy")->SetInParty(false);
    // Lily was put out of the party above and is not put back by hand; leading is enough to bring
    // her in.
    crew.SetControlledCrewmate(of("Lily"));
    crew.ApplyParty();
    game.Run(1);
    EXPECT_FALSE(of("Troy")->InstantiatedCharacter());
    EXPECT_EQ(game.Game().Player()->Character()->Data()->DisplayName(), "Lily");
    // Lily, Kit, Andy, John, Nate and Marvin.
    EXPECT_EQ(Party().size(), 6u);
    EXPECT_FALSE(game.Game().Player()->DisableMoveInput());
}

TEST(Crew, ChangesItsLeaderWhereNobodyWorks) {
    TestGame game;
    TakeAlong(game, {"Lily"});
    game.Game().SetUnlockedExpeditionLevelCount(3);
    game.TravelTo("02");
    TheCrew().SetControlledCrewmate(game.Data<CrewmateData>("CREW.Lily"));
    TheCrew().ApplyParty();
    game.Run(0.5);
    EXPECT_EQ(game.Game().Player()->Character()->Data()->DisplayName(), "Lily");
    // Nobody works on this island, so the former leader does not stay behind as a worker but loses
    // his body.
    EXPECT_FALSE(game.Data<CrewmateData>("CREW.Kit")->InstantiatedCharacter());
    EXPECT_TRUE(TheCrew().CrewmateAIs().empty());

    // At home everybody stays, in the party or not.
    game.TravelTo("Hub");
    game.Data<CrewmateData>("CREW.Lily")->SetInParty(false);
    TheCrew().SetControlledCrewmate(game.Data<CrewmateData>("CREW.Kit"));
    TheCrew().ApplyParty();
    game.Run(1);
    EXPECT_EQ(game.Game().Player()->Character()->Data()->DisplayName(), "Kit");
    ASSERT_EQ(TheCrew().CrewmateAIs().size(), 1u);
    EXPECT_TRUE(TheCrew().CrewmateAIs()[0]->IsEnabled());
}

/// "Kit: Lily, Troy": the player's body, and those who work beside it.
std::string BodiesOf(const TestGame& game) {
    const CrewmateCharacter& leader = *game.Game().Player()->Character();
    EXPECT_FALSE(leader.Get<CrewmateAI>()->IsEnabled());
    // The set sorts the names, so the result does not depend on the order of the AIs. It also
    // swallows doubles, which is why the bodies are counted below: with two of Lily there would be
    // one more body than names.
    std::set<std::string> workers;
    for (const Ref<CrewmateAI>& ai : TheCrew().CrewmateAIs()) {
        const auto& crewmate = ai->Character()->Data();
        EXPECT_TRUE(ai->IsActive()) << crewmate->DisplayName() << " does nothing";
        // The link has to hold both ways, from the AI to its crewmate and back to the same body.
        EXPECT_EQ(crewmate->InstantiatedCharacter(), ai->Character()) << crewmate->DisplayName();
        workers.insert(crewmate->DisplayName());
    }
    EXPECT_EQ(game.Game().AllInChildren<CrewmateCharacter>().size(), workers.size() + 1) << "somebody is left over";
    std::string names = leader.Data()->DisplayName() + ":";
    // Gives "Lily: Kit Troy", or just "Nate:" for one who is alone.
    for (const std::string& name : workers) names += " " + name;
    return names;
}

TEST(Crew, NobodyIsLostOrDoubledHoweverOftenThePlayerChooses) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy"});
    for (const char* name : {"Nate", "John", "Andy", "Marvin", "Hazel"}) {
        Belongings().AddCards(game.Data<CrewmateData>(std::string("CREW.") + name)->Card(), 1);
    }
    // Does what a player does when choosing: marks the party, names the leader, applies both and
    // lets some time pass. The next call may come before the bodies have finished changing.
    const auto choose = [&](const std::string& leader, const std::string& party, double seconds = 1) {
        for (const auto& crewmate : TheCrew().Crewmates()) {
            // A name counts as chosen if it occurs anywhere in the text, so no name may be part of
            // another.
            crewmate->SetInParty(party.find(crewmate->DisplayName()) != std::string::npos);
        }
        TheCrew().SetControlledCrewmate(game.Data<CrewmateData>("CREW." + leader));
        TheCrew().ApplyParty();
        game.Run(seconds);
    };
    // The last column is what BodiesOf should return. In the third row Nate leads without being in
    // the list, which makes seven, and Andy loses his place.
    const struct {
        const char *leader, *party, *here;
    } Choices[] = {
        {"Nate", "Nate", "Nate:"},
        {"Hazel", "Kit Lily Troy John Andy Hazel", "Hazel: Andy John Kit Lily Troy"},    // all are new
        {"Nate", "Kit Lily Troy John Andy Hazel", "Nate: Hazel John Kit Lily Troy"},     // one too many
    };
    for (const auto& [leader, party, here] : Choices) {
        choose(leader, party);
        EXPECT_EQ(BodiesOf(game), here) << "after choosing " << party;
    }
    // Somebody who cannot decide.
    choose("Lily", "Lily Kit", 0.05);
    // These pauses of 0.05 to 0.2 s are shorter than the 0.3 s given to a fade above, so new
    // orders arrive while bodies are still coming and going. Only the last choice has to win.
    choose("Kit", "Kit Troy", 0.1);
    choose("Troy", "Kit Troy", 0.2);
    choose("Kit", "Lily Kit Troy", 0.05);
    choose("Lily", "Lily Kit Troy");
    EXPECT_EQ(BodiesOf(game), "Lily: Kit Troy");
    EXPECT_FALSE(game.Game().Player()->DisableMoveInput());
    game.Restart();
    EXPECT_EQ(BodiesOf(game), "Lily: Kit Troy");
}

TEST(Crew, GuestsStayAtHomeAndNobodyIsLostOnTheWay) {
    TestGame game;
    TakeAlong(game, {"Lily"});
    GameLevel& island = *GameLevel::Current();
    const auto andy = game.Data<CrewmateData>("CREW.Andy");
    CrewmateCharacter& body = *andy->InstantSpawnCharacter({5, 0, 5}, Math::Unturned, &island.sceneObject());
    // Unlocked this way, Andy works with the party as a guest, until RemoveAllGuests takes him out
    // of it.
    TheCrew().UnlockCrewmate(*body.AI());
    EXPECT_TRUE(andy->IsGuest());
    game.Run(3);
    EXPECT_EQ(BodiesOf(game), "Kit: Andy Lily");

    TheCrew().SetControlledCrewmate(andy);
    TheCrew().ApplyParty();
    game.Run(1);
    game.TravelTo("Hub");
    // The guest was leading, so the lead has to fall back to Kit.
    TheCrew().RemoveAllGuests();
    game.Run(1);
    EXPECT_EQ(Party(), (std::vector<std::string>{"Kit", "Lily"}));
    // Out of the party, he still has a body at home; the next trip leaves him behind.
    EXPECT_EQ(BodiesOf(game), "Kit: Andy Lily");
    game.TravelTo("03");
    EXPECT_EQ(BodiesOf(game), "Kit: Lily");
    game.Restart();
    EXPECT_EQ(BodiesOf(game), "Kit: Lily");
}

TEST(Crew, WhoeverIsFreedFromASeventhPlaceRejoicesAndSailsHome) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy", "Nate", "John", "Andy"});
    const auto bo = game.Data<CrewmateData>("CREW.Bo");
    // Kit and the five others fill the six places, so Bo is free but cannot join the party.
    CrewmateCharacter& body = *bo->InstantSpawnCharacter({5, 0, 5}, Math::Unturned, &game.Game().sceneObject());
    TheCrew().UnlockCrewmate(*body.AI());
    game.Run(3);
    // He is still there after three seconds and gone after six, though he remains one of the crew.
    EXPECT_TRUE(bo->InstantiatedCharacter());
    game.Run(3);
    EXPECT_EQ(BodiesOf(game), "Kit: Andy John Lily Nate Troy");
    EXPECT_TRUE(TheCrew().Contains(bo));
}

TEST(Crew, WhoeverLeadsWhileGettingUpObeysThePlayer) {
    TestGame game;
    const auto andy = game.Data<CrewmateData>("CREW.Andy");
    CrewmateCharacter& body = *andy->InstantSpawnCharacter({5, 0, 5}, Math::Unturned, &game.Game().sceneObject());
    // Seated, he has to get up first once he is unlocked. He is made leader before a single frame
    // has run, and getting up must not switch his AI on afterwards, which BodiesOf would notice.
    body.CharacterAnimation()->Animator()->SetBool(CharacterAnimatorHash::IsSitting, true);
    TheCrew().UnlockCrewmate(*body.AI());
    TheCrew().SetControlledCrewmate(andy);
    TheCrew().ApplyParty();
    game.Run(4);
    EXPECT_EQ(BodiesOf(game), "Andy: Kit");
}

TEST(Crew, WorksAsFastAsItsEnergyAllows) {
    TestGame game;
    TakeAlong(game, {"Lily"});
    ::Crew& crew = TheCrew();
    crew.SetEnergyMaxStage(6);
    CrewmateCharacter& lily = *crew.CrewmateAIs().at(0)->Character();
    // The multiplier is the speed divided by 4, so 0.75, 1 and 2 here. The leader keeps a speed of
    // 6 whatever the energy.
    for (const auto& [energy, speed] : {std::pair(0.0f, 3.0f), {1.5f, 4.0f}, {5.1f, 8.0f}}) {
        crew.SetEnergy(energy);
        EXPECT_EQ(lily.MoveSpeed(), speed) << energy;
        EXPECT_EQ(lily.ActionSpeedMultiplier(), speed / 4) << energy;
        EXPECT_EQ(game.Game().Player()->Character()->MoveSpeed(), 6) << energy;
    }
}

TEST(Crew, ThePlayerKnowsWhomItStandsBeside) {
    TestGame game;
    TakeAlong(game, {"Lily", "Troy"});
    for (const auto& ai : TheCrew().CrewmateAIs()) {
        // The zone is a child of the crewmate and moves along with it.
        SceneObject& zone = SceneObject::Create("Zone", &ai->sceneObject());
        zone.Add<SphereCollider>().SetIsTrigger(true);
        zone.Add<CrewmateInteractable>();
    }
    GamePlayer& player = *game.Game().Player();
    player.sceneObject().Add<SphereCollider>().SetIsTrigger(true);
    const auto beside = [&](Vector3 place) {
        player.sceneObject().SetPosition(place);
        // The frames give physics the time to notice who now touches whom.
        game.Frames(2);
        return player.CurrentInteractableCrewmates.size();
    };
    EXPECT_EQ(beside({0, 0, -1}), 2u);
    // Seen from the places in the front row, this is 0.8 from the nearer crewmate and 1.8 from the
    // other.
    EXPECT_EQ(beside({-1.3f, 0, -1}), 1u);
    EXPECT_EQ(beside({20, 0, 0}), 0u);
}

}    // namespace
