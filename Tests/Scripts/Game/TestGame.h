/*
 * Starts the real game in a TestWorld whose islands are replaced by flat meadows, so that tests
 * depend on the rules of the game and not on its maps. The constructor writes the islands and, if
 * given, a saved profile before it starts the game, which finds them there. Restart and Kill both
 * end in a new start; they differ in what becomes of the progress since the last save.
 */
#pragma once
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Tests/TestWorld.h"

/// The real game on islands that are nothing but a meadow.
class TestGame : public TestWorld {
public:
    /// `profile` is a saved game that was there before.
    explicit TestGame(const std::string& profile = "") {
        Meadow("Hub", "HUB");
        for (const char* name : {"01", "02", "03", "04"}) Meadow(name, "Expedition");
        if (!profile.empty()) Files::Write(ProfilePath(), profile);
        Start();
    }

    void Restart(double away = 0) {
        TestWorld::Restart(away);
        Start();
    }
    /// The game ends in this moment, without a chance to save.
    void Kill(double away = 0) {
        // The file is read before Quit and put back afterwards, so whatever Quit saves is undone
        // and the next start finds the older state.
        const std::string saved = Profile();
        (*this)->Quit();
        Files::Write(ProfilePath(), saved);
        Restart(away);
    }
    void TravelTo(const std::string& level) {
        Game().SetCurrentLevel(Level(level));
        Run(1);
    }

    ::Game& Game() const { return Game::Instance(); }
    // This takes the short name, "01" for "LEVEL.01", whereas Data wants the whole id, such as
    // "ITEM.Wood".
    static Ref<GameLevel> Level(const std::string& name) {
        return GameResources::Instance().GetData<GameLevel>("LEVEL." + name);
    }
    template <class TData>
    static Ref<TData> Data(const std::string& id) {
        return GameResources::Instance().GetData<TData>(id);
    }

    std::string ProfilePath() const { return DataFolder() + "/" + GameProfile::FileName; }
    // Empty as long as there is no file.
    std::string Profile() const { return Files::Read(ProfilePath()).value_or(""); }

private:
    void Start() {
        Instantiate(Content::Load<SceneObject>("Start"));
        Frame();
    }
    // The ground box is 1 high and centred at -0.5, so its top lies at height 0. It reaches 30
    // from the middle to each side, and things placed at 20 still stand on it.
    void Meadow(const std::string& name, const std::string& type) {
        Write("Islands/" + name, R"({
            "GameLevel": { "_type": ")" +
                                     type + R"(", "_spawnPosition": "/Spawn" },
            "/Spawn": { "at": [3, 0, 1], "turn": 90 },
            "/Ground": { "at": [0, -0.5, 0], "layer": "Terrain.Ground", "BoxCollider": { "size": [60, 1, 60] } }
        })");
    }
};
