#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"

class CardData;
class CrewmateData;
struct CrewProfile;

/// Everybody the player has won, who of them comes along to the islands, and the energy they share.
class Crew : public Component {
public:
    using GameProfile = CrewProfile;

    static constexpr int PartyCapacity = 6;

    /// Once, after the player has its own profile.
    void LoadProfile(std::shared_ptr<GameProfile> profile);

    /// In the order in which they came.
    const std::vector<Ref<CrewmateData>>& Crewmates() const { return _crewmates; }
    const std::vector<Ref<CrewmateData>>& PartyCrewmates() const { return _partyCrewmates; }
    bool Contains(const Ref<CrewmateData>& crewmate) const;
    /// Whose body the player moves.
    Ref<CrewmateData> ControlledCrewmate() const;
    void SetControlledCrewmate(const Ref<CrewmateData>& crewmate);

    /// Whose cards may be in chests and in the shop. Nobody twice.
    std::vector<Ref<CrewmateData>> GetCrewmatesAvailableForGatcha() const;

    /// From 0 to EnergyMaxStage.
    float Energy() const;
    void SetEnergy(float energy);
    int EnergyMaxStage() const;
    void SetEnergyMaxStage(int stage);
    /// Begun stages: 2 for an energy of 1.1.
    int EnergyStage() const;
    /// How fast the crew works and walks.
    float EnergyStatsMultiplier() const;
    Event<> EnergyStageChanged;

    FIELDS(Component)
    OPERATIONS(SetEnergy, SetEnergyMaxStage)

private:
    std::shared_ptr<struct CrewmateProfile> AddRow(const Ref<CrewmateData>& crewmate);
    void TakeControlledBody(const Ref<CrewmateData>& starting);
    void GiveMissingCards();
    /// A new card brings its crewmate along.
    void OnCardRankChanged(const Ref<CardData>& card, int rank);

    std::shared_ptr<GameProfile> _profile;
    std::vector<Ref<CrewmateData>> _crewmates, _partyCrewmates;
};
