/*
 * Plays the game on its own like a person with a phone, and fails the test when play gets stuck.
 * PlayUntil repeats Step until its condition holds. During a scene or screen Step lets Attend tap
 * through it; otherwise an errand comes from Choose, is started by Begin, walked by Go and carried
 * out by Use. They share the errand, the corners still ahead and several times taken from Now, of
 * which _restUntil holds back the next act. Complain sets _isUpset, and PlayUntil then stops
 * before another Step.
 */
#include "Tests/Scripts/Game/Player/Player.h"

#include "Engine/Core/Random.h"
#include "Engine/Interface/Control.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICookingMinigame.h"
#include "Scripts/Game/UI/UIWorldMap.h"

namespace {

constexpr double LookInterval = 0.2, WayInterval = 0.5;
constexpr double ReadingTime = 1.2;
constexpr double Patience = 1.5;    // without an event, before something else seems better
constexpr double Boredom = 30;      // nobody waits longer
constexpr double LongestScene = 90;
constexpr double StuckTime = 3;
constexpr float Near = 0.2f, Pace = 0.3f, LiftHeight = 2;

float Distance(Vector3 from, Vector3 to) { return glm::length(Math::Flat(to - from)); }

}    // namespace

Player::Player(const Person& person) : Thumb(true), _person(person), _mood(person.seed) {
    framesLeft = std::numeric_limits<int>::max();    // PlayUntil has an end of its own
    BeginAt(person.begins);
    TakePhone();
}

// Runs after BeginAt and again after Restart, so that seed, screen and frame time are the person's
// own in both cases.
void Player::TakePhone() {
    Random::SetSeed(_person.seed);
    Screen::SetSize(_person.width, _person.height);
    frameTime = 1 / _person.framesPerSecond;
}

// Subtracting first keeps the large part that both dates share out of the double, where it would
// cost precision.
double Player::Now() { return double(Time::UtcTicks() - FirstDate) / double(Time::TicksPerSecond); }

// The condition is asked before each step, so one that already holds costs no frame and also wins
// over a complaint from the last step. The minutes count from this call.
bool Player::PlayUntil(const std::function<bool()>& isOver, double minutes) {
    for (const double end = Minutes() + minutes; !isOver(); Step()) {
        if (Minutes() > end) Complain("It takes too long");
        if (_isUpset) return false;
    }
    return true;
}

void Player::Interrupt() {
    (*this)->SetPaused(true);
    Restart();
    TakePhone();
    _errand.reset();
    _corners.clear();
    // Whatever Notice sees next differs from an empty account, so the wait for an event starts
    // anew.
    _account.clear();
}

void Player::Complain(const std::string& trouble) {
    // Only the first trouble is reported: exchange sets the mark and returns what it was before.
    if (std::exchange(_isUpset, true)) return;
    ADD_FAILURE() << trouble << "\nat " << Place().x << ", " << Place().z << " after " << Minutes() << " minutes:\n"
                  << _diary;
}

void Player::Step() {
    if (!GameLevel::Current()) return Frame();
    Notice();
    // The last moment with something to do, from which Wait measures how long there has been no
    // plan.
    if (_errand || !Cutscene::CanStart()) _lastPlan = Now();
    if (!Cutscene::CanStart()) return Attend();
    if (Now() < _restUntil) return Frame();
    // On a lift even a finished errand is kept, as the player cannot turn to another one halfway
    // up.
    if (!_errand || (IsErrandOver() && !IsOnLift())) {
        Begin(Choose());
    } else if (_isThere) {
        Use();
    } else {
        Go();
    }
}

bool Player::IsErrandOver() const {
    const auto& [why, at, isDone, edge] = *_errand;
    // A piece that is gone ends the errand, and so does isDone where there is one. Patience counts
    // only after arrival and is renewed by events: with the last one at second 10, the errand is
    // over after 11.5.
    return !at || (isDone ? isDone() : false) || (_isThere && Now() > _lastEvent + Patience);
}

void Player::Notice() {
    if (Now() < _lastLook + LookInterval) return;
    _lastLook = Now();
    std::vector<float> account = Sight::Account();
    const bool isFree = Cutscene::CanStart();
    // A changed account is an event, and so is the beginning or end of a scene.
    if (account != _account || isFree != _isFree) _lastEvent = Now();
    _account = std::move(account);
    _isFree = isFree;
    if (Now() > _lastEvent + (isFree ? Boredom : LongestScene)) Complain("Nothing has happened for a long time");
}

// Scenes and screens.

