/*
 * Saves records as JSON, bytes and plain text and checks what comes back, also after the writer
 * was killed, the file was damaged or the type changed. The hardest test forks a child that saves
 * without pause, kills it at a random moment and loads the file in the parent. The others run in
 * one process and cover cloning, line endings, JSON layout and the clock.
 */
#include <signal.h>
#include <sys/wait.h>

#include <chrono>
#include <random>
#include <thread>

#include "Plugins/TavrikTech/Utils/FileUtils.h"
#include "Plugins/TavrikTech/Utils/JsonUtils.h"
#include "Plugins/TavrikTech/Utils/ObjectUtils.h"
#include "Plugins/TavrikTech/Utils/TimeUtils.h"
#include "Tests/TestWorld.h"

namespace {

struct Logbook : Record {
    int day = 0;
    std::string captain = "Kit";
    std::vector<int> miles;
    FIELDS(Record, day, captain, miles)
};

struct ShipLogbook : Logbook {
    float speed = 0;
    // Only the fields added here are listed; the base named first brings its own.
    FIELDS(Logbook, speed)
};
struct Recipe : Record {
    int day = 0;
    FIELDS(Record, day)
};
struct Crossing : Record {
    std::shared_ptr<Logbook> out, home;
    FIELDS(Record, out, home)
};

/// Many pages, so that writing them takes a while.
constexpr int Pages = 20'000;

/// Rings the bell after each save.
[[noreturn]] void SaveDaysForEver(Logbook logbook, int bell) {
    for (;;) {
        // Day and pages carry the same number, so a file mixed from two saves would give itself
        // away.
        ++logbook.day;
        logbook.miles.assign(Pages, logbook.day);
        FileUtils::SaveObjectToJsonFile("logbook", logbook);
        // _exit leaves the forked child at once, without running the exit handlers it shares with
        // the test program.
        if (write(bell, "!", 1) != 1) _exit(1);
    }
}

}    // namespace

