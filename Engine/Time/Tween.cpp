/*
 * Changes values over time, singly or in groups. Start puts a new state into a list, which Step
 * goes through in order: Update adds the frame's time, Show turns it into an eased part of the
 * way, and Apply writes the value. CompleteNow and End finish a state, which stays in the list
 * until Step clears it out. A group takes its parts off that list and drives them from its own
 * time.
 */
#include "Engine/Time/Tween.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/Guard.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Time/Time.h"

namespace {

using Pointer = std::shared_ptr<TweenState>;

// In the order of making. Only Step removes entries, so callbacks may end tweens or add new ones
// while it loops.
PerWorld<std::vector<Pointer>> running;

// Seconds. Summed frame times may fall just short of a start or an end, which would then come a
// frame late.
constexpr double TimeTolerance = 1e-5;

// Needs a power of at least 1.
float Power(float part, int power) {
    float result = part;
    for (int i = 1; i < power; ++i) result *= part;
    return result;
}

/// Turns an easing-in into one out, or into both.
template <class Function>
float Shaped(int shape, float part, Function in) {
    // The shape is the distance from the In entry of the enum: 0 in, 1 out, 2 both. So each family
    // must keep the order In, Out, InOut. With a square at 0.75, shape 1 gives 1 - 0.0625 = 0.9375
    // and shape 2 gives 1 - 0.25 / 2 = 0.875.
    if (shape == 0) return in(part);
    if (shape == 1) return 1 - in(1 - part);
    return part < 0.5f ? in(2 * part) / 2 : 1 - in(2 - 2 * part) / 2;
}

// Shows the last value, then calls onUpdate and onComplete, and leaves onKill and the waiters to
// End. Both Update and Complete come here, so a tween finishes in the same way by time or by hand.
void CompleteNow(TweenState& state) {
    if (state.hasEnded || std::exchange(state.isCompleting, true)) return;    // its callbacks may complete it, too
    if (state.target.IsSet() && !state.target) return state.End(true);
    // An endless tween has no last value, so it ends with the cycle it is in. With delay 0.5,
    // length 2 and elapsed 5.5 that makes 1 + int(5 / 2) = 3 loops. The lower bound avoids a
    // division by zero.
    if (state.loops < 0) state.loops = 1 + int((state.elapsed - state.delay) / std::max(state.Length(), 0.001f));
    if (!Guarded("tween", state.target.Remains(), [&] { state.Show(state.FullLength()); })) return state.End(true);
    if (state.onUpdate) Guarded("tween update", state.target.Remains(), state.onUpdate);
    if (state.onComplete) Guarded("tween completed", state.target.Remains(), state.onComplete);
    state.End(false);
}

void Update(TweenState& state) {
    // Comes before the pause check, so a paused tween ends with its target, too.
    if (state.target.IsSet() && !state.target) return state.End(true);
    if (state.isPaused) return;
    // In the frame of its making a tween gains no time, so its first update shows the start value.
    if (state.madeIn != Time::Frame()) state.elapsed += state.isRealTime ? Time::RealDelta() : Time::Delta();
    const double shown = state.elapsed - state.delay;
    if (shown < -TimeTolerance) return;
    // Without end the full length is infinite, and this is never reached.
    if (shown >= state.FullLength() - TimeTolerance) return CompleteNow(state);
    if (!Guarded("tween", state.target.Remains(), [&] { state.Show(std::max(shown, 0.0)); })) return state.End(true);
    if (state.onUpdate) Guarded("tween update", state.target.Remains(), state.onUpdate);
}

// Shows its parts at their places in its own time. The inherited duration stays unused: Length
// gives the extent of the parts, and Show is replaced whole, so no ease applies to the group
// itself.
class GroupState final : public TweenState {
public:
    struct Part {
        float start;
        Pointer tween;
        // Shown since the last rewind; only such parts need to be set back.
        bool isEntered = false;

