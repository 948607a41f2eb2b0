/*
 * Keeps who has been won, who of them is in the party and the energy they share, all saved in one
 * profile, and brings the bodies in the level in line with that. LoadProfile has to come first,
 * because the rest reads _profile. A change of party is a change of the crewmates' InParty flags
 * followed by ApplyParty, which rebuilds _partyCrewmates and then adds, removes or swaps bodies.
 * _crewmateAIs holds the crewmates that act on their own; Tick drains energy while one of them
 * works, and SetEnergy passes a new stage on to their stats.
 */
#include "Scripts/Game/Characters/Crew.h"

#include "Engine/Animation/AnimationClip.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(Crew)

namespace {

// In stages, not in percent: a fifth of one stage.
constexpr float RequiredPercentOfStageToEat = 0.2f;

// Indexed by EnergyStage(), where entry 0 is for a crew with no energy at all. A further entry
// raises the highest stage that SetEnergyMaxStage lets through.
constexpr float SpeedByEnergyStage[] = {0.75f, 0.75f, 1, 1.25f, 1.5f, 1.75f, 2};
constexpr int HighestEnergyStage = int(std::size(SpeedByEnergyStage)) - 1;

constexpr float StandUpTime = 1.1f, FarewellTime = 4;    // of those who have been freed

using List = std::vector<Ref<CrewmateData>>;

// By identity of the crewmate, with a plain search; the lists are short.
bool IsIn(const List& crewmates, const Ref<CrewmateData>& crewmate) {
    return std::find(crewmates.begin(), crewmates.end(), crewmate) != crewmates.end();
}

}    // namespace

Crew& TheCrew() { return *Game::Instance().Crew(); }

void Crew::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    // Sends the saved stage through its own clamp, 1 to 6, so that no save can lead past the end
    // of SpeedByEnergyStage. It comes before the energy, which is capped by it.
    SetEnergyMaxStage(EnergyMaxStage());
    _profile->Energy = PossibleEnergy(Energy());    // before any body takes its speed from it

    const Ref<CrewmateData> starting = Game::Instance().Player()->Character()->Data();
    // The row has to exist before the loop below, which loads every crewmate from its row.
    if (!Contains(starting)) AddRow(starting);
    // A saved leader who cannot be found, or who has no row, gives way to the one whose body is
    // already there.
    if (!ControlledCrewmate() || !Contains(ControlledCrewmate())) _profile->ControlledCharacter = starting;

    for (const auto& row : _profile->Crewmates) {
        const Ref<CrewmateData>& crewmate = row->DataIdReference.Data();
        crewmate->LoadProfile(row);
        _crewmates.push_back(crewmate);
        if (row->InParty) _partyCrewmates.push_back(crewmate);
    }
    // Whoever leads belongs to the party, whatever the save says. Being last in the list does no
    // harm, as LimitParty passes over the leader.
    if (!ControlledCrewmate()->InParty()) {
        ControlledCrewmate()->SetInParty(true);
        _partyCrewmates.push_back(ControlledCrewmate());
    }
    LimitParty();
    // The player already has the body of the starting crewmate, so that one is only linked; for
    // another leader it has to be replaced.
    if (ControlledCrewmate() == starting) {
        starting->SetInstantiatedCharacter(Game::Instance().Player()->Character());
    } else {
        ReplaceControlledBody(Vector3(0), Math::Unturned);
    }
    // Before the missing cards are given, so that a change of rank which they cause is heard here
    // too.
    Belongings().CardRankChanged.Add(this, &Crew::OnCardRankChanged);
    GiveMissingCards();
}

// Adds to the profile only. The row is shared with the caller, who still has to load the crewmate
// from it.
std::shared_ptr<CrewmateProfile> Crew::AddRow(const Ref<CrewmateData>& crewmate) {
    auto row = std::make_shared<CrewmateProfile>();
    row->DataIdReference = crewmate;
    _profile->Crewmates.Add(row);
    return row;
}

