/*
 * Plays the card reveal and the card deck with a real thumb: the tests tap on controls, let time
 * pass and read what the screen then shows. Cards holds the running game and the helpers for the
 * reveal; Deck adds opening the deck from the HUD and finding its parts by path. Cards are mostly
 * handed to the player directly through Belongings(), so the tests need not earn them first.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICard.h"
#include "Scripts/Game/UI/UICardDeck.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

class Cards : public testing::Test {
protected:
    static Ref<CardData> Card(const std::string& id) {
        return GameResources::Instance().GetData<CardData>("CARD." + id);
    }
    static std::vector<Ref<ICardProvider>> List(const std::vector<std::string>& ids) {
        std::vector<Ref<ICardProvider>> cards;
        for (const std::string& id : ids) cards.emplace_back(Card(id));
        return cards;
    }
    static UICardUnlock& Reveal() { return GameUI::Instance().Screen<UICardUnlock>(); }
    // Cuts off the five characters of "CARD.", so that the names match those that Card() takes.
    static std::string Shown() { return Reveal().GetInChildren<UICard>()->CardData()->Id().substr(5); }
    /// The card that is shown goes to the others, and the next one appears.
    void Next() {
        // A card takes two taps, and the half second after each lets the screen move on before it
        // is touched again.
        for (int i = 0; i < 2; ++i) {
            player.Tap(*Reveal().sceneObject().Find("Touch")->Get<Button>());
            player.Run(0.5);
        }
    }

    Thumb player;
};

/// The deck, opened from the HUD.
class Deck : public Cards {
protected:
    // The progress flags are set before the visibility of the button is updated, and a frame
    // passes before the tap. With `knowsIt` false the deck opens with its introduction.
    void Open(bool knowsIt = true) {
        Game::Instance().TutorialProgression().UICardDeck01 = knowsIt;
        Game::Instance().CutsceneProgression().Cutscene01LilyUnlock = true;
        GameUI::Instance().UpdateCardDeckButtonVisibility();
        player.Frame();
        player.Tap(*GameUI::Instance().CardDeckButton());
        player.Run(0.3);
    }
    static SceneObject& Part(const std::string& path) {
        return *GameUI::Instance().Screen<UICardDeck>().sceneObject().Find(path);
    }
    // The tap goes to the middle of the control on the screen, not to the control itself, so
    // nothing happens while touches are blocked.
    void Press(const std::string& path) {
        player.Tap(*Part(path).Get<Control>());
        player.Run(0.3);
    }
    static std::string Words(const std::string& path) { return Part(path).GetInChildren<Text>()->Written(); }
    /// What the list shows; "Empty" for those still to find.
    static std::vector<std::string> Listed() {
        std::vector<std::string> names;
        for (const SceneObject* card : Part("Column/Sheet/Content/List/Content/Cards").Children()) {
            // The name is cut at the first bracket; without one, find gives npos and the whole
            // name stays.
            if (card->IsActive()) names.push_back(card->Name().substr(0, card->Name().find('(')));
        }
        return names;
    }
};

}    // namespace

TEST_F(Cards, AreShownOneByOneTheLatestFirst) {
    // The last of the list comes first, and the double Axe is shown a single time: Troy, Kiln,
    // Axe.
    const SequenceHandle end = Reveal().DisplayCards(List({"Axe", "Kiln", "Axe", "Troy"}), false);
    EXPECT_TRUE(Reveal().IsPlaying());
    EXPECT_EQ(Time::Scale(), 1);
    player.Run(1);
    EXPECT_EQ(Shown(), "Troy");
    // Troy is on display already, so this one waits its turn and is shown again. The true stops
    // time, which the false above left running.
    Reveal().DisplayCard(Card("Troy"), true);
    EXPECT_EQ(Time::Scale(), 0);
    for (const char* next : {"Troy", "Kiln", "Axe"}) {
        Next();
        EXPECT_EQ(Shown(), next);
        EXPECT_TRUE(end.IsRunning());
    }
    Next();
    // Too late for the others, but not for the screen.
    Reveal().DisplayCard(Card("Loom"), true);
    player.Run(1);
    EXPECT_EQ(Shown(), "Loom");
    Next();
    player.Run(1);
    // The handle of the first call runs on until the cards added later have been shown too.
    EXPECT_FALSE(end.IsRunning());
    EXPECT_EQ(Time::Scale(), 1) << "whoever stopped it";
    EXPECT_FALSE(Game::Instance().Player()->DisableMoveInput());
}

TEST_F(Cards, SilenceTheWorld) {
    const auto isHeard = [](const Component& speech) {
        // The shift binds tighter than &, so this tests whether the layer of the speech is in the
        // mask of the UI camera.
        return TargetCamera::Instance().UICamera().Mask() & 1u << speech.sceneObject().Layer();
    };
    const Ref<UICrewmateMessage> bubble = Game::Instance().Player()->Character()->UIMessage();
    EXPECT_TRUE(isHeard(*bubble));
    Reveal().DisplayCard(Card("Axe"), true);
    EXPECT_FALSE(isHeard(*bubble));
    player.Run(3);
    Next();
    player.Run(1);
    EXPECT_TRUE(isHeard(*bubble));
}

TEST_F(Cards, CanBePickedUpInTheWorld) {
    player.Write("Card", R"({
        "CardItem": { "_cardData": "Cards/Axe", "_bounceCurveY": [[0, 0], [0.25, 1], [0.5, 0]] },
        "BoxCollider": { "isTrigger": true, "size": [1, 4, 1] },
        "SpriteRenderer": { "sprite": "Interface/CardFaces/Tool" }
    })");
    // The card appears right where the player stands, so nobody has to walk into it.
    const Ref<SceneObject> card =
        Instantiate(Content::Load<SceneObject>("Card"), player.Place(), Quaternion(1, 0, 0, 0));
    player.Run(0.5);
    EXPECT_GT(card->Position().y, player.Place().y + 0.8f) << "it bounces";
    // Picking up takes a while: after 0.5 seconds nothing is shown yet, after 1.8 the reveal is up
    // and the card object is gone, which empties the Ref.
    EXPECT_FALSE(Reveal().IsPlaying());
    player.Run(1.3);
    EXPECT_EQ(Shown(), "Axe");
    EXPECT_FALSE(card);
    EXPECT_EQ(Belongings().GetCardRank(Card("Axe")), 0) << "it only shows it";
}

TEST_F(Deck, ListsWhatThePlayerHasAndWhatIsMissing) {
    for (const char* id : {"Mallet", "Swimming", "Axe"}) Belongings().AddCards(Card(id), 1);
    Open();
    EXPECT_TRUE(GameUI::Instance().IsHUDHidden());
    EXPECT_EQ(Words("Column/Sheet/Plank/Title"), "Crewmates");
    EXPECT_EQ(Listed().size(), 9u);
    Press("Column/Tabs/Tools");
    EXPECT_EQ(Words("Column/Sheet/Plank/Title"), "Tools");
    // Found cards stand in front in the order they were gained, and the places of missing ones
    // follow. Swimming does not appear under this tab.
    EXPECT_EQ(Listed(), (std::vector<std::string>{"Mallet", "Axe", "Empty", "Empty", "Empty"}));

    Press("Column/Sheet/Content/List/Content/Cards/Axe");
    EXPECT_TRUE(Part("Focus").IsActive());
    EXPECT_FALSE(Part("Focus/Column/Upgrade").IsActive()) << "that is for home";
    Press("Focus/Column/Close");
    Press("Column/Close");
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());

    Belongings().AddCards(Card("Crane"), 1);
    Open();
    // The deck opens again on the tab that was chosen last. Crane takes one of the empty places,
    // so the list stays at five.
    EXPECT_EQ(Listed(), (std::vector<std::string>{"Mallet", "Axe", "Crane", "Empty", "Empty"}));
}

TEST_F(Deck, ImprovesCardsAtHome) {
    Game::Instance().SetCurrentLevel(GameResources::Instance().HUBLevel());
    player.Run(2);
    // The first gain unlocks the card and the second counts as copies, which is why three and
    // three show as 3/3.
    for (int i = 0; i < 2; ++i) Belongings().AddCards(Card("Axe"), 3);
    Belongings().AddGold(70);
    Open();
    Press("Column/Tabs/Tools");
    Press("Column/Sheet/Content/List/Content/Cards/Axe");
    EXPECT_EQ(Words("Focus/Column/Upgrade/Gold"), "50");
    EXPECT_EQ(Words("Focus/Column/Upgrade/Copies"), "3/3");
    // The first press takes 50 of the 70 gold and all three copies. The next rank costs 100 gold
    // and 5 copies, so the second press changes nothing and 20 gold remain.
    for (int i = 0; i < 2; ++i) Press("Focus/Column/Upgrade");    // the second time the player cannot pay
    EXPECT_EQ(Belongings().GetCardRank(Card("Axe")), 2);
    EXPECT_EQ(Belongings().Gold(), 20);
    EXPECT_EQ(Words("Focus/Column/Stage/Card/Rank"), "2");
    EXPECT_EQ(Words("Focus/Column/Upgrade/Gold"), "<color=red>100</color>");
    EXPECT_EQ(Words("Focus/Column/Upgrade/Copies"), "<color=red>0</color>/5");
    Press("Focus/Column/Close");
    EXPECT_EQ(Words("Column/Sheet/Content/List/Content/Cards/Axe/Rank"), "2");
    EXPECT_EQ(Words("Column/Purse"), "20");
}

TEST_F(Deck, ExplainsItselfToThoseWhoSeeItForTheFirstTime) {
    const TutorialProgression& seen = Game::Instance().TutorialProgression();
    Open(false);
    Press("Column/Close");
    EXPECT_TRUE(Part("Column").IsActive()) << "a moment to look, without touches";
    player.Run(1.5);
    EXPECT_TRUE(Part("UICardDeck01/1").IsActive());
    Press("Column/Close");    // it begins anew the next time
    EXPECT_FALSE(seen.UICardDeck01);
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
    Open(false);
    player.Run(1.5);
    // Choosing a tab is what completes the introduction.
    Press("Column/Tabs/Tools");
    EXPECT_TRUE(seen.UICardDeck01);
    EXPECT_FALSE(Part("UICardDeck01").IsActive());
    Press("Column/Close");

    Game::Instance().SetCurrentLevel(GameResources::Instance().HUBLevel());
    player.Run(2);
    // One Pickaxe unlocks the card, and the other three are the copies for rank 2.
    for (int i = 0; i < 4; ++i) Belongings().AddCards(Card("Pickaxe"), 1);
    Belongings().AddGold(50);
    GameUI::Instance().Screen<UICardDeck>().ShowCardUpgradeTutorial = true;
    Open();
    // The three steps have to come in this order, and the progress is marked as seen after the
    // last one, so leaving halfway would not count.
    for (const char* step :
         {"Column/Sheet/Content/List/Content/Cards/Pickaxe", "Focus/Column/Upgrade", "Focus/Column/Close"}) {
        EXPECT_FALSE(seen.UICardDeck02);
        player.Run(2);
        Press(step);
    }
    EXPECT_TRUE(seen.UICardDeck02);
    EXPECT_EQ(Belongings().GetCardRank(Card("Pickaxe")), 2);
}