TEST(SaveFile, IsWholeWheneverTheGameIsKilled) {
    TestWorld world;
    // The fixed seed gives the same series of delays in each run.
    std::mt19937 chance(7);
    Logbook last;
    FileUtils::SaveObjectToJsonFile("logbook", last);
    // The loop variable hides the system call of the same name, which is why that is written
    // ::kill.
    for (int kill = 0; kill < 60; ++kill) {
        int bell[2];
        ASSERT_EQ(pipe(bell), 0);
        const pid_t game = fork();
        if (game == 0) SaveDaysForEver(last, bell[1]);
        // With the parent's writing end closed, the child holds the only one. If it dies before
        // its first ring, read returns 0 and the test fails instead of waiting for ever.
        close(bell[1]);
        char ring;
        ASSERT_EQ(read(bell[0], &ring, 1), 1);
        // A first save is complete by now, so the delay of up to 10 ms lets the kill fall anywhere
        // within the later ones.
        std::this_thread::sleep_for(std::chrono::microseconds(chance() % 10'000));
        ::kill(game, SIGKILL);
        int status = 0;
        waitpid(game, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "it must not have ended by itself";
        close(bell[0]);

        Logbook found;
        ASSERT_TRUE(FileUtils::TryLoadIntoObjectFromJsonFile("logbook", found)) << "after kill " << kill;
        // The child went on from last.day and rang after at least one save, so the file must be
        // newer than the one before.
        ASSERT_GT(found.day, last.day);
        ASSERT_EQ(found.miles, std::vector<int>(Pages, found.day));
        last = std::move(found);
    }
}

TEST(SaveFile, KeepsWhatAnOlderFileDoesNotMention) {
    TestWorld world;
    Logbook logbook;
    logbook.day = 3;
    EXPECT_FALSE(FileUtils::TryLoadIntoObjectFromJsonFile("logbook", logbook));
    // The rows share one logbook and build on each other: day goes from 3 to 5 to 6. The failing
    // rows after that must leave it at 6, even where a day was read before the text broke off.
    struct {
        const char* text;
        bool isRead;
        int day;
    } rows[] = {
        {"{}", true, 3},           {R"({"day":5,"parrot":true})", true, 5}, {"\xEF\xBB\xBF{\"day\":6}", true, 6},
        {R"({"day":7)", false, 6}, {R"({"day":"seven"})", false, 6},        {"", false, 6},
        {"[1]", false, 6},
    };
    for (const auto& row : rows) {
        FileUtils::SaveText("logbook", row.text);
        EXPECT_EQ(FileUtils::TryLoadIntoObjectFromJsonFile("logbook", logbook), row.isRead) << row.text;
        EXPECT_EQ(logbook.day, row.day);
        EXPECT_EQ(logbook.captain, "Kit");
    }
    FileUtils::DeleteFile("logbook");
    // Deleting a file that is not there must do no harm.
    FileUtils::DeleteFile("logbook");
    EXPECT_FALSE(FileUtils::Exists("logbook"));
}

TEST(SaveFile, InBytesKnowsWhatItHolds) {
    TestWorld world;
    ShipLogbook ship;
    // The values are chosen to be awkward: a letter of two bytes in UTF-8, a number too large for
    // 16 bits and a fraction that binary cannot hold exactly.
    ship.day = 4, ship.captain = "Zoé", ship.miles = {7, 300'000}, ship.speed = 0.1f;
    FileUtils::SaveObjectToBinaryFile("ship", ship);

    const auto found = FileUtils::LoadObjectFromBinaryFile<ShipLogbook>("ship");
    ASSERT_TRUE(found);
    EXPECT_EQ(WriteRecord(*found).ToText(), WriteRecord(ship).ToText());
    EXPECT_EQ(FileUtils::LoadObjectFromBinaryFile<Logbook>("ship")->captain, "Zoé") << "a ship's logbook is a logbook";
    // A recipe has a day as well, so it is the stored type and not the fields that rules it out. A
    // file that does not exist throws instead of giving null.
    EXPECT_FALSE(FileUtils::LoadObjectFromBinaryFile<Recipe>("ship"));
    EXPECT_THROW(FileUtils::LoadObjectFromBinaryFile<Recipe>("soup"), std::runtime_error);
}

TEST(SaveFile, ClonesShareNothingWithTheirSource) {
    const auto first = std::make_shared<Logbook>();
    first->miles = {1, 2};
    const auto second = ObjectUtils::Clone(first);
    first->miles[0] = 5;
    EXPECT_EQ(second->miles, (std::vector{1, 2}));
    EXPECT_EQ(ObjectUtils::Clone(std::shared_ptr<Logbook>()), nullptr);

    const auto crossing = std::make_shared<Crossing>();
    // Two pointers to one book. A clone that copied each pointer by itself would end up with two
    // books.
    crossing->out = crossing->home = first;
    const auto again = ObjectUtils::Clone(crossing);
    EXPECT_NE(again->out, first);
    EXPECT_EQ(again->out, again->home) << "one book for both ways, as before";
}

TEST(TextFile, IsReadLineByLine) {
    TestWorld world;
    // Save and Load take a full path, while SaveText takes a name inside the data folder. Both
    // mean the same file here.
    const std::string path = world.DataFolder() + "/notes";
    FileUtils::Save(path, {"one", "", "three"});
    EXPECT_EQ(FileUtils::Load(path), (std::vector<std::string>{"one", "", "three"}));
    // "\r\n", a lone "\r" and "\n" each end one line, and the empty line is kept.
    FileUtils::SaveText("notes", "a\r\nb\rc\n\nd");
    EXPECT_EQ(FileUtils::Load(path), (std::vector<std::string>{"a", "b", "c", "", "d"}));
}

TEST(JsonUtils, BreaksLinesForPeople) {
    EXPECT_EQ(JsonUtils::Format(R"({"a":1,"b":[1,2]})"), "{\n   \"a\": 1,\n   \"b\": [\n      1,\n      2\n   ]\n}");
    // Brackets, colons and commas inside a string must not break lines, nor may an escaped quote
    // end the string.
    EXPECT_EQ(JsonUtils::Format(R"([{},[],"a:\",{ \\"])"), "[\n   {},\n   [],\n   \"a:\\\",{ \\\\\"\n]");
    // Only brackets that touch count as empty; the space makes this an object with one blank line.
    EXPECT_EQ(JsonUtils::Format("{ }"), "{\n   \n}");
    // The last brace closes more than was opened.
    EXPECT_THROW(JsonUtils::Format("{}}"), std::out_of_range);
}

TEST(TimeUtils, CountsFrom1970) {
    TestWorld world;
    EXPECT_EQ(TimeUtils::CurrentTimestamp(), 1'664'403'200);
    // The world's clock starts at a fixed time and moves only with Run(), so the result can be
    // foretold.
    world.Run(0.5);
    EXPECT_NEAR(TimeUtils::CurrentTimestamp(), 1'664'403'200.5, 1e-3);
}
