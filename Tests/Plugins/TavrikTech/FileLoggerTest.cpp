/*
 * Checks the two files FileLogger keeps in the data folder, plain text and an HTML page, by
 * logging messages and reading the files back. Messages reach the files only after Instance has
 * been called, and again after each restart of the world. The fixture fixes the time zone, since
 * time stamps are compared as text.
 */
#include "Plugins/TavrikTech/Utils/FileLogger.h"

#include "Engine/System/Files.h"
#include "Tests/TestWorld.h"

namespace {

class FileLoggerTest : public testing::Test {
protected:
    FileLoggerTest() {
        // POSIX counts the offset westwards, so minus 5:30 means UTC+05:30. The C library takes up
        // the change with tzset.
        setenv("TZ", "XXX-5:30", 1);    // half past five, east of Greenwich
        tzset();
    }
    ~FileLoggerTest() override {
        unsetenv("TZ");
        tzset();
    }
    std::string Read(const char* name) { return Files::Read(world.DataFolder() + name).value_or("nothing"); }

    TestWorld world;
};

int Count(const std::string& text, const std::string& part) {
    int count = 0;
    // Moves on by one character after a match, so overlapping matches count as well.
    for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++count;
    return count;
}

}    // namespace

TEST_F(FileLoggerTest, WritesALogForToolsAndAPageForPeople) {
    FileLogger::Instance().TestLog();
    Log::Write({"Kit said:\n\"<Ahoy>\" é 🦜 海", "Crew.cpp:12\nGame.cpp:3\n\n", LogType::Log, {}});
    // Two warnings, two errors and two exceptions; plain messages are no troubles.
    EXPECT_EQ(world.TakeTroubles().size(), 6u);

    const std::string log = Read("/Player.log"), page = Read("/Player.html");
    EXPECT_TRUE(log.starts_with("\xEF\xBB\xBF[2022/09/29 03:43:20.000 (UTC+05:30)] LOG | Test 1\n  \n[")) << log;
    EXPECT_TRUE(log.ends_with("LOG | Kit said:\n\"<Ahoy>\" é 🦜 海\n  Crew.cpp:12\n  Game.cpp:3\n")) << log;
    EXPECT_TRUE(page.starts_with("\xEF\xBB\xBF<html><head>\n"));
    // Markup is escaped so it shows as text. Here é and the parrot become numeric references,
    // while 海 stays as it is.
    EXPECT_TRUE(
        page.ends_with("<td class=\"log-message\">Kit said:<br>&quot;&lt;Ahoy&gt;&quot; &#233; &#129436; 海<br>"
                       "<div class=\"log-message-stacktrace\">  Crew.cpp:12<br>  Game.cpp:3</div></td></tr>\n"));
    for (const char* type : {"WARNING", "ERROR", "EXCEPTION"}) {
        EXPECT_EQ(Count(log, type), 2);
        EXPECT_EQ(Count(page, "<tr class=\"" + std::string(type)), 2);
    }
    EXPECT_EQ(Count(page, "<html>"), 1);
}

TEST_F(FileLoggerTest, GoesOnInTheNextRunUntilItIsDeleted) {
    FileLogger::Instance();
    Log::Info("first run");
    world.Restart();
    // Falls between the restart and the next Instance, so it must not be in the file.
    Log::Info("nobody writes");
    FileLogger::Instance();
    Log::Info("second run");
    EXPECT_EQ(Count(Read("/Player.log"), "run"), 2);
    EXPECT_EQ(Count(Read("/Player.log"), "nobody"), 0);

    EXPECT_TRUE(FileLogger::Instance().DeletePlayerLogs());
    // The first call has removed the files, so there is nothing left to delete or open.
    EXPECT_FALSE(FileLogger::Instance().DeletePlayerLogs());
    EXPECT_FALSE(FileLogger::Instance().OpenPlayerLogs());
}

TEST_F(FileLoggerTest, AFullDiskDoesNotStopTheGame) {
    // A folder in the place of the file makes opening it fail. Both warnings must still arrive,
    // with no complaint of the logger's own among them.
    std::filesystem::create_directory(world.DataFolder() + "/Player.log");    // cannot be written to
    FileLogger::Instance();
    Log::Warning("The sea is rough");
    Log::Warning("The sea is calm");
    EXPECT_EQ(world.TakeTroubles(), (std::vector<std::string>{"The sea is rough", "The sea is calm"}));
}
