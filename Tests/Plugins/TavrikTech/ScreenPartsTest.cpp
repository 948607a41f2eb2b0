#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Plugins/TavrikTech/UI/NumberTransition.h"
#include "Plugins/TavrikTech/UI/UIPoolableImage.h"
#include "Tests/Engine/Interface/TestScreen.h"

TEST(NumberTransition, CountsFromWhatIsShownToTheNewNumber) {
    TestScreen screen(R"("/Gold": { "Text": { "text": "1,000" }, "NumberTransition": { "Speed": [[0, 0], [1, 1]] } })");
    auto& gold = screen.Get<NumberTransition>("Gold");
    const auto& text = screen.Get<Text>("Gold").Written();
    gold.Change(3000);
    EXPECT_EQ(text, "1,000");
    screen.Run(0.5);
    EXPECT_EQ(text, "2,000");
    gold.Change(-1'000'000);
    EXPECT_EQ(text, "2,000") << "a change on the way goes on from here";
    screen.Run(1.1);
    EXPECT_EQ(text, "-1,000,000");

    gold.Change(0);
    screen.Run(0.5);
    screen["Gold"].SetActive(false);
    gold.Change(7);
    screen["Gold"].SetActive(true);
    screen.Run(1);
    EXPECT_EQ(text, "-500,000") << "hidden on the way, it forgot where it was going";
}

TEST(UIPoolableImage, ComesBackWithItsOwnColor) {
    TestScreen screen(R"("/Empty": {})");
    screen.Write("Coin", R"({ "Image": { "color": "#FFD03080" }, "UIPoolableImage": {} })");
    auto& coin = Content::Load<UIPoolableImage>("Coin");
    Pool::Instance().Preload(coin, 1, false);
    UIPoolableImage& flying = Pool::Instance().Spawn(coin, screen.canvas.Get(), false);
    const Color own = flying.Image()->Color();
    EXPECT_NEAR(own.a, 0.5f, 0.01f);
    flying.Image()->SetColor({1, 0, 0, 0});
    flying.Unspawn();
    EXPECT_EQ(Pool::Instance().Spawn(coin, screen.canvas.Get(), false).Image()->Color(), own);
}
