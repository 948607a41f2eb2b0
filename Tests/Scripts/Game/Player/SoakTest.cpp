/*
 * Plays at random for hours to find crashes, lost belongings and growing memory. A seeded
 * generator picks one action after another, from walking and pressing to ending the game or
 * filling the disk, until enough time was played or a check fails. Time is counted in frames by
 * Next and Wander, not by the phone's clock. The checks are in EndWhilePutAway and FillDisk, and
 * each mistreatment leaves a line in the log.
 */
#include <malloc.h>
#include <sys/resource.h>

#include <csignal>
#include <random>

#include "Engine/Interface/Control.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Tests/Scripts/Game/Player/Sight.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// A small child that got hold of the phone: presses whatever there is, wipes about with several fingers, drops it,
/// lets it run empty, and plays with the clock. Presents see to it that there is always something to do.
class Child : public Thumb {
public:
    Child(const char* begins, unsigned seed) : Thumb(true), _dice(seed) {
        framesLeft = std::numeric_limits<int>::max();    // hours have many
        BeginAt(begins);
        Screen::SetSize(1080, 1440 + int(Up(960)));
    }

    void Play(double hours) {
        // Hours of play only: time that passes while the game is ended does not bring the end
        // nearer.
        for (const double end = Played() + hours; Played() < end && !testing::Test::HasFailure();) {
            // Drawn anew for each action, so the game runs at anything from 20 to 60 frames per
            // second.
            frameTime = 1 / Up(20, 60);
            const float choice = Up(1);
            // The thresholds add up: 40 % wandering, 30 % pressing, 15 % wiping, 10 % waiting, 3 %
            // presents and 2 % mistreatment.
            choice < 0.4f    ? Wander()
            : choice < 0.7f  ? PressSomething()
            : choice < 0.85f ? Wipe()
            : choice < 0.95f ? Wait(Up(6))
            : choice < 0.98f ? TakePresent()
                             : Mistreat();
        }
    }
    const std::string& Log() const { return _log; }

private:
    float Up(float from, float to) { return std::uniform_real_distribution(from, to)(_dice); }
    float Up(float to) { return Up(0, to); }
    template <class List>
    auto& AnyOf(List& list) {
        // The list must not be empty, because of the modulo. It returns a reference into the list,
        // which has to live as long as that is used.
        return list[_dice() % list.size()];
    }
    Vector2 Somewhere() { return Screen::Size() * Vector2(Up(1), Up(1)); }

    double Played() const { return _played / 3600; }
    void Next() {
        Frame();
        _played += frameTime;
    }
    void Wait(float seconds) {
        for (float time = 0; time < seconds; time += frameTime) Next();
    }

    /// To one of the things on the island, as the crow flies.
    void Wander() {
        const Ref<GameLevel> island = GameLevel::Current();
        // A frame passes even when there is nowhere to go; otherwise neither the game nor the time
        // played would move on.
        if (!island) return Next();
        const auto things = island->AllInChildren<Interactable>();
        if (things.empty()) return Next();
        const Vector3 goal = AnyOf(things)->sceneObject().Position();
        const float duration = Up(0.2f, 6);
        // The level is asked for again at each step, since walking may lead off the island. Push
        // stands in for Next here, so the time is added in the loop.
        for (float time = 0; time < duration && GameLevel::Current(); time += frameTime, _played += frameTime) {
            const Vector3 way = Math::Flat(goal - Place());
            if (glm::length(way) < 0.3f) break;
            Push(glm::normalize(Vector2(way.x, way.z)));
        }
        // One time in ten the finger stays down during the wait and into the next action.
        if (Up(1) < 0.9f) Lift();
        Wait(Up(3));
    }
    void PressSomething() {
        if (!GameLevel::Current()) return Next();
        const auto buttons = Sight::Buttons();
        if (!buttons.empty() && Up(1) < 0.8f) {
            Tap(*AnyOf(buttons));
        } else {
            // Pressed in one place and released in another a frame later, so it is mostly a very
            // quick swipe rather than a tap.
            Touches::Press(1, Somewhere());
            Next();
            Touches::Release(1, Somewhere());
        }
        Wait(Up(0.5f));
    }
    void Wipe() {
        const int fingers = 1 + int(Up(3));
        for (int finger = 0; finger < fingers; ++finger) Touches::Press(finger, Somewhere());
        // From 0 to 7 moves. With none, the fingers come up again without a frame in between.
        for (int times = int(Up(8)); times > 0; --times) {
            Next();
            for (int finger = 0; finger < fingers; ++finger) Touches::Move(finger, Somewhere());
        }
        // One time in ten the touches are cancelled instead of released, as when the system takes
        // them away.
        if (Up(1) < 0.1f) return Touches::CancelAll();
        for (int finger = 0; finger < fingers; ++finger) Touches::Release(finger, Somewhere());
        Next();
    }
    void TakePresent() {
        if (!GameLevel::Current()) return;
        PlayerInventory& rucksack = Belongings();
        rucksack.AddGold(int(Up(200)));
        rucksack.AddItems(AnyOf(GameResources::Instance().ItemDatas()), 1 + int(Up(20)));
        rucksack.AddCards(AnyOf(GameResources::Instance().CardDatas()), 1);
    }

