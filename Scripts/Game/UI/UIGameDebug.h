#pragma once
#include "Engine/Scene/Asset.h"
#include "Plugins/TavrikTech/Debug/UIDebugPanel.h"

struct GameProfile;

/// A game that has come so far, to begin from there.
class SavedGame : public Asset {
public:
    std::shared_ptr<GameProfile> Profile;

    FIELDS(Asset, Profile)
};

/// Short cuts for testers.
class UIGameDebug : public UIDebugPanel {
    FIELDS(UIDebugPanel, _startMap02, _startMap03, _startHUB, _startMap04)

protected:
    void AddCommands() override;

private:
    void FillEnergy();
    void EmptyEnergy();
    void UpgradeEnergyStage();
    void AddGold();
    void AddTool();
    void AddItems();
    void AddIngredients();
    void Add5Min();
    void Add30Min();
    void ChangeSpeed();
    void UnlockAll();
    void NextLevel();
    void LoadSaveStartMap02() { ReplaceSaveWith(_startMap02); }
    void LoadSaveStartMap03() { ReplaceSaveWith(_startMap03); }
    void LoadSaveStartHUB() { ReplaceSaveWith(_startHUB); }
    void LoadSaveStartMap04() { ReplaceSaveWith(_startMap04); }
    void DeleteSave();

    Sequence UnlockAllSequence();
    /// Ends the game; it begins there the next time.
    static void ReplaceSaveWith(const Ref<SavedGame>& game);

    Ref<SavedGame> _startMap02, _startMap03, _startHUB, _startMap04;
};
