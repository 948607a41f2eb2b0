/*
 * Gives tests a player at home in the hub, with helpers to travel, to look up items and cards, and
 * to read and press the interface by path. The constructor settles progress first and travels
 * last. GoTo and Press let the game run on afterwards, so a test can check the result straight
 * away.
 */
#pragma once
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Tests/Scripts/Game/Thumb.h"

/// Lantern Cove is built, and the player has come home.
class Home : public testing::Test {
protected:
    Home() {
        // Scenes and lessons are marked as seen before the hub is entered; otherwise they could
        // start on arrival and take over the controls.
        CutsceneProgression& seen = Game::Instance().CutsceneProgression();
        seen.CutsceneHUBStart = seen.CutsceneHUBShop = seen.CutsceneHUBCard = seen.CutsceneHUBTownHall = true;
        seen.CutsceneHUBEnd = seen.Cutscene02Start = seen.Cutscene03Start = seen.Cutscene04Start = true;
        TutorialProgression& learned = Game::Instance().TutorialProgression();
        learned.UICardDeck01 = learned.UIWorldMap01 = true;
        Game::Instance().HUB()->SetIsUnlocked(true);
        GoTo("Hub");
    }

    void GoTo(const std::string& level) {
        Game::Instance().SetCurrentLevel(GameResources::Instance().GetData<GameLevel>("LEVEL." + level));
        player.Run(1.5);
    }
    // Cuts off the six characters of "LEVEL.", so "LEVEL.Hub" becomes "Hub", the form that GoTo
    // takes.
    static std::string Place() { return Game::Instance().CurrentLevel()->Id().substr(6); }
    static Ref<ItemData> Item(const std::string& id) {
        return GameResources::Instance().GetData<ItemData>("ITEM." + id);
    }
    static Ref<CardData> Card(const std::string& id) {
        return GameResources::Instance().GetData<CardData>("CARD." + id);
    }
    static int Count(const std::string& id) { return Belongings().Items().GetDataCount(Item(id)); }

    static SceneObject& Part(const std::string& path) {
        const Ref<SceneObject> part = GameUI::Instance().sceneObject().Find(path);
        // A wrong path ends the test with its name in the message instead of reaching through a
        // null reference.
        if (!part) throw std::runtime_error("no " + path);
        return *part;
    }
    static std::string Words(const std::string& path) { return Part(path).GetInChildren<Text>()->Written(); }
    void Press(const std::string& path) {
        player.Tap(*Part(path).Get<Control>());
        // Gives the interface time to answer the tap before the test looks again.
        player.Run(0.3);
    }
    /// Every card that is shown goes to the deck.
    void TakeCards() {
        while (GameUI::Instance().Screen<UICardUnlock>().IsPlaying()) Press("New cards/Touch");
    }
    // Meant for the end of a scene or a screen: the HUD is back, the player can move, and time
    // runs at its normal pace.
    void ExpectPlaying() {
        EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
        EXPECT_FALSE(Game::Instance().Player()->DisableMoveInput());
        EXPECT_EQ(Time::Scale(), 1);
    }

    Thumb player;
};
