/*
 * Plays a short scene in a test game and checks that its steps come in order, and that control,
 * camera, screen and speeds are given back when it ends, breaks off or loses an actor. Meeting
 * writes a word into progress at each stage and keeps the handle of its spoken line, so a test can
 * stop just there. The usual course is Add, RunUntilTalk, a Tap or some accident, a few seconds of
 * running, then ExpectEverythingIsBack. The last two tests call the static helpers of Cutscene
 * without a Meeting.
 */
#include "Scripts/Game/Cutscenes/Cutscene.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Text.h"
#include "Engine/Interface/TextPlayer.h"
#include "Engine/Navigation/NavigationLink.h"
#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/FX/CharacterFX.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

SceneObject& Mark(Vector3 place, float turn) {
    SceneObject& mark = SceneObject::Create("Mark", &GameLevel::Current()->sceneObject());
    mark.SetPosition(place);
    mark.SetRotation(Math::FromEuler({0, turn, 0}));
    return mark;
}

/// Lily meets Kit, and both have a word.
class Meeting : public Cutscene {
public:
    // The base gets the flag that IsPlayed reads: false while the scene runs, true once it has
    // ended, and from then on a new Meeting does not start.
    Meeting() : Cutscene(&CutsceneProgression::Cutscene01LilyUnlock) {}

    // Both are read only after the talk, so a test may still set them while the line is on screen.
    bool forgetsItsLines = false, sailsAway = false;
    std::string progress;
    SequenceHandle talk;

    FIELDS(Cutscene)

protected:
    Sequence PlaySequence() override {
        const Ref<CrewmateData> lilyData = GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
        // The lambda may hold lilyData by reference because the local lives in the coroutine and
        // outlasts the wait.
        co_await Until([&lilyData] { return bool(CheckCrewmate(lilyData)); });
        co_await Begin();
        // Looked up again after Begin, since the wait may be long and the Lily that Until saw may
        // have gone. As progress is written only from here on, an empty progress means a scene
        // that still waits.
        const Ref<CrewmateCharacter> lily = CheckCrewmate(lilyData);
        progress += "seen ";
        co_await Show(lily, 0.5f);
        // Kept as a handle and awaited only after the walk, so that Kit is placed while Lily is
        // walking; awaiting it here would make her start later.
        const SequenceHandle placed = Place(Player(), Mark({5, 0, 5}, 0));
        co_await WalkTo(lily, Mark({5, 0, 8}, 90), 2);
        co_await placed;
        // Must follow both moves, as it turns them by where they stand: Lily at z 8 and Kit at z 5
        // make her look along -z, whatever turn her mark had.
        FaceEachOther(lily, Player());
        progress += "met ";
        // The handle is stored before the wait begins, which lets RunUntilTalk see the line
        // running.
        co_await (talk = Say(lily, "Thank you!"));
        if (forgetsItsLines) throw std::runtime_error("What was it?");
        // Two equal places, so what is to be shown has no extent at all.
        co_await ShowAll(std::vector(2, Vector3(1, 0, 1)));
        if (sailsAway) StayInBlack();
        co_await FadeToBlack(0.2f);
        co_await Exclaim(Player(), "!");
        progress += "told ";
    }
    // Writes "over" only if the next scene could start at this very moment, so the final progress
    // proves the order of the steps and the release together.
    void OnPlayed() override { progress += CanStart() ? "over" : "stuck"; }
};
COMPONENT(Meeting)

class Scenes : public testing::Test {
protected:
    // The order counts: the level has to be there before the mesh is built from it, and the mesh
    // before Lily walks on it.
    Scenes() {
        game.Run(1);
        Navigation::Instance().Build(GameLevel::Current()->sceneObject(), Layer::MaskNavMeshBuilding());
        lily = SpawnLily();
    }

