/*
 * Covers what the system layer owes the game: preferences and files that survive a restart or a
 * failed write, touches that are shown frame by frame, and pausing and quitting. The tests create
 * a TestWorld first, since the static classes are used within it and its data folder holds the
 * files. Input and pauses are reported first and looked at after the world's next frames.
 */
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Engine/System/Preferences.h"
#include "Engine/System/Touches.h"
#include "Tests/TestWorld.h"

namespace {

TEST(Preferences_, OutliveTheGameButNotDamage) {
    TestWorld world;
    Preferences::SetInt("UseSounds", 0);
    Preferences::SetText("Time", "12");
    world.Restart();
    // The fallback differs from the stored value, so a lost preference could not pass for a kept
    // one.
    EXPECT_EQ(Preferences::GetInt("UseSounds", 1), 0);
    EXPECT_EQ(Preferences::GetInt("Time", 5), 5) << "a text is no number";
    EXPECT_EQ(Preferences::GetInt("Unknown", 3), 3);

    // Cut off in the middle, as JSON: the restart must fall back to the defaults and log one
    // trouble instead of throwing.
    Files::Write(world.DataFolder() + "/preferences", "{ \"UseSounds\": ");
    world.Restart();
    EXPECT_EQ(Preferences::GetInt("UseSounds", 1), 1);
    EXPECT_EQ(world.TakeTroubles().size(), 1u);
}

TEST(Files_, ReplaceTheOldOnlyWhenTheNewIsWhole) {
    TestWorld world;
    const std::string path = world.DataFolder() + "/save";
    Files::Write(path, "old");
    std::filesystem::create_directory(path + ".new");    // nothing can be written there
    EXPECT_THROW(Files::Write(path, "new"), std::runtime_error);
    // A new text goes to path + ".new" first, so a failure there leaves the old file untouched.
    EXPECT_EQ(Files::Read(path), "old");
    EXPECT_EQ(Files::Read(path + "d"), std::nullopt);
    // On Linux this file can be opened, but reading its start fails, as nothing is mapped at
    // address 0. That must give nullopt, not an empty text.
    EXPECT_EQ(Files::Read("/proc/self/mem"), std::nullopt) << "what the disk fails to read is not empty";
}

TEST(Files_, StayWhereALinkLeads) {
    TestWorld world;
    const std::string link = world.DataFolder() + "/link", file = world.DataFolder() + "/elsewhere";
    Files::Write(file, "old");
    std::filesystem::create_symlink(file, link);
    Files::Write(link, "new");
    // Replacing the link itself by a new file would leave "old" here.
    EXPECT_EQ(Files::Read(file), "new");
}

TEST(Application_, DoesNotStartWhereNothingCanBeSaved) {
    TestWorld world;
    const std::string file = world.DataFolder() + "/file";
    Files::Write(file, "");
    // A folder cannot be created beneath a plain file.
    EXPECT_THROW(Application::SetDataFolder(file + "/folder"), std::runtime_error);
}

TEST(Touches_, ShowEveryChangeForAFrame) {
    TestWorld world;
    Touches::Press(0, {10, 10});
    Touches::Move(0, {20, 10});
    Touches::Release(0, {20, 10});
    Touches::Press(1, {0, 0});
    std::string seen;
    for (int frame = 0; frame < 5; ++frame) {
        world.Frame();
        // Picks a letter by the number of the phase, so it depends on the order of TouchPhase.
        for (const Touch& touch : Touches::All()) seen += "BMSEC"[int(touch.phase)];
        seen += Touches::IsPrimaryHeld() ? "+ " : " ";
    }
    // All four events of the two fingers came before the first frame, yet finger 0 shows one
    // change per frame: B, M, E, then nothing. Finger 1 begins once and then stays S. The plus is
    // gone in the third frame although finger 1 is still down.
    EXPECT_EQ(seen, "BB+ MS+ ES S S ");
}

TEST(Touches_, EndWithAPauseEvenIfTheyHadJustBegun) {
    TestWorld world;
    Touches::Press(0, {10, 10});
    world->SetPaused(true);
    world->SetPaused(false);
    world.Frames(3);
    EXPECT_TRUE(Touches::All().empty());
}

class Sleeper : public Component {
public:
    std::string told;
    FIELDS(Component)
protected:
    void Tick() override { told += "."; }
    void OnPause(bool isPaused) override { told += isPaused ? "sleep " : "wake "; }
    // Tells whether OnQuit comes while IsQuitting() is still false.
    void OnQuit() override { told += Application::IsQuitting() ? "too late" : "bye"; }
};
COMPONENT(Sleeper)

TEST(Application_, StandsStillWhilePausedAndSaysGoodbyeOnce) {
    TestWorld world;
    Sleeper& sleeper = SceneObject::Create("Sleeper").Add<Sleeper>();
    world->SetPaused(false);
    world.Frame();
    world->SetPaused(true);
    world->SetPaused(true);
    world.Frames(5);
    EXPECT_FALSE(Application::IsPlaying());
    world->SetPaused(false);
    world.Frame();
    world->Quit();
    world->Quit();
    // Neither waking a game that is awake, nor a second pause, nor a second Quit is told. The five
    // paused frames add no dot.
    EXPECT_EQ(sleeper.told, ".sleep wake .bye");
}

}    // namespace