// Ask Contains first: nothing here turns away somebody who has a row already, and a second one
// would be added.
void Crew::Join(const Ref<CrewmateData>& crewmate) {
    crewmate->LoadProfile(AddRow(crewmate));
    _crewmates.push_back(crewmate);
}

/// The latest stay at home; whoever leads never does.
void Crew::LimitParty() {
    while (int(_partyCrewmates.size()) > PartyCapacity) {
        // From the back, so with eight members and the leader at the end, the seventh goes first
        // and then the sixth. Somebody is always found, because the list is longer than one and
        // holds the leader once.
        const auto last = std::find_if(_partyCrewmates.rbegin(), _partyCrewmates.rend(),
                                       [this](const auto& crewmate) { return crewmate != ControlledCrewmate(); });
        (*last)->SetInParty(false);
        // base() points one past the element of a reverse iterator; one step further back it is
        // the element itself.
        _partyCrewmates.erase(std::next(last).base());
    }
}

// The player lets go of the old body before it gets the new one, and the old one is destroyed
// last. The local reference is what still leads to it by then.
void Crew::ReplaceControlledBody(Vector3 position, const Quaternion& rotation) {
    GamePlayer& player = *Game::Instance().Player();
    const Ref<CrewmateCharacter> old = player.Character();
    player.SetCharacter({});
    player.SetCharacter(
        ControlledCrewmate()->InstantSpawnCharacter(position, rotation, &Game::Instance().sceneObject()));
    Destroy(old->sceneObject());
}

/// Who joined when met, or was there from the start, has brought a card along.
void Crew::GiveMissingCards() {
    PlayerInventory& inventory = Belongings();
    // These all have rows, so a new card takes OnCardRankChanged past AddCrewmateFromNewCard,
    // which would otherwise add to _crewmates during this loop.
    for (const Ref<CrewmateData>& crewmate : _crewmates) {
        const auto unlock = crewmate->UnlockType();
        const bool bringsCard =
            unlock == CrewmateData::Unlock::OnMeeting || unlock == CrewmateData::Unlock::MainCharacter;
        // Only at rank 0, so loading again gives nobody a second card.
        if (bringsCard && inventory.GetCardRank(crewmate->Card()) == 0) inventory.AddCards(crewmate->Card(), 1);
    }
}

bool Crew::Contains(const Ref<CrewmateData>& crewmate) const { return _profile->Crewmates.ContainsData(crewmate); }

Ref<CrewmateData> Crew::ControlledCrewmate() const { return _profile->ControlledCharacter.Data(); }

// Only notes the wish. The list of the party and the player's body follow in ApplyParty.
void Crew::SetControlledCrewmate(const Ref<CrewmateData>& crewmate) {
    _profile->ControlledCharacter = crewmate;
    crewmate->SetInParty(true);
}

// Joining depends on Contains and not on the rank: somebody who was met first and whose card comes
// later is reported at rank 1, but not added again.
void Crew::OnCardRankChanged(const Ref<CardData>& card, int rank) {
    const Ref<CrewmateData>& crewmate = card->Crewmate();
    if (rank == 1 && crewmate) Analytics::Instance().CrewmateUnlocked(crewmate->Id());
    if (crewmate && !Contains(crewmate)) AddCrewmateFromNewCard(crewmate);
    for (const Ref<CrewmateData>& member : _partyCrewmates) {
        if (const auto& body = member->InstantiatedCharacter()) body->UpdateStats();
    }
}

