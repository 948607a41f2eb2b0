#include "Engine/Interface/Canvas.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

UIWorldspacePopup& AddPopup(TestGame& game, SceneObject& thing) {
    game.Write("Popup", R"({ "is": "Interface/Popup", "UIWorldspacePopup": {} })");
    return Instantiate(Content::Load<UIWorldspacePopup>("Popup"), &thing);
}

}    // namespace

TEST(WorldspacePopup, IsSeenAndFacesTheCameraWhileItIsEnabled) {
    TestGame game;
    UIWorldspacePopup& popup = AddPopup(game, SceneObject::Create("Thing"));
    const SceneObject& board = popup.sceneObject();
    EXPECT_FALSE(popup.IsEnabled());
    EXPECT_EQ(popup.Get<CanvasGroup>()->Alpha(), 0);
    EXPECT_EQ(popup.Get<Canvas>()->Camera().Get(), &TargetCamera::Instance().UICamera());
    const auto facesCamera = [&] {
        return glm::dot(board.Forward(), TargetCamera::Instance().MainCamera().sceneObject().Forward()) > 0.999f;
    };
    game.Frames(2);
    EXPECT_FALSE(facesCamera());

    popup.SetEnabled(true);
    game.Frames(2);
    EXPECT_EQ(popup.Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_TRUE(facesCamera());
    popup.SetEnabled(false);
    EXPECT_EQ(popup.Get<CanvasGroup>()->Alpha(), 0);
}

TEST(WorldspacePopup, DoesNotHideWhoStandsBehindTheThing) {
    TestGame game;
    game.Run(0.2);
    SceneObject& thing = SceneObject::Create("Thing");
    UIWorldspacePopup& popup = AddPopup(game, thing);
    popup.SetEnabled(true);
    const SceneObject& player = Game::Instance().Player()->Character()->sceneObject();
    const auto heightOnScreen = [](Vector3 place) { return Camera::Main()->ToScreen(place).y; };
    const auto lift = [&](Vector3 behind) {
        thing.SetPosition(player.Position() - behind + Math::Up * 2.5f);
        game.Run(1);
        return heightOnScreen(popup.sceneObject().Position()) - heightOnScreen(thing.Position());
    };
    EXPECT_GT(lift({0, 0, 2}), 20);
    EXPECT_GE(heightOnScreen(popup.sceneObject().Position()), heightOnScreen(player.Position() + Math::Up * 1.9f));
    for (const Vector3 elsewhere : {Vector3(0, 0, -2), {8, 0, 2}, {0, 0, 9}}) EXPECT_NEAR(lift(elsewhere), 0, 1);
}
