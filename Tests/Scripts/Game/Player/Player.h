#pragma once
#include <functional>
#include <random>

#include "Tests/Scripts/Game/Player/Sight.h"
#include "Tests/Scripts/Game/Thumb.h"

class Factory;

/// Somebody who has never played before: goes where the hint arrow points, reads the boards over things, gathers what
/// they want, and taps from line to line. Knows only what can be seen, and acts only through the screen.
///
/// What to do is decided anew whenever the last thing is done or nothing happens there any more, and so the game goes
/// on from wherever it was left. What would annoy a person fails the test.
class Player : public Thumb {
public:
    struct Person {
        const char* begins = "";    // in one of Content/SavedGames, or where everybody does
        std::uint64_t seed = 1;
        int width = Screen::DefaultWidth, height = Screen::DefaultHeight;
        float framesPerSecond = 60;
        double thinkingTime = 1.2;    // before something new, in seconds
        double whims = 0;             // how often it does something else instead, from 0 to 1
    };
    explicit Player(const Person& person);

    /// For so many minutes at most. False if that was not enough, or if something was wrong.
    bool PlayUntil(const std::function<bool()>& isOver, double minutes);
    /// The game is put away, and the phone ends it.
    void Interrupt();

    /// Since the game was first started.
    double Minutes() const { return Now() / 60; }
    /// The map shows nothing any more that could be fetched.
    bool IsContent() const { return _isContent; }
    /// What the player did, and when.
    const std::string& Diary() const { return _diary; }

private:
    /// Somewhere to go and stand, for a reason.
    struct Errand {
        std::string why;
        Ref<Interactable> at;
        std::function<bool()> isDone;    // empty: once nothing happens there any more
        std::optional<Vector3> edge;     // from here on it swims or glides there
    };
    using Plan = std::optional<Errand>;

    /// Seconds of the player's own clock, which no pause and no end of the game stops.
    static double Now();
    void TakePhone();
    void Step();
    bool IsErrandOver() const;
    void Notice();
    void Note(const std::string& event);
    void Complain(const std::string& trouble);

    // Where a scene or a screen wants attention.
    void Attend();
    bool PickIsland();
    void Cook(const UICookingMinigame& game);
    void TapAt(Vector2 place);
    void Swipe(float up);

    // On the way, and there.
    void Begin(Plan plan);
    void Wait();
    void Go();
    bool IsOnLift() const;
    void Head(Vector3 place);
    void FindWay();
    void Use();
    /// Where one can stand to use it; empty if nobody gets there now.
    std::optional<Vector3> PlaceAt(const Interactable& piece) const;
    bool CanReach(const Interactable& piece) const { return PlaceAt(piece).has_value(); }

    // What to do next: the first of these that there is.
    Plan Choose();
    Plan Whim();
    Plan FollowHint();
    Plan OpenChest();
    Plan OpenChestBeyond();
    Plan FeedCrew();
    Plan Build();
    Plan Sail();

    // And how. They are empty if it cannot be done, or is done already.
    Plan Serve(Interactable& piece);
    Plan Obtain(const Ref<ItemData>& item, int count);
    Plan Withdraw(const Ref<ItemData>& item, int count);
    Plan Craft(const Factory& station, int count);
    Plan Gather(const Ref<ItemData>& item, int count);

    const Person _person;
    std::mt19937_64 _mood;
    std::string _diary;
    bool _isUpset = false;

    std::vector<float> _account;
    bool _isFree = false;
    double _lastEvent = 0, _lastLook = 0, _lastPlan = 0, _restUntil = 0;

    Plan _errand;
    std::optional<Vector3> _goal;
    std::vector<Vector3> _corners;    // of the way there, the next one last
    double _wayFound = 0, _lastStep = 0;
    Vector3 _lastPlace{0};
    bool _isThere = false, _isCrossing = false, _wantsToSail = false, _isContent = false;
};
