/*
 * Plays the chest of an island through a simulated thumb and checks that its coins and cards reach
 * the player exactly once, whether the game runs on, pauses, restarts or changes the level. StepUp
 * opens the chest; then the lid rises, the coins fly, and a card screen stops the clock until it
 * has been tapped through. The tests cut in at different moments of this path, and
 * ExpectAllOfItOnce compares the belongings with the full content. At a pause they must be
 * complete, even while the show is still under way.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// A player before the chest behind Fernshore's bridge: 20 coins, an axe and a recipe.
class Chest : public testing::Test {
protected:
    ChestInteractable& TheChest() const { return player.Piece<ChestInteractable>("Chest"); }
    UICardUnlock& Reveal() const { return GameUI::Instance().Screen<UICardUnlock>(); }
    int Gold() const { return Belongings().Gold(); }
    int Rank(const char* card) const {
        return Belongings().GetCardRank(GameResources::Instance().GetData<CardData>(card));
    }

    // The warp puts the player 4 units before the chest wherever the last step has led, so a
    // second call in the same test is a new approach and not a push against the chest.
    void StepUp() {
        const Vector3 place = TheChest().sceneObject().Position() - Vector3(0, 0, 4);
        Game::Instance().Player()->Character()->Navigator()->WarpTo(place, Math::Unturned, false);
        for (int i = 0; i < 60; ++i) player.Push({0, 0.8f});
        player.Lift();
    }
    void Tap() { player.Tap(*Reveal().sceneObject().Find("Touch")->Get<Button>()); }
    // A card given twice would leave a spare in Cards() or raise a rank above 1, so the checks
    // catch doubles as well as losses.
    void ExpectAllOfItOnce(const std::string& when) const {
        EXPECT_EQ(Gold(), 20) << when;
        EXPECT_EQ(Rank("CARD.Axe"), 1) << when;
        EXPECT_EQ(Rank("CARD.BerryBowl"), 1) << when;
        EXPECT_EQ(Belongings().Cards().TotalDataCount(), 0) << when;
    }

    Thumb player;
};

}    // namespace

TEST_F(Chest, OpensAtATouchAndShowsWhatIsInIt) {
    CrewmateData& lily = *GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
    lily.InstantSpawnCharacter(TheChest().sceneObject().Position() - Vector3(0, 0, 1.5f), Math::Unturned, nullptr);
    player.Run(0.5);
    EXPECT_FALSE(TheChest().AlreadyOpen()) << "it is not for the crew";
    lily.InstantUnspawnCharacter();

    StepUp();
    EXPECT_TRUE(TheChest().AlreadyOpen());
    EXPECT_EQ(Gold(), 0) << "the lid is still closed";
    player.Run(4);
    EXPECT_EQ(Gold(), 20) << "all coins have flown to the player";
    player.Run(0.7);
    ASSERT_TRUE(Reveal().IsPlaying());
    EXPECT_EQ(Time::Scale(), 0);
    EXPECT_TRUE(GameUI::Instance().IsHUDHidden());

    Tap();    // both appearances at once, and each card into the deck
    // With the tap above these make four, two for each of the two cards, and the screen has to
    // play until the last one.
    for (int i = 0; i < 3; ++i) {
        player.Run(0.6);
        EXPECT_TRUE(Reveal().IsPlaying()) << "after " << i << " taps";
        Tap();
    }
    player.Run(1);
    EXPECT_FALSE(Reveal().IsPlaying());
    EXPECT_FALSE(TheChest().IsOpening());
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());

    StepUp();
    player.Run(5);
    ExpectAllOfItOnce("it stays open");
}

TEST_F(Chest, ShowsItsCardsOnceThePlayerHasLanded) {
    StepUp();
    player.Run(3.2);
    CharacterControllerNavigator& body = *Game::Instance().Player()->Character()->Navigator();
    // From this height the player is still falling 1.2 s later, so the cards have to wait although
    // the chest has finished its part.
    body.WarpTo(player.Place() + Vector3(0, 25, -4), Math::Unturned, false);
    player.Run(1.2);
    ASSERT_FALSE(body.IsGrounded());
    EXPECT_FALSE(Reveal().IsPlaying());
    player->SetPaused(true);
    ExpectAllOfItOnce("the game may end in the air");
    player->SetPaused(false);
    player.Run(3);
    EXPECT_TRUE(Reveal().IsPlaying());
    ExpectAllOfItOnce("on the ground");
}

TEST_F(Chest, LosesAndDoublesNothingWheneverTheGameEnds) {
    // At 0.1 s no coin has arrived, at 3.2 s the cards are not yet on show, and at 5.5 s their
    // screen is open and untapped.
    for (const float moment : {0.1f, 3.2f, 5.5f}) {
        const std::string when = "after " + std::to_string(moment) + " s";
        player->Quit();
        GameProfile::DeleteFile();
        player.Restart();
        StepUp();
        player.Run(moment);
        player->SetPaused(true);    // saves
        ExpectAllOfItOnce(when + ", paused");
        player->SetPaused(false);
        player.Run(6);
        ExpectAllOfItOnce(when + ", and on");
        player.Restart();
        ExpectAllOfItOnce(when + ", restarted");
        EXPECT_TRUE(TheChest().AlreadyOpen()) << when;
    }
}

TEST_F(Chest, GivesWhatIsInItEvenToThoseWhoLeaveAtOnce) {
    StepUp();
    // StepUp ends with no coin paid out, so everything has to be handed over by the change of
    // level itself.
    Game::Instance().SetCurrentLevel(GameResources::Instance().HUBLevel());
    player.Run(3);
    ExpectAllOfItOnce("at home");
}
