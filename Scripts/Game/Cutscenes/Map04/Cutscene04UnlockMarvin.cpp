/*
 * Plays the rescue of a crewmate who gives a card, walks off an edge and glides away. Unlike
 * scenes that call Meet, it uses AwaitRescue, so he is not led to a mark and starts from where he
 * waited. FlyAway then takes him out of the party.
 */
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/ParagliderCharacter.h"
#include "Scripts/Game/Cutscenes/RescueCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// Marvin is free, teaches the player to glide, and is off.
class Cutscene04UnlockMarvin : public RescueCutscene {
public:
    Cutscene04UnlockMarvin() : RescueCutscene(&CutsceneProgression::Cutscene04UnlockMarvin) {}

    FIELDS(RescueCutscene, _card)

protected:
    Sequence PlaySequence() override {
        co_await AwaitRescue();
        FaceEachOther(Friend(), Player());
        co_await Say(Friend(), "<shake>OH YEAH</shake>");
        co_await Say(Friend(), "真是个不错的电梯小哥！");
        co_await Say(Friend(), "<shake>What?</shake> What do I hear? \nYou don't know how to glide?");
        co_await Say(Friend(), "Okay brother, take this, \nI'll show you!");
        co_await Seconds(0.5f);
        co_await GiveCard(_card);
        co_await Say(Friend(), "Don't be like all these people \nand fly with your own wings!");
        co_await Say(Friend(), "Personally I prefer the air! <shake>See ya!</shake>");
        // FlyAway dereferences him untested, so without a body it must be skipped.
        if (Friend()) co_await FlyAway(Friend());
        co_await ShowPlayer();
    }

private:
    /// Over the western edge. If there is none, because he was not where he waited, he just leaves.
    Sequence FlyAway(Ref<CrewmateCharacter> marvin) {
        // Done before MoveTo, so that his AI does not steer against the walk.
        marvin->AI()->SetEnabled(false);    // nothing keeps him here any more
        CharacterControllerNavigator& navigator = *marvin->Navigator();
        navigator.MoveTo(navigator.Position() - 10.0f * Math::Right, false);
        // Ends with whichever comes first, the ground gone from under him or the walk over;
        // without the second test he could stand on flat land for ever.
        co_await Until([&marvin] { return !marvin->Navigator()->IsGrounded() || !marvin->Navigator()->IsMoving(); });
        // The wait has two ways to end, so this asks which it was.
        if (!navigator.IsGrounded()) {
            marvin->ParagliderCharacter()->SetIsParagliding(true);
            co_await Seconds(2);
        }
        // Changed before ApplyParty, which brings the crew in line with it.
        marvin->Data()->SetInParty(false);
        TheCrew().ApplyParty();
    }

    Ref<CardData> _card;
};
COMPONENT(Cutscene04UnlockMarvin)