void Crew::ApplyParty() {
    const Ref<CrewmateData> leader = ControlledCrewmate();
    leader->SetInParty(true);
    // A copy, since the list is rewritten below and the comparison of both tells who leaves and
    // who is new.
    const List before = _partyCrewmates;
    // Those who stay keep their order and newcomers go to the end, where LimitParty cuts. If a
    // party of five gets two more flags, the first of them in roster order has the sixth place and
    // the other loses its flag.
    std::erase_if(_partyCrewmates, [](const Ref<CrewmateData>& crewmate) { return !crewmate->InParty(); });
    if (!IsIn(_partyCrewmates, leader)) _partyCrewmates.push_back(leader);
    for (const Ref<CrewmateData>& crewmate : _crewmates) {
        if (crewmate->InParty() && !IsIn(_partyCrewmates, crewmate)) _partyCrewmates.push_back(crewmate);
    }
    LimitParty();

    const GameLevel& island = *GameLevel::Current();
    for (const Ref<CrewmateData>& crewmate : before) {
        // At home everybody has a body, in the party or not, so nobody disappears there.
        if (!IsIn(_partyCrewmates, crewmate) && island.Type() != GameLevelType::HUB) Disappear(*crewmate);
    }
    // Place 0 is the leader's. Six newcomers would ask for places 1 to 6, and GetSpawnPosition
    // throws at 6, so the last one shares place 5.
    int place = 1;
    for (const Ref<CrewmateData>& crewmate : _partyCrewmates) {
        if (IsIn(before, crewmate) || crewmate->InstantiatedCharacter() || island.IsCompleted()) continue;
        Appear(crewmate, GetSpawnPosition(Vector3(0), Math::Forward, std::min(place++, PartyCapacity - 1)));
    }

    const Ref<CrewmateCharacter>& body = leader->InstantiatedCharacter();
    const Ref<CrewmateCharacter>& driven = Game::Instance().Player()->Character();
    // A leader without a body gets one where the old one stands; a leader who walks about already
    // is taken over as it is. If the player moves that body now, nothing is left to do.
    if (!body) {
        ReplaceControlledBody(driven->Navigator()->Position(), driven->Navigator()->Rotation());
    } else if (body != driven) {
        TakeOver(*body);
    }
}

void Crew::Disappear(CrewmateData& crewmate) {
    const Ref<CrewmateCharacter>& body = crewmate.InstantiatedCharacter();
    if (!body) return;
    // While the body still leads to its AI, and so that no loop over the list meets one that is
    // going.
    std::erase(_crewmateAIs, body->AI());
    crewmate.UnspawnCharacter();
}

// The AI is listed at once, but starts to act only when the fade is over.
void Crew::Appear(const Ref<CrewmateData>& crewmate, Vector3 position) {
    const SequenceHandle fade = crewmate->SpawnCharacter(position, Math::Unturned, &sceneObject());
    const Ref<CrewmateAI>& ai = crewmate->InstantiatedCharacter()->AI();
    _crewmateAIs.push_back(ai);
    ::Run(StartWorkSequence(ai, fade), &ai->sceneObject());
}

/// The old body works from now on, unless it leaves.
void Crew::TakeOver(CrewmateCharacter& body) {
    GamePlayer& player = *Game::Instance().Player();
    std::erase(_crewmateAIs, body.AI());
    const Ref<CrewmateCharacter>& old = player.Character();
    // Somebody who has just disappeared is no longer linked to this body and must not return to
    // the list.
    if (old->Data()->InstantiatedCharacter() == old) _crewmateAIs.push_back(old->AI());
    player.SetCharacter(body);
}

// Away from home, or with no level loaded, only the roster grows; the body comes with the next
// SpawnHUBCrewmates.
void Crew::AddCrewmateFromNewCard(const Ref<CrewmateData>& crewmate) {
    Join(crewmate);
    const Ref<GameLevel> level = GameLevel::Current();
    if (!level || level->Type() != GameLevelType::HUB) return;
    Appear(crewmate, Vector3(0));
}

/// Unless the player moves its body by then.
Sequence Crew::StartWorkSequence(Ref<CrewmateAI> ai, SequenceHandle fade) {
    co_await fade;
    if (!GamePlayer::IsPlayer(*ai->Character())) ai->SetEnabled(true);
}

