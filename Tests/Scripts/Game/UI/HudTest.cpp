#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Input/PlayerInput.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UIEnergyBar.h"
#include "Scripts/Game/UI/UIGold.h"
#include "Scripts/Game/UI/UIItem.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Scripts/Game/UI/UIPlayerInput.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

/// The game in a player's hand.
class Hud : public testing::Test {
protected:
    Hud() { game.Run(1); }

    static GameUI& UI() { return GameUI::Instance(); }
    GamePlayer& Player() const { return *game.Game().Player(); }
    Vector2 Direction() const { return Player().Get<PlayerInput>()->MoveDirection(); }
    Vector3 Place() const { return Player().Character()->sceneObject().Position(); }
    static SceneObject& Part(std::string_view path) { return *UI().sceneObject().Find(path); }
    static std::string Words(const SceneObject& object) { return object.GetInChildren<Text>(true)->Written(); }

    void Touch(Vector2 place, int finger = 0) {
        Touches::Press(finger, place);
        game.Frame();
    }
    void Move(Vector2 place, int finger = 0) {
        Touches::Move(finger, place);
        game.Frame();
    }
    void Lift(int finger = 0) {
        Touches::Release(finger, Middle);
        game.Frame();
    }
    /// The joystick appears there.
    void Grab(Vector2 place, int finger = 0) {
        Touch(place - Vector2(0, 50), finger);
        Move(place, finger);
    }

    const Vector2 Middle = Screen::Size() * Vector2(0.5f, 0.3f);
    TestGame game;
};

void ExpectNear(Vector2 found, Vector2 wanted, const char* what) {
    EXPECT_LT(glm::distance(found, wanted), 0.02f) << what << ": " << found.x << ", " << found.y;
}

}    // namespace

TEST_F(Hud, AThumbSteersThroughTheJoystick) {
    Grab(Middle);
    ExpectNear(Direction(), {0, 0}, "the joystick has just come up");
    const float reach = 85 * Screen::Size().x / 1080;    // of the knob
    struct Case {
        const char* what;
        Vector2 push, direction;
    };
    for (const Case& c : {Case{"a tremble", {0.2f, 0.1f}, {0, 0}},
                          {"half way", {0.5f, 0}, {0.5f, 0}},
                          {"to the rim", {0, -1}, {0, -1}},
                          {"far beyond", {-3, 3}, {-0.7071f, 0.7071f}},
                          {"back to the middle", {0, 0}, {0, 0}}}) {
        Move(Middle + reach * c.push);
        ExpectNear(Direction(), c.direction, c.what);
        EXPECT_TRUE(Player().MoveInputHeld()) << c.what;
    }

    Move(Middle + Vector2(200, 0));
    const Vector3 start = Place();
    game.Run(1);
    EXPECT_GT(Place().x, start.x + 2) << "the player walks to the right";
    Lift();
    EXPECT_FALSE(Player().MoveInputHeld());
    game.Run(0.5);
    const Vector3 rest = Place();
    game.Run(0.5);
    EXPECT_EQ(Place(), rest);
}

TEST_F(Hud, OnlyANewPlayerIsShownHowToWalk) {
    const auto isShown = [] { return UI().MovementTutorial()->IsActive(); };
    EXPECT_TRUE(isShown());
    Touch(Middle);
    Lift();
    EXPECT_TRUE(isShown()) << "a tap does not walk";
    Grab(Middle);
    EXPECT_FALSE(isShown());
    Lift();
    game.Restart();
    EXPECT_FALSE(isShown()) << "on the next day";
}

TEST_F(Hud, TheJoystickComesUpUnderTheThumbAtTheEdgeToo) {
    const Vector2 corner(3, 3);
    Touch(corner + Vector2(0, 60));
    Move(corner);
    const auto corners = Part("HUD/Move/Zone").Get<Rect>()->WorldCorners();
    ExpectNear((corners[0] + corners[2]) * 0.5f, corner, "the middle of the joystick");
    Move(corner + Vector2(300, 0));
    ExpectNear(Direction(), {1, 0}, "away from the edge");
}

