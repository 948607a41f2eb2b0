#pragma once
#include "Engine/Time/Sequence.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/Saved.h"

class CrewmateCharacter;

enum class CrewmateStatRating { F, E, D, C, B, A, S };
ENUM(CrewmateStatRating, F, E, D, C, B, A, S)

/// One of the crew: how it looks, how it joins, and what it is good at. While the game runs, it also knows its saved
/// record and its body in the world.
class CrewmateData : public DataAsset, public ICardProvider {
public:
    using GameProfile = CrewmateProfile;

    /// How it joins, and whether chests and the shop offer its card.
    enum class Unlock {
        OnMeeting,             // brings its card along
        GatchaAfterMeeting,    // a guest until its card is found; offered once it has been met
        GatchaOnly,            // offered from the start
        Never,                 // never offered
        MainCharacter          // the player's own; brings its card along
    };

    struct Stats {
        CrewmateStatRating MiningPower = CrewmateStatRating::D;
        CrewmateStatRating WoodCuttingPower = CrewmateStatRating::D;
        CrewmateStatRating GatheringPower = CrewmateStatRating::D;
        CrewmateStatRating BuildPower = CrewmateStatRating::D;
        CrewmateStatRating FactoryPower = CrewmateStatRating::D;
        FIELDS(Record, MiningPower, WoodCuttingPower, GatheringPower, BuildPower, FactoryPower)
    };

    static constexpr int CardRankMax = 3;

    static std::string GetIdFromName(const std::string& name) { return "CREW." + name; }
    /// The rating of a speed: 1 is D, and each quarter more is one better.
    static CrewmateStatRating GetStatRating(float value);

    const std::string& DisplayName() const { return _displayedName; }
    const Ref<Sprite>& Icon() const { return _icon; }
    const Ref<Sprite>& Preview() const { return _preview; }
    const Color& UIColor() const { return _uiColor; }
    const Color& UIColor2() const { return _uiColor2; }
    const Color& UIColor3() const { return _uiColor3; }
    ::Rarity Rarity() const { return _rarity; }
    Unlock UnlockType() const { return _unlockType; }
    /// The first entry counts for card ranks 0 and 1.
    const std::vector<Stats>& StatsPerRank() const { return _statsPerRank; }
    const Ref<CardData>& Card() const override { return _card; }

    /// In the crew, but its card has not been found yet.
    bool IsGuest() const;
    bool InParty() const { return _profile->InParty; }
    void SetInParty(bool inParty) { _profile->InParty = inParty; }

    /// Makes its card, and a record that is not saved. The registry does this once.
    void Initialize();
    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    /// Its body in the world, if it has one.
    const Ref<CrewmateCharacter>& InstantiatedCharacter() const { return _instantiatedCharacter; }
    /// Binds the body's inventory to the record. Nothing, or a destroyed body, lets the present one go.
    void SetInstantiatedCharacter(const Ref<CrewmateCharacter>& character);

    // Brings its body into the world and out of it: at once, or with the fade that is returned.
    const Ref<CrewmateCharacter>& InstantSpawnCharacter(Vector3 position, const Quaternion& rotation,
                                                        SceneObject* parent);
    SequenceHandle SpawnCharacter(Vector3 position, const Quaternion& rotation, SceneObject* parent);
    void InstantUnspawnCharacter();
    SequenceHandle UnspawnCharacter();
    /// For the body, when it goes by itself.
    void OnCharacterDestroy(CrewmateCharacter& character);

    FIELDS(DataAsset, _displayedName, _character, _icon, _preview, _uiColor, _uiColor2, _uiColor3, _rarity, _unlockType,
           _statsPerRank)

protected:
    std::string_view Kind() const override { return "CREW."; }

private:
    static Sequence UnspawnSequence(Ref<CrewmateCharacter> character);

    std::string _displayedName;
    Ref<CrewmateCharacter> _character;
    Ref<Sprite> _icon, _preview;
    Color _uiColor{0, 0, 0}, _uiColor2{0.5f, 0.5f, 0.5f}, _uiColor3{0, 0, 0};
    ::Rarity _rarity = ::Rarity::Common;
    Unlock _unlockType = Unlock::OnMeeting;
    std::vector<Stats> _statsPerRank{3};

    Saved<GameProfile> _profile;
    Ref<CrewmateCharacter> _instantiatedCharacter;
    std::unique_ptr<CardData> _ownedCard;
    Ref<CardData> _card;
};
ENUM(CrewmateData::Unlock, OnMeeting, GatchaAfterMeeting, GatchaOnly, Never, MainCharacter)
