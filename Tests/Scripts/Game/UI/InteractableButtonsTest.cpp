/*
 * Offers actions to the buttons that appear beside a place, taps them and reads a log of what was
 * called. Place stands in for a building and writes one word per call, so the log shows both the
 * number and the order of the calls. Offers are taken back with the same object and method they
 * were made with.
 */
#include "Scripts/Game/UI/UIInteractableButtons.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Something beside which the player stands.
struct Place : Component {
    void Build() { *log += "build "; }
    void Cook() { *log += "cook "; }
    std::string* log = nullptr;
    FIELDS(Component)
};
COMPONENT(Place)

class InteractableButtons : public testing::Test {
protected:
    // Both members are ready by now, although they are declared further down. Without the pointer
    // the first tap would write through null.
    InteractableButtons() { place.log = &log; }

    Button& Shown(const char* name) const { return *buttons.sceneObject().Find(name)->Get<Button>(); }
    std::string Words(const char* path) const { return buttons.sceneObject().Find(path)->Get<Text>()->Written(); }

    Thumb player;
    std::string log;
    Place& place = SceneObject::Create("Place").Add<Place>();
    UIInteractableButtons& buttons = GameUI::Instance().Screen<UIInteractableButtons>();
};

}    // namespace

TEST_F(InteractableButtons, DoWhatHasBeenOfferedAndNotTakenBack) {
    const Button& action = Shown("Action");
    EXPECT_FALSE(action.IsActive());
    // Two offers share one button. The later one gives the label, and a tap carries out both in
    // the order they came.
    buttons.SetNormalButton(nullptr, "BUILD", {&place, &Place::Build});
    buttons.SetNormalButton(nullptr, "COOK", {&place, &Place::Cook});
    player.Run(0.5);
    EXPECT_EQ(Words("Action/Label"), "COOK");
    player.Tap(action);
    EXPECT_EQ(log, "build cook ");

    // Taking back one offer hides the button but leaves the other registered. Cooking is then
    // offered a second time, so one tap cooks twice.
    buttons.ResetNormalButton({&place, &Place::Build});
    EXPECT_FALSE(action.IsActive());
    buttons.SetNormalButton(nullptr, "COOK", {&place, &Place::Cook});
    player.Run(0.5);
    player.Tap(action);
    EXPECT_EQ(log, "build cook cook cook ") << "offered twice";
    buttons.ResetNormalButton({&place, &Place::Cook});
    buttons.SetNormalButton(nullptr, "BUILD", {&place, &Place::Build});
    // Changing the level clears the button without the offer being taken back.
    Game::Instance().SetCurrentLevel(GameResources::Instance().GetData<GameLevel>("LEVEL.02"));
    EXPECT_FALSE(action.IsActive()) << "on the way to another island";
}

TEST_F(InteractableButtons, OfferFilmsOnlyWithANetwork) {
    Application::SetInternetConnection(Application::Connection::None);
    // Without a network the button is still shown, with the reason on it, but a tap calls nothing.
    buttons.SetAdsButton(nullptr, "More", {&place, &Place::Build});
    player.Run(0.5);
    player.Tap(Shown("Film"));
    EXPECT_EQ(log, "");
    EXPECT_EQ(Words("Film/Reason/Count"), "No internet");
    Application::SetInternetConnection(Application::Connection::LocalNetwork);
    // The button has to notice the connection by itself, as the offer is not made again. A local
    // network is enough.
    player.Run(0.6);
    EXPECT_FALSE(buttons.sceneObject().Find("Film/Reason")->IsActive());
    player.Tap(Shown("Film"));
    EXPECT_EQ(log, "build ");
    buttons.ResetAdsButton({&place, &Place::Build});
    EXPECT_FALSE(Shown("Film").IsActive());
}