        // The start given to the group does not include the part's own delay.
        double Begin() const { return start + tween->delay; }
        bool IsPossible() const { return !tween->target.IsSet() || tween->target; }
    };
    std::vector<Part> parts;    // by their start
    float length = 0, lastStart = 0;
    // The time of the last Show, by which the next one notices a new cycle.
    double shown = 0;

    void Add(float start, const Tween& tween) {
        const Pointer& state = tween.State();
        // Makes Step drop it from the list; from here on the group keeps it alive and drives it.
        state->isInGroup = true;
        const Part part{start, state};
        // Parts with equal starts keep the order of adding, so the one added last writes last.
        parts.insert(std::upper_bound(parts.begin(), parts.end(), part,
                                      [](const Part& a, const Part& b) { return a.start < b.start; }),
                     part);
        lastStart = start;
        // Start 1, delay 0.5 and two loops of 2 s reach to 5.5. An endless part counts only up to
        // its beginning. Measured now: loops or delays set on the part later do not lengthen the
        // group.
        length = std::max<float>(length, start + state->delay + (state->loops < 0 ? 0 : float(state->FullLength())));
    }

    void Begin() override {}
    void Apply(float) override {}
    float Length() const override { return length; }

    void Show(double seconds) override {
        const auto [cycle, inCycle] = InCycle(seconds);
        // A restart first finishes the old cycle, so that late parts still reach their ends and
        // callbacks, then rewinds. With length 2, going from 1.9 to 2.1 shows the parts at 2, -1
        // and 0.1. A yoyo turns round without a jump and needs neither.
        if (cycle != InCycle(shown).first && loopType == LoopType::Restart) {
            ShowParts(length);
            ShowParts(-1);
        }
        ShowParts(inCycle);
        shown = seconds;
    }

    void End(bool isSilent) override {
        TweenState::End(isSilent);
        // Also ends parts that were never reached. One whose target has gone ends silently, even
        // if the group does not.
        for (const Part& part : parts) part.tween->End(isSilent || !part.IsPossible());
    }

private:
    /// The cycle, and the time in it, which runs back in every second one of a yoyo.
    std::pair<int, double> InCycle(double seconds) const {
        if (length <= 0) return {0, 0};
        int cycle = int(seconds / length);
        double rest = seconds - double(cycle) * length;
        // With length 2 and 3 loops, 6 s would be time 0 of a fourth cycle; it becomes time 2 of
        // the third.
        if (cycle > 0 && rest < TimeTolerance && cycle == loops) {    // the very end belongs to the last one
            --cycle;
            rest = length;
        }
        if (loopType == LoopType::Yoyo && cycle % 2) rest = length - rest;
        return {cycle, rest};
    }

    void ShowParts(double time) {
        // What has not begun at this time goes back to its start, the latest first.
        for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
            // The flag is cleared only for parts that lie ahead of this time. Going backwards
            // leaves the value of the earliest part when several write the same one.
            if (time >= part->Begin() - TimeTolerance || !std::exchange(part->isEntered, false)) continue;
            part->tween->hasEnded = false;
            if (part->IsPossible()) part->tween->Show(0);
        }
        for (Part& part : parts) {
            TweenState& tween = *part.tween;
            const double inPart = time - part.Begin(), end = tween.FullLength();
            if (inPart < -TimeTolerance || !part.IsPossible()) continue;
            part.isEntered = true;
            // An end counts once: a part that was over and still is gets skipped. One that time
            // runs back into wakes up, and calls its callbacks again at its next end.
            const bool wasEnded = std::exchange(tween.hasEnded, inPart >= end - TimeTolerance);
            if (wasEnded && tween.hasEnded) continue;
            tween.Show(std::clamp(inPart, 0.0, end));
            // Called directly, as Update and CompleteNow already guard the Show of the whole
            // group.
            if (tween.onUpdate) tween.onUpdate();
            if (!tween.hasEnded) continue;
            if (tween.onComplete) tween.onComplete();
            if (tween.onKill) tween.onKill();
            tween.waiters.Release();
        }
    }
};

}    // namespace