    /// What an owner of the phone would miss.
    struct Amounts {
        int gold, items, cards;
    };
    // On a completed island this empties the rucksack, not just counts it. Both counts around a
    // restart do so, which keeps them comparable.
    static Amounts Count() {
        PlayerInventory& rucksack = Belongings();
        if (GameLevel::Current()->IsCompleted()) rucksack.ClearItems();    // as at each arrival there
        return {rucksack.Gold(), rucksack.Items().TotalDataCount(),
                rucksack.Cards().TotalDataCount() + rucksack.CardRanks().TotalDataCount()};
    }
    void Mistreat() {
        if (!GameLevel::Current()) return;
        constexpr double Day = 24 * 3600;
        const char* what = "";
        switch (_dice() % 5) {
            case 0:
                what = "put away for a while";
                (*this)->SetPaused(true);
                Next();
                (*this)->SetPaused(false);
                break;
            case 1:
                what = "ended while put away";
                EndWhilePutAway();
                break;
            case 2:
                what = "away for long";
                Restart(Up(0, float(3 * Day)));
                break;
            case 3:
                what = "clock set back";
                Restart(-Up(0, float(Day)));
                break;
            case 4:
                what = "no room on the disk";
                FillDisk();
                break;
        }
        // The bytes in use on the heap, shifted by 10 to get kilobytes: 5242880 becomes 5120. Read
        // from line to line, the log shows whether memory keeps growing.
        _log += std::to_string(int(_played)) + " s, " + std::to_string(mallinfo2().uordblks >> 10) + " KB, " +
                (GameLevel::Current() ? GameLevel::Current()->Id() : "at sea") + ": " + what + "\n";
    }
    void EndWhilePutAway() {
        (*this)->SetPaused(true);
        // Counted after the pause and with no frame before the restart, so nothing can be won or
        // spent between the two counts.
        const Amounts before = Count();
        // The map may have led away a moment ago; items stay on their island.
        const std::string island = Game::Instance().CurrentLevel()->Id();
        // The profile may name the next island while the old one is still loaded. Then the items
        // may differ, but gold and cards must not be lost.
        const bool isLeaving = island != GameLevel::Current()->Id();
        Restart();
        EXPECT_EQ(GameLevel::Current()->Id(), island);
        const Amounts after = Count();
        EXPECT_EQ(after.gold, before.gold);
        EXPECT_TRUE(isLeaving || after.items == before.items) << after.items << " items left of " << before.items;
        EXPECT_GE(after.cards, before.cards) << "a scene that goes on may give some at once";
    }
    void FillDisk() {
        // Writing beyond the size limit raises this signal, which would end the process. Ignored,
        // it lets the write fail with an error that the game has to deal with.
        std::signal(SIGXFSZ, SIG_IGN);
        rlimit usual;
        getrlimit(RLIMIT_FSIZE, &usual);
        // Only the soft limit goes to 0. The hard one stays, since an ordinary process could not
        // raise it again.
        const rlimit none{0, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
        (*this)->SetPaused(true);
        (*this)->SetPaused(false);
        // The limit holds for the whole process, so it is lifted before anything else has to be
        // written to a file, such as the test's own output.
        setrlimit(RLIMIT_FSIZE, &usual);
        EXPECT_FALSE(TakeTroubles().empty()) << "nobody heard that the game was not saved";
    }

    std::mt19937 _dice;
    double _played = 0;    // in seconds
    std::string _log;
};

class Soak : public testing::TestWithParam<const char*> {};

}    // namespace

/// `./test soak 20 1` lets children play for twenty times five hours, each otherwise, beginning with number 1.
TEST_P(Soak, DISABLED_AnHour) {
    // The seed is the one given to GoogleTest by --gtest_random_seed, so the same number throws
    // the same dice again. Without the flag it is 0.
    Child child(GetParam(), unsigned(GTEST_FLAG_GET(random_seed)));
    child.Play(1);
    std::cout << child.Log();
}
INSTANTIATE_TEST_SUITE_P(Game, Soak, testing::Values("", "Palmreach", "Redstep", "LanternCove", "Tallwind"));