TEST_F(Hud, TheFirstFingerSteersUntilItLiftsThenTheOther) {
    const Vector2 other = Middle + Vector2(0, 250);
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    Grab(other, 1);
    Move(other + Vector2(0, 200), 1);
    ExpectNear(Direction(), {1, 0}, "the second finger changes nothing");
    Lift(0);
    ExpectNear(Direction(), {0, 0}, "released");
    Move(other, 1);
    Move(other + Vector2(0, 200), 1);
    ExpectNear(Direction(), {0, 1}, "now the other one has it");
    Lift(1);
    ExpectNear(Direction(), {0, 0}, "nobody has it");
}

TEST_F(Hud, AFingerOnAButtonPressesAndDoesNotSteer) {
    Button& crew = *UI().CrewButton();
    crew.sceneObject().SetActive(true);
    game.Frame();
    int clicks = 0;
    crew.clicked.Add(&crew, [&] { ++clicks; });
    const auto corners = crew.Get<Rect>()->WorldCorners();
    const Vector2 place = (corners[0] + corners[2]) * 0.5f;
    Touch(place);
    Move(place + Vector2(20, 0));
    Move(place + Vector2(20, 20));
    EXPECT_FALSE(Player().MoveInputHeld());
    Touches::Release(0, place);
    game.Frame();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Hud, HidesAndReturnsInWhateverOrderScreensClose) {
    const auto expectShown = [this](bool isShown, const char* when) {
        EXPECT_EQ(UI().IsHUDHidden(), !isShown) << when;
        EXPECT_EQ(Part("HUD").Get<CanvasGroup>()->Alpha(), isShown ? 1 : 0) << when;
        Grab(Middle);
        Move(Middle + Vector2(200, 0));
        ExpectNear(Direction(), {isShown ? 1 : 0, 0}, when);
        Lift();
    };
    expectShown(true, "at first");
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    std::optional<Modal> screen{std::in_place}, dialog{std::in_place};
    ExpectNear(Direction(), {0, 0}, "a screen opens under the thumb");
    Lift();
    expectShown(false, "behind a screen");

    UI().SetCinematicMode(true, false);
    UI().SetCinematicMode(false, false);
    expectShown(false, "a scene has ended behind the screen");
    screen.reset();
    expectShown(false, "the dialog that lay on it is still open");
    dialog.reset();
    expectShown(true, "all are closed");
    EXPECT_FALSE(Player().DisableMoveInput());
}

TEST_F(Hud, GivesWayToScenes) {
    std::vector<bool> told;
    GameUI::InCinematicModeChanged->Add(&UI(), [&](GameUI& ui) { told.push_back(ui.InCinematicMode()); });
    const auto bars = Part("Cinematic").Get<CanvasGroup>();

    UI().SetCinematicMode(true, false);
    UI().SetCinematicMode(true, false);
    EXPECT_TRUE(UI().IsHUDHidden());
    EXPECT_TRUE(Player().DisableMoveInput());
    EXPECT_EQ(TargetCamera::Instance().UICamera().Mask(), Layer::MaskUICinematic());
    game.Run(0.25);
    EXPECT_GT(bars->Alpha(), 0.1f);
    EXPECT_LT(bars->Alpha(), 0.9f);
    game.Run(0.3);
    EXPECT_EQ(bars->Alpha(), 1);

    UI().SetCinematicMode(false, true);
    game.Frame();
    EXPECT_EQ(bars->Alpha(), 0);
    EXPECT_FALSE(UI().IsHUDHidden());
    EXPECT_FALSE(Player().DisableMoveInput());
    EXPECT_EQ(TargetCamera::Instance().UICamera().Mask(), Layer::MaskUIAll());
    EXPECT_EQ(told, (std::vector{true, false}));
}

TEST_F(Hud, APauseStopsTimeAndTheJoystick) {
    Time::SetScale(0.5f);
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    for (int i = 0; i < 2; ++i) UI().SetIsTimePaused(true);
    ExpectNear(Direction(), {0, 0}, "paused");
    EXPECT_EQ(Time::Scale(), 0);
    for (int i = 0; i < 2; ++i) UI().SetIsTimePaused(false);
    EXPECT_EQ(Time::Scale(), 0.5f);
    Lift();
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    ExpectNear(Direction(), {1, 0}, "and on");
}