float TweenState::Eased(float part) const {
    // A curve goes before any ease, and is stretched so that its last key falls on the end.
    if (curve) return curve->At(part * curve->LastTime());
    const int kind = int(ease);
    switch (ease) {
        case Ease::Linear: return part;
        case Ease::InSine: case Ease::OutSine: case Ease::InOutSine:
            return Shaped(kind - int(Ease::InSine), part, [](float t) { return 1 - std::cos(t * Math::Pi / 2); });
        case Ease::InQuad: case Ease::OutQuad: case Ease::InOutQuad:
            return Shaped(kind - int(Ease::InQuad), part, [](float t) { return Power(t, 2); });
        case Ease::InCubic: case Ease::OutCubic: case Ease::InOutCubic:
            return Shaped(kind - int(Ease::InCubic), part, [](float t) { return Power(t, 3); });
        case Ease::InQuart: case Ease::OutQuart: case Ease::InOutQuart:
            return Shaped(kind - int(Ease::InQuart), part, [](float t) { return Power(t, 4); });
        case Ease::InBack: case Ease::OutBack: case Ease::InOutBack:
            // Dips below 0 before it rises: with strength 1.70158, half the time gives about
            // -0.088.
            return Shaped(kind - int(Ease::InBack), part,
                          [s = strength](float t) { return t * t * ((s + 1) * t - s); });
        // Even flashes rise and odd ones fall. With strength 2, a part of 0.25 gives 0.5 rising
        // and 0.75 gives 0.5 falling. The end is set apart, since the fraction is 0 there: an odd
        // count ends at 1, an even one at 0.
        case Ease::Flash: {
            const float flashes = std::max(std::floor(strength), 1.0f), place = part * flashes;
            const float inFlash = part >= 1 ? 1 : place - std::floor(place);
            return int(place) % 2 && part < 1 ? 1 - inFlash : part >= 1 && int(flashes) % 2 == 0 ? 0 : inFlash;
        }
    }
    return part;
}

void TweenState::Show(double seconds) {
    // The start value is read only now, so it includes what earlier tweens did during a delay.
    if (!hasStarted) {
        hasStarted = true;
        Begin();
    }
    float part = 1;
    if (duration > 0) {
        const double cycles = seconds / duration;
        double cycle = std::floor(cycles);
        // Duration 2 with 3 loops at 6 s: cycle 3 becomes 2, and the part is 1 instead of 0.
        if (loops > 0 && cycle >= loops) cycle = loops - 1;
        part = float(cycles - cycle);
        if (loopType == LoopType::Yoyo && std::fmod(cycle, 2.0) != 0) part = 1 - part;
    } else if (loopType == LoopType::Yoyo && loops > 0 && loops % 2 == 0) {
        // An even number of yoyo cycles ends where it began, also when they take no time.
        part = 0;
    }
    Apply(Eased(std::clamp(part, 0.0f, 1.0f)));
}

void TweenState::End(bool isSilent) {
    if (hasEnded) return;
    // Set before the callback, so a Kill from inside it returns at once.
    hasEnded = true;
    isCompleting = false;
    if (!isSilent && onKill) Guarded("tween ended", target.Remains(), onKill);
    waiters.Release();
}

Tween Start(std::shared_ptr<TweenState> state, const Object* target, float duration) {
    state->target = const_cast<Object*>(target);
    state->duration = std::max(duration, 0.0f);
    state->madeIn = Time::Frame();
    running->push_back(state);
    return Tween(std::move(state));
}

