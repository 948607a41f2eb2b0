/*
 * Shows short notices over two places and reads back the texts of the popups that are not
 * transparent. Each TextNotice limits how often it speaks, and its popups fade by themselves and
 * are used again.
 */
#include "Engine/Interface/Canvas.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"
#include "Tests/Scripts/Game/TestGame.h"

TEST(TextNotice, ShowsNowAndThenAndGoesByItself) {
    TestGame game;
    game.Run(0.5);
    const auto shown = [] {
        std::vector<std::string> texts;
        for (const UITextPopup* popup : GameUI::Instance().WorldSpaceTransform()->AllInChildren<UITextPopup>()) {
            if (popup->Get<CanvasGroup>()->Alpha() > 0) texts.push_back(popup->Text());
        }
        return texts;
    };
    TextNotice pot, factory;
    pot.Show("Full", {0, 2, 0});
    factory.Show("Not enough items", {4, 2, 0});
    game.Run(0.5);
    EXPECT_EQ(shown(), (std::vector<std::string>{"Full", "Not enough items"}));
    // Comes 0.5 seconds after the first text and adds no popup. The call 1.55 seconds after it is
    // heard, and by then the factory's text is on its way out.
    pot.Show("Not enough food", {0, 2, 0});
    game.Run(0.5);
    EXPECT_EQ(shown().size(), 2u) << "it has just said something";
    game.Run(0.55);
    pot.Show("Full", {0, 2, 0});
    game.Run(0.5);
    EXPECT_EQ(shown(), std::vector<std::string>{"Full"});

    // Thirty more notices must not raise this number.
    const std::size_t copies = game.Game().sceneObject().Root().AllInChildren<UITextPopup>(true).size();
    for (int i = 0; i < 30; ++i) {
        pot.Show("Full", {0, 2, 0});
        game.Run(2);
    }
    EXPECT_EQ(game.Game().sceneObject().Root().AllInChildren<UITextPopup>(true).size(), copies);
    EXPECT_TRUE(shown().empty());
}
