/*
 * Plays the crew screen with taps and drags, then checks who is in the party, who is controlled
 * and who has a character in the level. The fixture hands out cards and two party places before
 * the screen is opened, and its helpers turn the tiles into one line of names, so a whole party is
 * compared at once. What was arranged on the screen is checked against the crew itself after
 * Close, which also waits for the screen to go.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICrew.h"
#include "Scripts/Game/UI/UICrewCrewmate.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// A player who has won some friends, with Lily and Troy in the party.
class CrewScreen : public testing::Test {
protected:
    CrewScreen() {
        PlayerInventory& bag = Belongings();
        for (const char* name : {"Lily", "Troy", "Andy", "John", "Marvin", "Hazel"})
            bag.AddCards(Mate(name)->Card(), 1);
        Invite("Lily");
        Invite("Troy");
    }
    static Ref<CrewmateData> Mate(const std::string& name) {
        return GameResources::Instance().GetData<CrewmateData>("CREW." + name);
    }
    static void Invite(const std::string& name) { Mate(name)->SetInParty(true); }

    // With isKnown false the lesson of this screen is still to come and starts on opening. The
    // flag is therefore set before the tap.
    void Open(bool isKnown = true) {
        Game::Instance().TutorialProgression().UICrew01 = isKnown;
        GameUI::Instance().CrewButton()->sceneObject().SetActive(true);
        player.Frame();
        player.Tap(*GameUI::Instance().CrewButton());
        player.Run(0.4);
    }
    void Close() {
        player.Tap(*Part("Column/Close").Get<Button>());
        player.Run(0.5);
    }
    static SceneObject& Part(const std::string& path) {
        return *GameUI::Instance().Screen<UICrew>().sceneObject().Find(path);
    }
    static SceneObject& Slot(int slot) { return Part("Column/Sheet/Content/Party/" + std::to_string(slot)); }
    /// Whose tiles are on, in the order of their places.
    static std::string Names(const std::vector<UICrewCrewmate*>& tiles) {
        std::string names;
        // A tile that is off is written as a dash, so gaps keep their places: Kit and Troy with an
        // empty slot between them read "Kit - Troy".
        for (const UICrewCrewmate* tile : tiles) {
            names += (names.empty() ? "" : " ") + (tile->sceneObject().IsActive() ? tile->Data()->DisplayName() : "-");
        }
        return names;
    }
    static std::string Party() { return Names(Part("Column/Sheet/Content/Party").AllInChildren<UICrewCrewmate>(true)); }
    static std::string Others() {
        return Names(Part("Column/Sheet/Content/Others").AllInChildren<UICrewCrewmate>(false));
    }

    void TapSlot(int slot) {
        player.Tap(*Slot(slot).GetInChildren<UICrewCrewmate>());
        player.Run(0.3);
    }
    void TapOther(const std::string& name) {
        for (const auto* tile : Part("Column/Sheet/Content/Others").AllInChildren<UICrewCrewmate>()) {
            if (tile->Data() == Mate(name)) return player.Tap(*tile);
        }
        ADD_FAILURE() << name << " is not in the list";
    }
    /// In pixels beside the middle of the other slot.
    void Drag(int slot, int to, Vector2 beside = {10, 10}) {
        // The finger rests for one frame and then covers 20, 60 and 100 percent of the way, a
        // frame apart, so that the screen sees a drag and not a tap.
        const Vector2 from(Slot(slot).Position()), goal = Vector2(Slot(to).Position()) + beside;
        Touches::Press(1, from);
        player.Frame();
        for (const float part : {0.2f, 0.6f, 1.0f}) {
            Touches::Move(1, from + (goal - from) * part);
            player.Frame();
        }
        Touches::Release(1, goal);
        player.Run(0.3);
    }

    Thumb player;
};

}    // namespace

TEST_F(CrewScreen, LetsThePlayerChooseWhoComesAlong) {
    Open();
    EXPECT_TRUE(GameUI::Instance().IsHUDHidden());
    EXPECT_EQ(Party(), "Kit Lily Troy - - -");
    EXPECT_EQ(Others(), "Andy John Marvin Hazel");

    TapSlot(2);
    EXPECT_EQ(Party(), "Kit - Troy - - -");
    EXPECT_EQ(Part("Column/Sheet/Content/Details/Name").Get<Text>()->Written(), "Lily");
    // Newcomers take the first gap: Hazel gets slot 2, which Lily has just left, and the others
    // fill 4 to 6.
    for (const char* name : {"Hazel", "Andy", "John", "Marvin"}) TapOther(name);
    EXPECT_EQ(Party(), "Kit Hazel Troy Andy John Marvin");
    TapOther("Lily");
    EXPECT_EQ(Party(), "Kit Hazel Troy Andy John Marvin") << "there is no room";

    Close();
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
    EXPECT_EQ(TheCrew().PartyCrewmates().size(), 6u);
    EXPECT_TRUE(Mate("Marvin")->InstantiatedCharacter());
    EXPECT_FALSE(Mate("Lily")->InstantiatedCharacter());
    player.Restart();
    Open();
    // Slot order is not kept over a restart. Hazel stood second and now comes last, as in the
    // fixture's list of names.
    EXPECT_EQ(Party(), "Kit Troy Andy John Marvin Hazel");
}

TEST_F(CrewScreen, LetsThePlayerBeWhoeverStandsFirst) {
    Open();
    Drag(2, 1);
    EXPECT_EQ(Party(), "Lily Kit Troy - - -");
    // Dropping on a taken slot swapped the two above; dropping on an empty one moves the tile and
    // leaves a gap.
    Drag(3, 6);
    EXPECT_EQ(Party(), "Lily Kit - - - Troy");
    Drag(2, 5, {0, -700});
    EXPECT_EQ(Party(), "Lily Kit - - - Troy") << "let go far from every slot";
    Close();
    player.Run(1);
    EXPECT_EQ(Game::Instance().Player()->Character(), Mate("Lily")->InstantiatedCharacter());

    Open();
    // With the first two gone, control must pass to Troy, although he stands in the last slot.
    TapSlot(1);
    TapSlot(2);
    EXPECT_EQ(Party(), "- - - - - Troy");
    Close();
    EXPECT_EQ(TheCrew().ControlledCrewmate(), Mate("Troy"));

    Open();
    // Troy was left in slot 6 but is tapped in slot 1, so this relies on the gaps closing when the
    // screen opens again.
    TapSlot(1);
    Close();
    EXPECT_EQ(TheCrew().ControlledCrewmate(), Mate("Troy")) << "somebody has to go";
    EXPECT_TRUE(Mate("Troy")->InParty());
}

TEST_F(CrewScreen, LetsThePlayerGoInTheMiddleOfItsLesson) {
    Open(false);
    player.Run(1);
    Close();
    // Walking shows that leaving the lesson early gives the controls back.
    EXPECT_TRUE(player.WalkTo({-5, 1.5f}));
    Open(false);
    player.Run(11);
    EXPECT_TRUE(Game::Instance().TutorialProgression().UICrew01) << "it begins anew";
}
