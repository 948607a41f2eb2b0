/*
 * Checks the two inputs by which a run without a player is steered: the command line and a script
 * of touches. Options::Parse either returns a filled Options or throws an OptionError whose text
 * is compared word for word. A TouchFile reads its script when it is constructed, so mistakes show
 * up there and not during play. Afterwards Step(frame) hands the changes of that frame to Touches,
 * and the world's next frame makes them visible.
 */
#include "Engine/System/Options.h"

#include <fstream>
#include <optional>

#include <gtest/gtest.h>

#include "Engine/System/Screen.h"
#include "Engine/System/TouchFile.h"
#include "Tests/TestWorld.h"

// The list starts with the first option, without the program's name in front. --headless stands
// alone, while each of the others here takes the argument after it.
TEST(Options, AreAllUnderstood) {
    const char* arguments[] = {"--headless", "--frames", "30",      "--picture", "a.png", "--size",
                               "320x640",    "--data",   "/tmp/me", "--touches", "taps"};
    const Options options = Options::Parse(arguments);
    EXPECT_TRUE(options.isHeadless);
    EXPECT_EQ(options.frames, 30);
    EXPECT_EQ(options.picture, "a.png");
    EXPECT_EQ(options.width, 320);
    EXPECT_EQ(options.height, 640);
    EXPECT_EQ(options.dataFolder, "/tmp/me");
    EXPECT_EQ(options.touches, "taps");
}

TEST(Options, RefuseWhatTheyDoNotKnowInOneLine) {
    // Each case ends with the argument at fault. A value that is missing altogether gets a shorter
    // message than a wrong one, which is quoted. "12s" shows that trailing letters are not
    // ignored, and 99999999999 does not fit into 32 bits. "9x99999" has the right form, so the
    // numbers themselves are checked too.
    const struct {
        std::vector<const char*> arguments;
        const char* message;
    } cases[] = {
        {{"--fast"}, "Unknown option --fast; see --help"},
        {{"picture.png"}, "Unknown option picture.png; see --help"},
        {{"--frames"}, "--frames needs a whole number from 1 on"},
        {{"--frames", "0"}, "--frames needs a whole number from 1 on, not \"0\""},
        {{"--frames", "-5"}, "--frames needs a whole number from 1 on, not \"-5\""},
        {{"--frames", "12s"}, "--frames needs a whole number from 1 on, not \"12s\""},
        {{"--frames", "99999999999"}, "--frames needs a whole number from 1 on, not \"99999999999\""},
        {{"--size", "540"}, "--size needs WIDTHxHEIGHT in pixels, like 540x960, not \"540\""},
        {{"--size", "540x"}, "--size needs WIDTHxHEIGHT in pixels, like 540x960, not \"540x\""},
        {{"--size", "9x99999"}, "--size needs WIDTHxHEIGHT in pixels, like 540x960, not \"9x99999\""},
        {{"--headless", "--data"}, "--data needs a folder"},
        {{"--picture", ""}, "--picture needs a file name, not \"\""},
    };
    for (const auto& [arguments, message] : cases) {
        try {
            Options::Parse(arguments);
            // Reached only if Parse did not throw; without it an accepted mistake would pass
            // unnoticed.
            ADD_FAILURE() << "accepted where this was expected: " << message;
        } catch (const OptionError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

class TouchFiles : public testing::Test {
protected:
    TouchFile File(const std::string& text) {
        // The stream is a temporary, closed at the end of this statement, so the text is on disk
        // before the next line reads it.
        std::ofstream(world.DataFolder() + "/touches") << text;
        return TouchFile(world.DataFolder() + "/touches");
    }
    TestWorld world;
};

TEST_F(TouchFiles, MoveFingersOnTheirFrames) {
    Screen::SetSize(200, 400);
    TouchFile file = File("# a drag\n1 0 0.5 0.25 down\n2 0 0.5 0.5 move\n\n3 0 0.5 0.5 up\n");
    // Step comes before Frame, because a change is seen in Touches::All() only once the world has
    // taken its next frame.
    const auto touch = [&](int frame) {
        file.Step(frame);
        world.Frame();
        return Touches::All().empty() ? std::nullopt : std::optional(Touches::All()[0]);
    };
    EXPECT_FALSE(touch(0));
    // The file counts in parts of the screen from the top left, touches in pixels from the lower
    // left: x = 0.5 * 200 = 100, y = 400 - 0.25 * 400 = 300.
    EXPECT_EQ(touch(1)->position, Vector2(100, 300));
    EXPECT_EQ(touch(2)->position, Vector2(100, 200));
    EXPECT_EQ(touch(3)->phase, TouchPhase::Ended);
}

TEST_F(TouchFiles, NameTheLineThatIsWrong) {
    for (const char* line : {"1 0 0.5 down", "1 0 0.5 0.5 press", "-1 0 0.5 0.5 up", "1 0 0.5 0.5 up up"}) {
        try {
            File(std::string("1 0 0.5 0.5 down\n") + line);
            ADD_FAILURE() << "accepted: " << line;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find("touches, line 2: expected frame"), std::string::npos)
                << error.what();
        }
    }
    EXPECT_THROW(TouchFile("/nowhere"), std::runtime_error);
}