void Player::Attend() {
    if (_errand) _restUntil = Now() + ReadingTime;
    _errand.reset();
    // Comes before the rest below, as the cursor has to be watched in each frame.
    if (const auto game = Sight::Cooking()) return Cook(*game);
    if (Now() < _restUntil) return Frame();
    _restUntil = Now() + ReadingTime;
    if (const auto shown = Sight::Lesson()) return TapAt(*shown);
    const std::vector<Control*> buttons = Sight::Buttons();
    // With no island left to see, PickIsland gives false and the buttons below get their turn, so
    // the map can be closed.
    if (_wantsToSail && GameUI::Instance().Screen<UIWorldMap>().IsActive() && PickIsland()) return;
    // The order decides if several are shown: Deliver is pressed before Close.
    for (const char* name : {"Deliver", "Continue", "Close", "Yes"}) {
        const auto named =
            std::ranges::find_if(buttons, [=](auto* button) { return button->sceneObject().Name() == name; });
        if (named != buttons.end()) return Tap(**named);
    }
    buttons.empty() ? TapAt(Screen::Size() * 0.5f) : Tap(*buttons.front());
}

/// One that is new, or where something is left. False if there is none: this was the whole game.
bool Player::PickIsland() {
    const Ref<Control> island = Sight::IslandToSee();
    _isContent = !island;
    if (_isContent) return false;
    if (Sight::CanBePressed(*island)) {
        Note("sail to " + island->sceneObject().Name());
        Tap(*island);
    } else {
        // The island cannot be pressed yet, so the map is moved by a third of the screen's height
        // and tried again after the reading time.
        Swipe(Screen::Size().y / 3);
    }
    return true;
}

void Player::Cook(const UICookingMinigame& game) {
    const Sight::Bar bar = Sight::BarOf(game);
    // 0 is the beginning of the green zone and 1 its end. Only the middle half is good enough:
    // with green from 0.4 to 0.6, a cursor at 0.5 gives 0.5 and is tapped, one at 0.44 gives 0.2
    // and is not.
    const float part = (bar.cursor - bar.greenBegin) / (bar.greenEnd - bar.greenBegin);
    if (part < 0.25f || part > 0.75f) return Frame();
    TapAt(Screen::Size() * 0.5f);
}

void Player::TapAt(Vector2 place) {
    // The frame between press and release lets the game see the finger down before it is gone.
    Touches::Press(0, place);
    Frame();
    Touches::Release(0, place);
    Frame();
}

void Player::Swipe(float up) {
    Vector2 place = Screen::Size() * 0.4f;
    Touches::Press(0, place);
    for (int i = 0; i < 10; ++i) {
        Frame();
        Touches::Move(0, place += Vector2(0, up / 10));
    }
    // Lets the game see the last of the ten moves before the finger is lifted.
    Frame();
    Touches::Release(0, place);
    Frame();
}

// On the way, and there.

void Player::Begin(Plan plan) {
    if (!plan) return Wait();
    // Has to be compared before the old errand is replaced. The same reason again is neither noted
    // nor thought over, so one task on many pieces goes on without pauses.
    if (!_errand || _errand->why != plan->why) {
        Note(plan->why);
        _restUntil = Now() + _person.thinkingTime;
    }
    Lift();
    _errand = std::move(plan);
    _goal = _errand->edge ? _errand->edge : PlaceAt(*_errand->at);
    _isThere = _isCrossing = false;
    // Puts the last search far in the past, so that Go looks for a way without waiting for the
    // interval.
    _wayFound = 0;
    _corners.clear();
    // The time spent thinking must not count as being stuck.
    _lastStep = std::max(_restUntil, Now());
    // Go uses _goal unchecked; this complaint makes PlayUntil stop before it gets there.
    if (!_goal) Complain("There is no way: " + _errand->why);
}

void Player::Note(const std::string& event) {
    char time[16];
    // 125 seconds become 2:05.
    std::snprintf(time, sizeof(time), "%3d:%02d  ", int(Now()) / 60, int(Now()) % 60);
    _diary += time + event + "\n";
}

/// Whoever is done with an island may sail home from anywhere.
void Player::Wait() {
    Lift();
    if (Now() > _lastPlan + Boredom) Complain("There is nothing to do");
    // After 10 seconds without a plan the player looks for the way home; after 30 the complaint
    // above ends the game.
    if (Now() < _lastPlan + Boredom / 3) return;
    const std::vector<Control*> buttons = Sight::Buttons();
    const auto home =
        std::ranges::find_if(buttons, [](auto* button) { return button->sceneObject().Name() == "Home"; });
    if (home == buttons.end()) return;
    _wantsToSail = true;
    Tap(**home);
}