TEST_F(Hud, FadesDoNotFight) {
    UI().FadeScreen(true, 1);
    game.Run(0.5);
    const float half = UI().FadeScreenAlpha();
    EXPECT_GT(half, 0.3f);
    Tween back = UI().FadeScreen(false, 0.5f);
    for (float before = half; back.IsRunning(); before = UI().FadeScreenAlpha()) {
        game.Frame();
        ASSERT_LE(UI().FadeScreenAlpha(), before) << "it flickers";
    }
    game.Run(1);
    EXPECT_EQ(UI().FadeScreenAlpha(), 0);
}

TEST_F(Hud, GoldAppearsWithTheFirstCoinAndCountsUp) {
    SceneObject& gold = UI().UIGold()->sceneObject();
    PlayerInventory& inventory = Player().Inventory();
    const auto shown = [&] { return Words(*gold.Find("Count")); };
    EXPECT_FALSE(gold.IsActive());

    inventory.AddGold(1'000'000);
    EXPECT_TRUE(gold.IsActive());
    game.Run(0.5);
    EXPECT_NE(shown(), "1 000 000") << "it still counts";
    inventory.AddGold(234'567);
    game.Run(1.1);
    EXPECT_EQ(shown(), "1 234 567");
    inventory.RemoveGold(1'234'000, true);
    EXPECT_EQ(shown(), "567");

    EXPECT_FALSE(UI().UIGold()->DisplayPlusButton());
    game.TravelTo("Hub");
    EXPECT_TRUE(UI().UIGold()->DisplayPlusButton()) << "the shop is at home";
    game.Restart();
    game.Frame();
    EXPECT_EQ(Words(*UI().UIGold()->sceneObject().Find("Count")), "567");
}

TEST_F(Hud, ButtonsAndBarsShowWhereThereIsUseForThem) {
    struct Case {
        const char* island;
        bool CutsceneProgression::*seen;
        const char* shown;
    };
    using Seen = CutsceneProgression;
    for (const Case& c : {Case{"02", nullptr, "energy "},
                          {"03", &Seen::Cutscene03StrongMan, "crew energy "},
                          {"02", &Seen::Cutscene01LilyUnlock, "crew cards energy "},
                          {"Hub", nullptr, "crew cards "},
                          {"03", &Seen::CutsceneHUBShop, "crew cards energy "},
                          {"Hub", &Seen::CutsceneHUBTownHall, "crew cards shop orders "},
                          {"01", &Seen::CutsceneHUBEnd, "crew cards map "}}) {
        if (c.seen) game.Game().CutsceneProgression().*c.seen = true;
        game.Game().SetUnlockedExpeditionLevelCount(2);    // the first island is done
        game.TravelTo(c.island);
        std::string shown;
        const auto note = [&shown](const char* what, const Component& part) {
            if (part.sceneObject().IsActive()) shown += std::string(what) + " ";
        };
        note("crew", *UI().CrewButton());
        note("cards", *UI().CardDeckButton());
        note("map", *UI().WorldMapButton());
        note("shop", *UI().ShopButton());
        note("orders", *UI().TownHallButton());
        note("energy", *UI().EnergyBar());
        EXPECT_EQ(shown, c.shown) << c.island;
    }
}

TEST_F(Hud, ItemsAppearCountAndLeave) {
    const auto wood = game.Data<ItemData>("ITEM.Wood"), stone = game.Data<ItemData>("ITEM.Stone");
    PlayerInventory& inventory = Player().Inventory();
    UIItems& items = *UI().Items();
    const CanvasGroup& title = *items.sceneObject().Find("Title")->Get<CanvasGroup>();
    EXPECT_EQ(title.Alpha(), 0) << "there is nothing below it";

    inventory.AddItems(wood, 12);
    const Ref<UIItem> counter = items.Get(wood);
    ASSERT_TRUE(counter);
    EXPECT_TRUE(counter->sceneObject().IsActive());
    game.Run(0.3);
    EXPECT_GT(counter->DisplayedCount(), 0);
    EXPECT_LT(counter->DisplayedCount(), 12);
    EXPECT_EQ(title.Alpha(), 1);
    game.Run(0.6);
    EXPECT_EQ(counter->DisplayedCount(), 12);
    inventory.RemoveItems(wood, 1);
    EXPECT_EQ(counter->DisplayedCount(), 11) << "a single one jumps";
    game.Run(0.9);
    EXPECT_TRUE(counter->sceneObject().IsActive());
    game.Run(0.5);
    EXPECT_FALSE(counter->sceneObject().IsActive()) << "a second later it leaves";
    EXPECT_EQ(title.Alpha(), 0);

    for (int i = 0; i < 2; ++i) items.RegisterShow(stone);
    game.Run(5);
    items.UnregisterShow(stone);
    game.Run(5);
    EXPECT_EQ(Words(items.Get(stone)->sceneObject()), "0");
    EXPECT_TRUE(items.Get(stone)->sceneObject().IsActive()) << "somebody still asks for it";
    inventory.AddItems(wood, 1);
    EXPECT_GT(counter->sceneObject().SiblingIndex(), items.Get(stone)->sceneObject().SiblingIndex());
    items.UnregisterShow(stone);
    game.Run(1.5);
    EXPECT_FALSE(items.Get(stone)->sceneObject().IsActive());

    game.TravelTo("Hub");
    EXPECT_FALSE(items.Get(wood)) << "the rucksack stays on its island";
    EXPECT_EQ(Words(items.sceneObject()), "Warehouse");
    game.TravelTo("01");
    EXPECT_EQ(items.Get(wood)->Count(), 12);
    EXPECT_EQ(Words(items.sceneObject()), "Rucksack");
}

TEST_F(Hud, ItemsKeepToTheirColumnWheneverTheyAppear) {
    const auto wood = game.Data<ItemData>("ITEM.Wood");
    UIItems& items = *UI().Items();
    const auto corner = [](const SceneObject& part) { return Vector2(part.Get<Rect>()->WorldCorners()[2]); };
    std::optional<Modal> voyage{std::in_place};
    items.RegisterShow(wood);
    game.Run(0.1);
    voyage.reset();
    game.Run(1);
    const Ref<UIItem> counter = items.Get(wood);
    const Vector2 place = corner(counter->sceneObject());
    EXPECT_NEAR(place.x, corner(*items.sceneObject().Find("Title")).x, 1) << "it came while the HUD was hidden";

    items.UnregisterShow(wood);
    while (counter->CanvasGroup()->Alpha() == 1) game.Frame();
    items.RegisterShow(wood);
    game.Run(1);
    ExpectNear(corner(counter->sceneObject()), place, "it was wanted again while it left");
}

TEST_F(Hud, TheEnergyBarHasAPartForEachStage) {
    UIEnergyBar& bar = *UI().EnergyBar();
    SceneObject& room = *bar.sceneObject().Find("Room/Bar");
    const auto separators = [&] {
        const auto& parts = room.Children();
        return std::count_if(parts.begin(), parts.end(), [](const SceneObject* part) {
            return part->IsActiveSelf() && part->Name().starts_with("Separator");
        });
    };
    const float width = room.Get<Rect>()->Width();
    struct Case {
        int stages;
        float energy, widthFactor;
        const char* color;
    };
    for (const Case& c : {Case{1, 0.2f, 1, "#FF9400"}, {2, 1, 1, "#61FF00"}, {6, 3, 3, "#00C4FF"}, {3, 2, 1.5f, "#00FFB0"}}) {
        game.Game().Crew()->SetEnergyMaxStage(c.stages);
        game.Game().Crew()->SetEnergy(c.energy);
        game.Frame();
        EXPECT_EQ(separators(), c.stages - 1);
        EXPECT_NEAR(room.Get<Rect>()->Width(), width * c.widthFactor, 0.01f) << c.stages;
        const Image& fill = *room.Find("Fill")->Get<Image>();
        EXPECT_NEAR(fill.FillAmount(), c.energy / float(c.stages), 0.001f);
        EXPECT_EQ(fill.Color().ToHex().substr(0, 7), c.color);
    }
}