void Crew::UnlockCrewmate(CrewmateAI& crewmateAI) {
    // The body stands on the island already, so it is adopted, not spawned: linked to its data,
    // moved under this object and listed.
    const Ref<CrewmateCharacter> body = crewmateAI.Character();
    const Ref<CrewmateData> crewmate = body->Data();
    if (!Contains(crewmate)) Join(crewmate);
    crewmate->SetInstantiatedCharacter(body);
    body->sceneObject().SetParent(&sceneObject());
    _crewmateAIs.emplace_back(crewmateAI);
    // Counted before it is added: with five in the party it becomes the sixth, with six it says
    // goodbye and leaves.
    crewmate->SetInParty(int(_partyCrewmates.size()) < PartyCapacity);
    if (crewmate->InParty()) {
        _partyCrewmates.push_back(crewmate);
    } else {
        ::Run(LeaveLaterSequence(crewmate), &body->sceneObject());
    }
    ::Run(RejoiceSequence(body), &body->sceneObject());
    crewmateAI.OnUnlock();
}

Sequence Crew::RejoiceSequence(Ref<CrewmateCharacter> character) {
    co_await Seconds(StandUpTime);
    character->CharacterAnimation()->Play(_cheer, 0.1f, 1);
    Pool::Instance().Spawn(*_joyFX, character->sceneObject().Position(), Math::Unturned, &sceneObject());
    Haptics::Pulse(HapticType::MediumImpact);
}

/// Not before all is said.
Sequence Crew::LeaveLaterSequence(Ref<CrewmateData> crewmate) {
    co_await Seconds(FarewellTime);
    co_await Until([] { return Cutscene::CanStart(); });
    // Asked again after the wait, as the player may have taken it into the party meanwhile.
    if (!crewmate->InParty()) Disappear(*crewmate);
}

void Crew::RemoveAllGuests() {
    // Changes flags only. _partyCrewmates still holds the guests until ApplyParty, hence the
    // second test when a new leader is sought.
    for (const Ref<CrewmateData>& crewmate : _crewmates) {
        if (crewmate->IsGuest()) crewmate->SetInParty(false);
    }
    if (ControlledCrewmate()->IsGuest()) {
        const auto isHost = [](const Ref<CrewmateData>& crewmate) { return !crewmate->IsGuest(); };
        const auto first = std::ranges::find_if(_partyCrewmates, isHost);
        // A host from the party if there is one, otherwise the first in the roster, which has to
        // hold at least one.
        SetControlledCrewmate(first != _partyCrewmates.end() ? *first : *std::ranges::find_if(_crewmates, isHost));
    }
    ApplyParty();
}

std::vector<Ref<CrewmateData>> Crew::GetCrewmatesAvailableForGatcha() const {
    using Unlock = CrewmateData::Unlock;
    std::vector<Ref<CrewmateData>> available;
    std::copy_if(_crewmates.begin(), _crewmates.end(), std::back_inserter(available),
                 [](const Ref<CrewmateData>& crewmate) { return crewmate->UnlockType() != Unlock::Never; });
    // Of those not won yet, only the GatchaOnly ones; who joins on meeting shows up after joining,
    // through the loop above. Contains keeps out those who were copied already.
    for (const Ref<CrewmateData>& crewmate : GameResources::Instance().Crewmates()) {
        if (crewmate->UnlockType() == Unlock::GatchaOnly && !Contains(crewmate)) available.push_back(crewmate);
    }
    return available;
}

// On the island.

void Crew::Spawn(const Ref<CrewmateData>& crewmate, Vector3 position) {
    _crewmateAIs.push_back(crewmate->InstantSpawnCharacter(position, Math::Unturned, &sceneObject())->AI());
}

void Crew::EnableAIs() {
    for (const Ref<CrewmateAI>& ai : _crewmateAIs) ai->SetEnabled(true);
}

