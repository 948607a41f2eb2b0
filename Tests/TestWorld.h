#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <source_location>
#include <stdexcept>
#include <string>
#include <vector>

#include "Engine/Core/Log.h"
#include "Engine/Scene/Content.h"
#include "Engine/Time/Time.h"
#include "Engine/World.h"

/// A world for one test: an empty data folder, content files of its own, a simulated date. Warnings and errors that the
/// test did not take fail it.
///
///     TestWorld world;
///     world.Write("Lamp", R"({ "Lamp": { "_burnTime": 2 } })");
///     auto& lamp = Instantiate(Content::Load<Lamp>("Lamp"));
///     world.Run(1);
class TestWorld {
public:
    static constexpr std::int64_t FirstDate = 638'000'000'000'000'000;    // in September 2022

    TestWorld() : _folder(testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name() + "-" +
                          std::to_string(getpid())) {
        std::filesystem::remove_all(_folder);
        std::filesystem::create_directories(_folder + "/content");
        _listener = Log::AddListener([this](const LogMessage& message) {
            if (message.type != LogType::Log) _troubles.push_back(message);
        });
        Log::SetEchoed(false);
        Open(FirstDate);
    }
    ~TestWorld() {
        _world.reset();
        Log::RemoveListener(_listener);
        Log::SetEchoed(true);
        for (const LogMessage& trouble : _troubles) ADD_FAILURE() << "logged: " << trouble.text;
        std::error_code ignored;
        std::filesystem::remove_all(_folder, ignored);
    }

    World* operator->() { return &*_world; }
    void Frame(std::source_location caller = std::source_location::current()) {
        if (framesLeft-- == 0) {
            throw std::runtime_error(std::string(caller.file_name()) + ":" + std::to_string(caller.line()) +
                                     " waits for something that never comes");
        }
        _world->Frame(frameTime);
    }
    void Frames(int count) {
        while (count-- > 0) Frame();
    }
    /// Seconds of game time.
    void Run(double seconds) { _world->Run(seconds); }

    /// In seconds. A slow phone has longer ones.
    float frameTime = World::FrameTime;
    /// Far more than most tests need. Then a loop that waits for something fails.
    int framesLeft = 30'000;

    /// Ends this run and starts another on the same data, `away` seconds later.
    void Restart(double away = 0) {
        const std::int64_t date = Time::UtcTicks() + std::int64_t(away * double(Time::TicksPerSecond));
        _world.reset();
        Open(date);
    }

    /// A content file that only this test has.
    void Write(const std::string& path, const std::string& json) {
        const std::filesystem::path file = _folder + "/content/" + path + ".json";
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << json;
    }
    const std::string& DataFolder() const { return _folder; }

    /// The warnings and errors logged since the last call.
    std::vector<std::string> TakeTroubles() {
        std::vector<std::string> texts;
        for (const LogMessage& trouble : std::exchange(_troubles, {})) texts.push_back(trouble.text);
        return texts;
    }
    /// Errors go on failing the test.
    void ForgetWarnings() {
        std::erase_if(_troubles, [](const LogMessage& trouble) { return trouble.type == LogType::Warning; });
    }

private:
    void Open(std::int64_t date) {
        _world.emplace(World::Options{.dataFolder = _folder, .date = date});
        Content::AddFolder(_folder + "/content");
    }

    std::string _folder;
    std::vector<LogMessage> _troubles;
    int _listener;
    std::optional<World> _world;
};