void Player::Go() {
    // Beyond the edge no way is searched; the player heads straight for the piece. _isThere stays
    // false here, so Patience cannot end such an errand, only isDone or the loss of the piece.
    if (_isCrossing) return Head(_errand->at->sceneObject().Position());
    if (!IsOnLift() && Now() > _wayFound + WayInterval) FindWay();
    while (!_corners.empty() && Distance(_corners.back(), Place()) < Near) _corners.pop_back();
    if (_corners.empty() && _errand->edge) {
        _isCrossing = true;
    } else if (_corners.empty()) {
        Push({0, 0});    // the thumb is on the screen, also if the player stands there already
        Lift();
        _isThere = true;
        // Gives the piece the full Patience from the arrival, however long ago the last event was.
        _lastEvent = std::max(_lastEvent, Now());
    } else {
        Head(_corners.back());
    }
}

/// There is no way but on.
bool Player::IsOnLift() const { return !_corners.empty() && std::abs(_corners.back().y - Place().y) > LiftHeight; }

void Player::Head(Vector3 place) {
    // Only a move of more than Pace counts as a step, so trembling against a wall does not. Height
    // is included, so a ride on a lift counts too.
    if (glm::distance(_lastPlace, Place()) > Pace) {
        _lastPlace = Place();
        _lastStep = Now();
    }
    if (Now() > _lastStep + StuckTime) Complain("Something is in the way");
    const Vector3 way = glm::normalize(Math::Flat(place - Place()));
    Push({way.x, way.z});
}

void Player::FindWay() {
    _wayFound = Now();
    NavigationPath path;
    Navigation::Instance().CalculatePath(Place(), *_goal, path, NavigatorSize::Small, false);
    // Stored backwards, so that the next corner is at the back and cheap to remove: from A, B, C
    // with the player at A, there remain C, B.
    _corners.assign(path.corners.rbegin(), path.corners.rend());
    if (_corners.size() > 1) _corners.pop_back();    // where the player stands
}

void Player::Use() {
    if (Now() >= _restUntil) {
        // Step only runs frames until then, so offers are looked for five times a second at most.
        _restUntil = Now() + LookInterval;
        if (const Ref<Button> offer = Sight::Offer()) return Tap(*offer);
    }
    Frame();
}

std::optional<Vector3> Player::PlaceAt(const Interactable& piece) const {
    constexpr int Sides = 12;
    constexpr float Interval = 0.25f, Height = 1.5f;
    const Navigation& ways = Navigation::Instance();
    const Bounds zone = piece.Trigger().WorldBounds();
    const Vector3 middle(zone.Center().x, piece.sceneObject().Position().y, zone.Center().z);
    const float size = std::max(zone.Size().x, zone.Size().z) / 2;
    std::vector<Vector3> places;    // on each side, as near to the middle as one gets
    for (int i = 0; i < Sides; ++i) {
        const Vector3 way = Math::FromEuler({0, 360.0f / Sides * float(i), 0}) * Math::Forward;
        // Goes outwards in steps of 0.25 up to half the longer side of the zone: a zone of 3 by 2
        // has seven tries, from 0 to 1.5, on each of the twelve sides.
        for (float distance = 0; distance <= size; distance += Interval) {
            const Vector3 place = middle + way * distance;
            NavigationHit hit;
            if (!ways.SamplePosition(place, hit, NavigatorSize::Small, false, Height)) continue;
            // The sample may lie beside the place asked for; only one almost straight above or
            // below it counts.
            if (Distance(place, hit.position) > 0.1f) continue;
            // The closest point of the zone is the place itself only if it lies inside. The first
            // walkable place ends the side either way, as those further out are no nearer to the
            // middle.
            if (zone.ClosestPoint(place) == place) places.push_back(hit.position);
            break;
        }
    }
    // With the nearest first, the search below can stop at the first place that has a complete
    // way. If none has, the result is empty and Begin complains.
    std::ranges::stable_sort(places, {}, [this](Vector3 place) { return Distance(place, Place()); });
    const auto found = std::ranges::find_if(places, [&](Vector3 place) {
        NavigationPath path;
        ways.CalculatePath(Place(), place, path, NavigatorSize::Small, false);
        return path.status == NavigationPathStatus::Complete;
    });
    return found == places.end() ? std::nullopt : std::optional(*found);
}
