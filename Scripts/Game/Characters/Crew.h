#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Items/Saved.h"

class AnimationClip;
class CardData;
class CrewmateAI;
class CrewmateCharacter;
class CrewmateData;
class PoolableParticleFX;
struct CrewmateProfile;
struct CrewProfile;

/// Everybody the player has won, who of them comes along to the islands, and the energy they share.
class Crew : public Component {
public:
    using GameProfile = CrewProfile;

    static constexpr int PartyCapacity = 6;
    static constexpr float TimeToEmptyEnergyStage = 300;    // seconds of work

    /// Once, after the player has its own profile.
    void LoadProfile(std::shared_ptr<GameProfile> profile);

    /// In the order in which they came.
    const std::vector<Ref<CrewmateData>>& Crewmates() const { return _crewmates; }
    const std::vector<Ref<CrewmateData>>& PartyCrewmates() const { return _partyCrewmates; }
    bool Contains(const Ref<CrewmateData>& crewmate) const;
    /// Whose body the player moves.
    Ref<CrewmateData> ControlledCrewmate() const;
    void SetControlledCrewmate(const Ref<CrewmateData>& crewmate);

    /// Brings the island in line with who is in the party now, and with whom the player wants to be. Whoever comes too
    /// late for a place stays at home.
    void ApplyParty();
    /// Who has been won is at home, and not in the party yet.
    void AddCrewmateFromNewCard(const Ref<CrewmateData>& crewmate);
    /// Who waited on the island is free, and comes along if there is room.
    void UnlockCrewmate(CrewmateAI& crewmateAI);
    /// At home: those whose cards the player has not found yet leave the party.
    void RemoveAllGuests();

    /// Whose cards may be in chests and in the shop. Nobody twice.
    std::vector<Ref<CrewmateData>> GetCrewmatesAvailableForGatcha() const;

    // On the island. The body that the player moves is not among these.

    const std::vector<Ref<CrewmateAI>>& CrewmateAIs() const { return _crewmateAIs; }
    /// The party, in two rows behind this place.
    void SpawnPartyCrewmateAIs(Vector3 position, Vector3 forward);
    /// Everybody, each where it wants to be.
    void SpawnHUBCrewmates();
    void UnspawnCrewmateAIs();
    /// The place of member 0 to 5: 0 leads, 1 and 2 follow, then the others. Throws std::out_of_range.
    static Vector3 GetSpawnPosition(Vector3 origin, Vector3 forward, int index);

    /// From 0 to EnergyMaxStage.
    float Energy() const;
    void SetEnergy(float energy);
    int EnergyMaxStage() const;
    void SetEnergyMaxStage(int stage);
    /// A better meal than any before has been cooked.
    void UpgradeEnergyStage(int stage) { SetEnergyMaxStage(stage); }
    /// Begun stages: 2 for an energy of 1.1.
    int EnergyStage() const;
    /// How fast the crew works and walks.
    float EnergyStatsMultiplier() const;
    Event<> EnergyStageChanged;
    /// Would the best meal of this island's pot do it good?
    bool NeedToEat() const;
    /// Does work cost energy here? The HUD shows it if it does.
    bool EnergyEnabled() const { return _energyEnabled; }
    void SetEnergyEnabled(bool isEnabled) { _energyEnabled = isEnabled; }

    FIELDS(Component, _cheer, _joyFX)
    OPERATIONS(SetEnergy, SetEnergyMaxStage)

protected:
    void Tick() override;

private:
    std::shared_ptr<CrewmateProfile> AddRow(const Ref<CrewmateData>& crewmate);
    void Join(const Ref<CrewmateData>& crewmate);
    void LimitParty();
    /// The player's body turns into that of whom it wants to be, at once.
    void ReplaceControlledBody(Vector3 position, const Quaternion& rotation);
    void TakeOver(CrewmateCharacter& body);
    void Appear(const Ref<CrewmateData>& crewmate, Vector3 position);
    void Disappear(CrewmateData& crewmate);
    void GiveMissingCards();
    /// A new card brings its crewmate along; any better one may make everybody better.
    void OnCardRankChanged(const Ref<CardData>& card, int rank);
    Sequence StartWorkSequence(Ref<CrewmateAI> ai, SequenceHandle fade);
    Sequence RejoiceSequence(Ref<CrewmateCharacter> character);
    Sequence LeaveLaterSequence(Ref<CrewmateData> crewmate);
    float PossibleEnergy(float energy) const;
    void Spawn(const Ref<CrewmateData>& crewmate, Vector3 position);
    void EnableAIs();
    Sequence SpawnHUBCrewmatesSequence();

    Ref<AnimationClip> _cheer;    // of those who have been freed
    Ref<PoolableParticleFX> _joyFX;

    Saved<GameProfile> _profile;
    std::vector<Ref<CrewmateData>> _crewmates, _partyCrewmates;
    std::vector<Ref<CrewmateAI>> _crewmateAIs;
    bool _energyEnabled = false;
};

/// That of the running game.
Crew& TheCrew();