    Ref<CrewmateCharacter> SpawnLily() {
        const auto& body = game.Data<CrewmateData>("CREW.Lily")
                               ->InstantSpawnCharacter({-2, 0, 3}, Math::Unturned, &game.Game().sceneObject());
        body->AI()->SetEnabled(true);
        return body;
    }
    static Meeting& Add() { return SceneObject::Create("Scene", &GameLevel::Current()->sceneObject()).Add<Meeting>(); }
    CrewmateCharacter& Kit() const { return *game.Game().Player()->Character(); }
    // Press and release get a frame each, so the game sees the finger down in one and gone in the
    // next.
    void Tap() {
        Touches::Press(0, {5, 5});
        game.Frame();
        Touches::Release(0, {5, 5});
        game.Frame();
    }
    void RunUntilTalk(const Meeting& meeting) {
        // The limit of 1000 frames makes a scene that never speaks fail instead of hang. The two
        // seconds after it show that the line stays until somebody taps.
        for (int left = 1000; !meeting.talk.IsRunning() && left > 0; --left) game.Frame();
        game.Run(2);
        ASSERT_TRUE(meeting.talk.IsRunning());
    }
    /// She may chat about other things again.
    bool IsThanking() const {
        const UICrewmateMessage& bubble = *lily->UIMessage();
        return bubble.CanvasGroup()->Alpha() > 0 &&
               bubble.GetInChildren<TextPlayer>()->Get<Text>()->Written() == "Thank you!";
    }
    bool IsPlayed() const { return game.Game().CutsceneProgression().Cutscene01LilyUnlock; }
    void ExpectEverythingIsBack() {
        EXPECT_TRUE(Cutscene::CanStart());
        EXPECT_TRUE(GameCamera::Instance().IsTrackingPlayer());
        EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 0);
        EXPECT_EQ(Kit().UIMessage()->CanvasGroup()->Alpha(), 0);
        EXPECT_FALSE(Kit().DisableInteractions());
        EXPECT_FALSE(Kit().AI()->IsEnabled());
        EXPECT_EQ(Kit().MoveSpeed(), 6);
        // The Ref turns false once she is destroyed, and the remaining checks are about her alone.
        if (!lily) return;
        EXPECT_FALSE(IsThanking());
        EXPECT_FALSE(lily->DisableInteractions());
        EXPECT_TRUE(lily->AI()->IsEnabled());
        // 2 is the pace that Meeting gave to WalkTo; finding it here would mean that the scene's
        // pace stuck to her.
        EXPECT_NE(lily->MoveSpeed(), 2);
    }

    // Declared before lily because members are destroyed in reverse order, so the Ref goes while
    // the game still exists.
    TestGame game;
    Ref<CrewmateCharacter> lily;
};

}    // namespace

TEST_F(Scenes, PlayOnceFromTopToBottom) {
    const Meeting& meeting = Add();
    RunUntilTalk(meeting);
    EXPECT_TRUE(GameUI::Instance().InCinematicMode());
    EXPECT_FALSE(lily->AI()->IsEnabled());
    EXPECT_LT(glm::distance(Kit().sceneObject().Position(), Vector3(5, 0, 5)), 0.3f);
    EXPECT_LT(glm::distance(lily->sceneObject().Position(), Vector3(5, 0, 8)), 0.3f);
    // A dot product above 0.95 allows about 18 degrees beside the direction to Kit.
    EXPECT_GT(glm::dot(lily->Navigator()->Forward(), Vector3(0, 0, -1)), 0.95f);
    EXPECT_LT(glm::distance(TargetCamera::Instance().CurrentPosition(), lily->sceneObject().Position()), 0.5f);
    EXPECT_TRUE(lily->sceneObject().Find("Voice")->IsActive());
    EXPECT_FALSE(IsPlayed());

    Tap();
    game.Run(8);
    EXPECT_EQ(meeting.progress, "seen met told over");
    EXPECT_TRUE(IsPlayed());
    ExpectEverythingIsBack();

    const Meeting& next = Add();
    game.Run(1);
    EXPECT_EQ(next.progress, "");
}

TEST_F(Scenes, GiveEverythingBackWhenTheyBreakOff) {
    const std::function<void(Meeting&)> accidents[] = {
        [](Meeting& meeting) { Destroy(meeting.sceneObject()); },
        [this](Meeting& meeting) {
            meeting.forgetsItsLines = true;
            // The exception stands behind the talk, so only a tap gets the scene to it.
            Tap();
            EXPECT_EQ(game.TakeTroubles().size(), 1u);
        },
        [this](Meeting&) {
            game.TravelTo("03");
            lily = SpawnLily();
        },
    };
    // All accidents happen in one game, so a flag set by mistake in one round would also keep the
    // Meeting of the next from starting.
    for (const auto& accident : accidents) {
        Meeting& meeting = Add();
        RunUntilTalk(meeting);
        accident(meeting);
        game.Run(1);
        ExpectEverythingIsBack();
        EXPECT_FALSE(IsPlayed()) << "it plays anew on the next visit";
    }
}

TEST_F(Scenes, TakeThoseWhoRideALift) {
    SceneObject& lift =
        Instantiate(Content::Load<SceneObject>("Places/Lift"), Vector3(-10, 0, 3), Quaternion(1, 0, 0, 0));
    game.Run(0.5);
    const Vector3 start = lift.Get<NavigationLink>()->Start()->Position();
    lily->Navigator()->WarpTo(start + Vector3(0, 0, 2), Math::Unturned, false);
    game.Run(0.1);
    lily->Navigator()->MoveTo(start, true);
    // Her AI going off is the sign that the lift has taken her, so the scene begins with someone
    // whose AI is off already.
    for (int left = 300; lily->AI()->IsEnabled() && left > 0; --left) game.Frame();
    ASSERT_FALSE(lily->AI()->IsEnabled()) << "it carries her";

    const Meeting& meeting = Add();
    RunUntilTalk(meeting);
    EXPECT_FALSE(lily->AI()->IsEnabled());
    // A lift that still had hold of her would pull her off her mark in these seconds.
    game.Run(5);
    EXPECT_LT(glm::distance(lily->sceneObject().Position(), Vector3(5, 0, 8)), 0.3f);
    Tap();
    game.Run(8);
    EXPECT_EQ(meeting.progress, "seen met told over");
    ExpectEverythingIsBack();
}