void Crew::SpawnPartyCrewmateAIs(Vector3 position, Vector3 forward) {
    int place = 1;
    for (const Ref<CrewmateData>& crewmate : _partyCrewmates) {
        if (crewmate != ControlledCrewmate()) Spawn(crewmate, GetSpawnPosition(position, forward, place++));
    }
    EnableAIs();
}

Vector3 Crew::GetSpawnPosition(Vector3 origin, Vector3 forward, int index) {
    static constexpr Vector2 Places[PartyCapacity] = {{0, 0}, {-0.5f, -1}, {0.5f, -1}, {-1, -2}, {0, -2}, {1, -2}};
    if (index < 0 || index >= PartyCapacity) throw std::out_of_range("A party has no place " + std::to_string(index));
    // Forward turned a quarter to its right, for a level direction. Facing (1, 0, 0), right is (0,
    // 0, -1), and place 1 lies at (-1, 0, 0.5) from the origin.
    const Vector3 right{forward.z, forward.y, -forward.x};
    return origin + right * Places[index].x + forward * Places[index].y;
}

void Crew::SpawnHUBCrewmates() {
    for (const Ref<CrewmateData>& crewmate : _crewmates) {
        if (crewmate != ControlledCrewmate()) Spawn(crewmate, Vector3(0));
    }
    EnableAIs();
    ::Run(SpawnHUBCrewmatesSequence(), this);
}

Sequence Crew::SpawnHUBCrewmatesSequence() {
    co_await NextFrame();    // by then each has chosen something to do
    co_await NextFrame();
    // All were spawned on one spot, and this spreads them out.
    for (const Ref<CrewmateAI>& ai : _crewmateAIs) ai->WarpToDestination(true);
}

void Crew::UnspawnCrewmateAIs() {
    // The list is empty before the first body goes, so nothing that happens on the way finds half
    // of it.
    for (const Ref<CrewmateAI>& ai : std::exchange(_crewmateAIs, {})) {
        if (ai) ai->Character()->Data()->InstantUnspawnCharacter();
    }
}

// Energy.

float Crew::Energy() const { return _profile->Energy; }
int Crew::EnergyMaxStage() const { return _profile->MaxStage; }
int Crew::EnergyStage() const { return int(std::ceil(Energy())); }
void Crew::SetEnergyMaxStage(int stage) { _profile->MaxStage = std::clamp(stage, 1, HighestEnergyStage); }

/// Also for what a save may call a number.
float Crew::PossibleEnergy(float energy) const { return energy > 0 ? std::min(energy, float(EnergyMaxStage())) : 0; }

// Called every frame during work, so the event and the stats wait for a change of begun stage:
// 2.01 to 1.99 goes from stage 3 to 2, while 2.9 to 2.1 changes nothing.
void Crew::SetEnergy(float energy) {
    const int stage = EnergyStage();
    _profile->Energy = PossibleEnergy(energy);
    if (EnergyStage() == stage) return;
    EnergyStageChanged.Raise();
    for (const Ref<CrewmateAI>& ai : _crewmateAIs) {
        if (ai) ai->Character()->UpdateStats();
    }
}

float Crew::EnergyStatsMultiplier() const { return SpeedByEnergyStage[EnergyStage()]; }

bool Crew::NeedToEat() const {
    const int bestMeal = GameLevel::Current()->CookingPotInteractable()->MaxCookedItemStage();
    // With a best meal of stage 3 they are hungry below 2.8, so nobody eats for a trifle.
    return Energy() < float(bestMeal) - RequiredPercentOfStageToEat;
}

void Crew::Tick() {
    if (!_energyEnabled) return;
    // One who works costs as much as six. A minute of work takes 60 / 300 = 0.2 of a stage, just
    // the margin in NeedToEat.
    const bool isWorking = std::any_of(_crewmateAIs.begin(), _crewmateAIs.end(), [](const Ref<CrewmateAI>& ai) {
        return ai && ai->IsEnabled() && ai->IsWorking();
    });
    if (isWorking) SetEnergy(Energy() - Time::Delta() / TimeToEmptyEnergyStage);
}
