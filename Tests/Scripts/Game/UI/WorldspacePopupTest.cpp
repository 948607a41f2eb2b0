#include "Engine/Interface/Canvas.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"
#include "Tests/Scripts/Game/TestGame.h"

TEST(WorldspacePopup, IsSeenAndFacesTheCameraWhileItIsEnabled) {
    TestGame game;
    game.Write("Popup", R"({ "is": "Interface/Popup", "UIWorldspacePopup": {} })");
    auto& popup = Instantiate(Content::Load<UIWorldspacePopup>("Popup"));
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
