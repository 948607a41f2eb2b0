#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

class CardData;
class CrewmateCharacter;
class CrewmateData;
class Navigator;
enum class CharacterActionAnimation;
struct CutsceneProgression;

/// The base of scripted scenes. Each waits on its island for its moment, plays once, and reads like a play:
///
///     Sequence Cutscene02BuildWorkshop::PlaySequence() {
///         co_await Until([this] { return _workshopBuilding->IsBuild(); });
///         co_await Begin();
///         const Ref<CrewmateCharacter> lily = CheckCrewmate(_crewmateCardData);
///         co_await Show(lily, 1.5f);
///         co_await WalkTo(lily, _targetCutscene);
///         FaceEachOther(lily, Player());
///         co_await Say(lily, "Drop items into its storage.");
///     }
///
/// The controls, the camera, the light and whoever acted are given back when it ends, also if it breaks off: because
/// the island has gone, or something has failed. Then it plays anew on the next visit. Directions for somebody who is
/// not there do nothing, so that a scene without him still comes to its end.
///
/// Whoever has watched a minute of it, and was interrupted each time, gets only what it has to give: also those who
/// play in short moments must get on.
class Cutscene : public Component {
public:
    /// A quiet moment: the player is free to walk, and no screen and no other scene is open.
    static bool CanStart();
    /// Does one of the island play, or hold the stage?
    static bool IsOnStage();
    /// The body of somebody of the crew, if there is one.
    static Ref<CrewmateCharacter> CheckCrewmate(const Ref<CrewmateData>& crewmate);
    /// Leads somebody to a mark, and turns him the way it faces. The handle ends when he gets there.
    static SequenceHandle MoveAndLookAt(Navigator& navigator, const Ref<SceneObject>& mark);
    /// The player is its own character again, if it is not already.
    static SequenceHandle SwapToMainCharacter();

    // An empty stage. Whoever of the party has been hidden comes back to where he was, and to his work.
    static void HideAllCharacters();
    static void ShowAllCharacters();
    /// Somebody of the crew appears at a place, wherever he is now. The handle ends once he can be seen.
    static SequenceHandle ShowCharacter(const Ref<CrewmateData>& crewmate, Vector3 place, const Quaternion& rotation);
    /// The party's bodies stay, unseen; others leave the world.
    static SequenceHandle HideCharacter(const Ref<CrewmateData>& crewmate);

    FIELDS(Component)

protected:
    /// Where the saved game remembers that it has been played.
    explicit Cutscene(bool CutsceneProgression::*hasPlayed) : _hasPlayed(hasPlayed) {}

    /// The whole scene, the wait for its moment included.
    virtual Sequence PlaySequence() = 0;
    /// What it leads to, such as a screen that opens. By now everything has been given back,
    /// and the HUD shows what is new.
    virtual void OnPlayed() {}

    // The stage.

    /// As anywhere, but nobody waits in a scene that only has to give.
    TimeWait Seconds(double seconds) const { return {_isBrief ? 0 : seconds}; }
    /// Waits for a quiet moment. Then the HUD goes, the player stands still, and bars slide in.
    Sequence Begin();
    /// On arrival: at once, and the screen is black.
    void BeginInBlack();
    Tween FadeToBlack(float duration);
    Tween FadeIn(float duration);
    /// Black screen and bars stay after the end, for the voyage that follows.
    void StayInBlack() { _staysInBlack = true; }

    // The camera. It comes back by itself in the end.

    void CutTo(Vector3 place);
    Tween Show(Vector3 place, float duration);
    /// And follows him.
    Tween Show(const Ref<CrewmateCharacter>& actor, float duration);
    /// Places that are worth a visit, one after the other.
    Sequence ShowAll(std::vector<Vector3> places);
    /// The ship that will take the crew on, or where it has to be built. Then the player again.
    Sequence ShowShip();
    Tween ShowPlayer();

    /// The player gets it, and sees it. Only one, even if the scene has to play again.
    Sequence GiveCard(Ref<CardData> card);

    // Those who act. From their first direction on they do nothing by themselves.

    static const Ref<CrewmateCharacter>& Player();
    /// Whoever of the party is at the player's side; may be empty.
    static Ref<CrewmateCharacter> Companion();
    /// The first who still waits on the island to be freed; may be empty.
    static Ref<CrewmateCharacter> WhoWaits();
    /// Puts him on a mark, behind a fade of his own. The handle ends once he stands there;
    /// let him turn or walk after it.
    SequenceHandle Place(const Ref<CrewmateCharacter>& actor, const Ref<SceneObject>& mark);
    SequenceHandle Place(const Ref<CrewmateCharacter>& actor, Vector3 place, const Quaternion& rotation);
    /// With a speed, he keeps it until the end.
    SequenceHandle WalkTo(const Ref<CrewmateCharacter>& actor, const Ref<SceneObject>& mark, float speed = 0);
    /// He leaves the scene for a place of his own, and stays there, also after the end.
    void SendTo(const Ref<CrewmateCharacter>& actor, const Ref<SceneObject>& post);
    void Face(const Ref<CrewmateCharacter>& actor, Vector3 place);
    void FaceEachOther(const Ref<CrewmateCharacter>& one, const Ref<CrewmateCharacter>& other);
    void Pose(const Ref<CrewmateCharacter>& actor, CharacterActionAnimation pose, float duration);
    /// Plays a clip from Content/Characters/Clips once.
    void Act(const Ref<CrewmateCharacter>& actor, const std::string& clip);
    /// The player taps it away.
    SequenceHandle Say(const Ref<CrewmateCharacter>& actor, std::string_view line);
    /// It goes by itself.
    SequenceHandle Exclaim(const Ref<CrewmateCharacter>& actor, std::string_view line);

    void OnStarted() override;
    void Tick() override;
    void OnDestroyed() override { _playing.Stop(); }

private:
    struct Actor {
        Ref<CrewmateCharacter> body;
        bool actedAlone;
    };

    Sequence WholeSequence();
    void TakeStage(bool isInstant);
    /// False if there is nobody to direct, or nothing to act.
    bool Take(const Ref<CrewmateCharacter>& actor);
    void GiveBack(bool isBrokenOff);
    void Release(const Actor& actor, bool isBrokenOff);

    bool CutsceneProgression::*_hasPlayed;
    SequenceHandle _playing;
    bool _isOnStage = false, _staysInBlack = false;
    bool _isBrief = false;
    std::vector<Actor> _actors;
};