Tween& Tween::SetEase(Ease ease, float strength) {
    if (_state) {
        _state->ease = ease;
        _state->strength = strength;
    }
    return *this;
}
Tween& Tween::SetEase(Curve curve) {
    if (_state) _state->curve = std::make_unique<Curve>(std::move(curve));
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    if (_state) _state->delay = seconds;
    return *this;
}
Tween& Tween::SetLoops(int count, LoopType type) {
    if (_state) {
        // Zero loops would make the full length 0; it counts as one.
        _state->loops = count == 0 ? 1 : count;
        _state->loopType = type;
    }
    return *this;
}
Tween& Tween::SetRelative() {
    if (_state) _state->isRelative = true;
    return *this;
}
Tween& Tween::SetRealTime() {
    if (_state) _state->isRealTime = true;
    return *this;
}
Tween& Tween::SetTag(const Object* tag) {
    if (_state) _state->tag = const_cast<Object*>(tag);
    return *this;
}
Tween& Tween::OnUpdate(std::function<void()> callback) {
    if (_state) _state->onUpdate = std::move(callback);
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> callback) {
    if (_state) _state->onComplete = std::move(callback);
    return *this;
}
Tween& Tween::OnKill(std::function<void()> callback) {
    if (_state) _state->onKill = std::move(callback);
    return *this;
}

bool Tween::IsRunning() const { return _state && !_state->hasEnded; }
void Tween::Pause() {
    if (_state) _state->isPaused = true;
}
void Tween::Play() {
    if (_state) _state->isPaused = false;
}
// Shows the value at once, even while paused, but calls no callbacks for this tween. A time beyond
// the end is completed by the next update.
void Tween::GoTo(float seconds) {
    if (!IsRunning()) return;
    _state->elapsed = _state->delay + seconds;
    _state->Show(seconds);
}
void Tween::Kill() {
    // The copy keeps the state alive if a callback drops or replaces this Tween.
    if (const Pointer state = _state) state->End(false);
}
void Tween::Complete() {
    if (const Pointer state = _state) CompleteNow(*state);
}
void Tween::await_suspend(Sequence::Place place) const { _state->waiters.Add(place); }

// The casts to GroupState below rest on this being the state.
TweenGroup::TweenGroup() : Tween(Start(std::make_shared<GroupState>(), nullptr, 0)) {}

TweenGroup& TweenGroup::Insert(float seconds, const Tween& tween) {
    static_cast<GroupState&>(*State()).Add(seconds, tween);
    return *this;
}
TweenGroup& TweenGroup::Append(const Tween& tween) { return Insert(static_cast<GroupState&>(*State()).length, tween); }
// Uses the start of the tween added last, without its delay, wherever in the group it lies.
TweenGroup& TweenGroup::Join(const Tween& tween) { return Insert(static_cast<GroupState&>(*State()).lastStart, tween); }
TweenGroup& TweenGroup::AppendPause(float seconds) {
    auto& group = static_cast<GroupState&>(*State());
    // Only moves the end, so a Join after it still goes beside the last tween.
    group.length += seconds;
    return *this;
}
TweenGroup& TweenGroup::AppendCall(std::function<void()> call) {
    // A tween of no length that writes nothing; its completion makes the call, again in each cycle
    // of a restarting group.
    Tween moment = TweenTo<float>(nullptr, [] { return 0; }, [](float) {}, 0, 0);
    return Append(moment.OnComplete(std::move(call)));
}

void KillTagged(const Object* tag) {
    // End callbacks may add to the list, which would upset a loop over the list itself. Parts are
    // left to their group.
    const auto snapshot = *running;
    for (const Pointer& state : snapshot) {
        if (state->tag.Remains() == tag && !state->isInGroup) state->End(false);
    }
}

void CompleteTagged(const Object* tag) {
    const auto snapshot = *running;
    for (const Pointer& state : snapshot) {
        if (state->tag.Remains() == tag && !state->isInGroup) CompleteNow(*state);
    }
}

namespace Tweens {

void Step() {
    auto& tweens = *running;
    for (std::size_t i = 0; i < tweens.size(); ++i) {    // also those that are added meanwhile
        // The index and this copy stay valid if a callback adds a tween and the vector moves.
        const Pointer state = tweens[i];
        if (!state->hasEnded && !state->isInGroup) Update(*state);
    }
    std::erase_if(tweens, [](const Pointer& state) { return state->hasEnded || state->isInGroup; });
}

}    // namespace Tweens