TEST_F(Scenes, GoOnWithoutThoseWhoHaveGone) {
    const Meeting& meeting = Add();
    RunUntilTalk(meeting);
    Destroy(lily->sceneObject());
    // Nobody taps here: the line ends by itself when its speaker is gone.
    game.Run(8);
    EXPECT_EQ(meeting.progress, "seen met told over");
    ExpectEverythingIsBack();
}

TEST_F(Scenes, ComeOneAfterTheOther) {
    const Meeting &first = Add(), &second = Add();
    RunUntilTalk(first);
    EXPECT_EQ(second.progress, "");
    Tap();
    // The second was waiting before the first set their common flag, so it still plays.
    RunUntilTalk(second);
    EXPECT_EQ(first.progress, "seen met told over");
    EXPECT_EQ(second.progress, "seen met ");
}

TEST_F(Scenes, PlayAnewAfterTheGameWasLeftInTheMiddle) {
    RunUntilTalk(Add());
    game.Restart();
    game.Run(1);
    EXPECT_TRUE(Cutscene::CanStart());
    lily = SpawnLily();
    RunUntilTalk(Add());
}

TEST_F(Scenes, LeaveTheScreenBlackForAVoyage) {
    Meeting& meeting = Add();
    meeting.sailsAway = true;
    RunUntilTalk(meeting);
    Tap();
    game.Run(8);
    EXPECT_TRUE(IsPlayed());
    EXPECT_TRUE(GameUI::Instance().InCinematicMode());
    // ExpectEverythingIsBack would fail here, as it wants an alpha of 0; only the black screen and
    // the cinematic mode may stay.
    EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 1);
    EXPECT_TRUE(GameCamera::Instance().IsTrackingPlayer());
    EXPECT_TRUE(lily->AI()->IsEnabled());
}

TEST_F(Scenes, CanHaveThePlayersOwnCharacterBack) {
    ::Crew& crew = TheCrew();
    const Ref<CrewmateCharacter> kit = Kit();
    EXPECT_FALSE(Cutscene::SwapToMainCharacter().IsRunning());
    Belongings().AddCards(game.Data<CrewmateData>("CREW.Lily")->Card(), 1);
    crew.SetControlledCrewmate(game.Data<CrewmateData>("CREW.Lily"));
    crew.ApplyParty();
    game.Run(1);
    EXPECT_NE(game.Game().Player()->Character(), kit);
    const SequenceHandle swap = Cutscene::SwapToMainCharacter();
    while (swap.IsRunning()) game.Frame();
    // Compares with the Ref taken at the start, so it must be the same character and not a new
    // one.
    EXPECT_EQ(game.Game().Player()->Character(), kit);
    EXPECT_TRUE(Cutscene::CanStart());
}

TEST_F(Scenes, CanEmptyTheStage) {
    const Ref<CrewmateData> lilyData = lily->Data();
    const Vector3 before = Kit().sceneObject().Position();
    Cutscene::HideAllCharacters();
    EXPECT_FALSE(Kit().FX()->IsVisible());
    // Moved while hidden, so the check below shows that he returns to where he stood before.
    Kit().Navigator()->WarpTo({5, 0, 5}, Math::Unturned, false);
    game.Run(0.5);
    Cutscene::ShowAllCharacters();
    game.Run(0.5);
    EXPECT_TRUE(Kit().FX()->IsVisible());
    EXPECT_LT(glm::distance(Kit().sceneObject().Position(), before), 0.1f);

    Cutscene::HideCharacter(lilyData);
    game.Run(1);
    EXPECT_FALSE(lily) << "she is not of the party";
    // The first round has to bring her back from nothing, the second finds her on stage 10 units
    // away. She is looked up anew each time, as the old Ref may be empty.
    for (const Vector3 place : {Vector3(5, 0, 5), Vector3(-5, 0, 5)}) {
        const SequenceHandle shown = Cutscene::ShowCharacter(lilyData, place, Math::Unturned);
        while (shown.IsRunning()) game.Frame();
        lily = Cutscene::CheckCrewmate(lilyData);
        EXPECT_TRUE(lily->FX()->IsVisible());
        EXPECT_LT(glm::distance(lily->sceneObject().Position(), place), 0.3f);
    }
}
