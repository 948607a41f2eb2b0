#include "Scripts/Game/Map/GameLevel.h"

#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(GameLevel)

namespace {

constexpr int FirstIndexWithHub = 3;    // whoever got this far has been there
constexpr int IndexBeforeHub = 2;

}    // namespace

void GameLevel::Load(const GameLevel& level, std::shared_ptr<GameProfile> profile) {
    if (const Ref<GameLevel> old = Current()) DestroyNow(old->sceneObject());
    GameLevel& island = Instantiate(level);
    island.sceneObject().SetName(level.sceneObject().Name());
    island.LoadProfile(std::move(profile));
}

Ref<GameLevel> GameLevel::GetNextLevel() {
    const Game& game = Game::Instance();
    const GameResources& resources = GameResources::Instance();
    const auto expedition = [&](int index) -> Ref<GameLevel> {
        const auto& levels = resources.ExpeditionLevels();
        return index < int(levels.size()) ? levels[std::size_t(index)] : nullptr;
    };
    const int unlocked = std::max(game.UnlockedExpeditionLevelCount(), 1);
    const Ref<GameLevel> current = game.CurrentLevel();
    if (!current) return game.HUB()->IsUnlocked() ? resources.HUBLevel() : expedition(unlocked - 1);
    if (current->Index() == IndexBeforeHub) return resources.HUBLevel();
    if (current->Type() == GameLevelType::HUB)
        return expedition(unlocked == FirstIndexWithHub ? unlocked : unlocked - 1);
    return unlocked < int(resources.ExpeditionLevels().size()) ? expedition(current->Index() + 1) : nullptr;
}

void GameLevel::OnCreated() {
    if (Current()) {
        Destroy(sceneObject());
        return;
    }
    *_current = *this;
}

void GameLevel::OnStarted() {
    if (_type == GameLevelType::HUB || Index() >= FirstIndexWithHub) Game::Instance().HUB()->SetIsUnlocked(true);
}

void GameLevel::OnDestroyed() {
    if (Current().Get() != this) return;
    SaveProfile();
    if (!Game::HasInstance() || !Game::IsPlaying()) return;
    Game::Instance().Player()->Inventory().UnloadLevelProfile();
    Unloaded->Raise(*this);
}

bool GameLevel::IsCompleted() const {
    return _type == GameLevelType::Expedition && Index() < Game::Instance().UnlockedExpeditionLevelCount() - 1;
}

void GameLevel::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    Game::Log("Loading GameLevel '" + sceneObject().Name() + "' content...");
    ReportVisit();
    Game::Log("Loading GameLevel Inventory...");
    Game::Instance().Player()->Inventory().LoadLevelProfile(_profile);
    FastForwardData();
    Loaded->Raise(*this);
}

void GameLevel::ReportVisit() {
    if (IsCompleted()) {
        Analytics::Instance().LevelReturned(Index());
    } else if (_profile->SaveDate.Ticks == 0 && _type == GameLevelType::Expedition) {
        Analytics::Instance().LevelStarted(Index());
        if (Index() == 1) Game::Instance().TryShowAppRatingRequest();
    }
}

void GameLevel::SaveProfile() {
    if (_profile) _profile->SaveDate.SaveNow();
}

void GameLevel::FastForwardData() { _profile->SaveDate.Clear(); }

int GameLevel::Index() const {
    if (_type == GameLevelType::HUB) return -1;
    const std::string& name = sceneObject().Name();
    const auto number = Numbers::ToWhole(name);
    if (!number) throw std::invalid_argument("An expedition's name is its number, and not \"" + name + "\"");
    return int(*number) - 1;
}
