/*
 * Holds the waiting and meeting that rescue scenes share.
 */
#include "Scripts/Game/Cutscenes/RescueCutscene.h"

#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Items/CrewmateData.h"

COMPONENT(RescueCutscene)

Sequence RescueCutscene::AwaitRescue() {
    co_await Until([this] { return TheCrew().Contains(_crewmateCardData); });
    co_await Seconds(0.5f);    // the way that has opened is seen first
    co_await Begin();
    co_await Show(Friend(), 1.5f);
    // The last test covers a player who already steers him, when waiting for his AI alone might
    // never end.
    co_await Until([this] {
        const Ref<CrewmateCharacter> body = Friend();
        return !body || body->AI()->IsEnabled() || GamePlayer::IsPlayer(*body);
    });
}

Sequence RescueCutscene::Meet() {
    co_await AwaitRescue();
    const Ref<CrewmateCharacter> body = Friend();
    // Ends Meet alone; the scene that called it goes on.
    if (!body) co_return;
    // Player and friend move at the same time, and both must have arrived before they are turned
    // to each other.
    const SequenceHandle placed = Place(Player(), _playerTargetCutscene);
    co_await WalkTo(body, _targetCutscene);
    co_await placed;
    FaceEachOther(body, Player());
}

const Ref<CardData>& RescueCutscene::OwnCard() const { return _crewmateCardData->Card(); }
