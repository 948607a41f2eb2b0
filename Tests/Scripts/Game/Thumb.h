#pragma once
#include "Engine/Graphics/Land/Land.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Physics/Physics.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/UIGameDebug.h"
#include "Tests/TestWorld.h"

/// A player with one thumb, on the first island of the real game.
class Thumb : public TestWorld {
public:
    /// Most have seen its scenes already.
    explicit Thumb(bool seesScenes = false) : _seesScenes(seesScenes) { Start(); }

    void Restart(double away = 0) {
        TestWorld::Restart(away);
        Start();
    }
    /// From one of Content/SavedGames; without a name where everybody begins.
    void BeginAt(const std::string& name) {
        if (name.empty()) return;
        GameProfile::SaveFile(*Content::Load<SavedGame>("SavedGames/" + name).Profile);
        Game::Instance().Quit(true);
        Restart();
    }

    Vector3 Place() const { return Game::Instance().Player()->Character()->sceneObject().Position(); }
    const Land& Ground() const { return *GameLevel::Current()->Get<Land>(); }
    /// What stands on the island under the name that its content file gives it: `Piece<Storage>("TimberRack")`.
    template <class T>
    static T& Piece(std::string_view name) {
        return *GameLevel::Current()->sceneObject().Find(name)->GetInChildren<T>(true);
    }

    /// Holds the joystick there for a frame. Up is north.
    void Push(Vector2 direction) {
        const Vector2 middle = Screen::Size() * Vector2(0.5f, 0.3f);
        if (!_isDown) {
            Touches::Press(0, middle - Vector2(0, 60));
            Frame();
            Touches::Move(0, middle);    // the joystick appears here
            Frame();
            _isDown = true;
        }
        Touches::Move(0, middle + 300.0f * direction);
        Frame();
    }
    void Lift() {
        Touches::Release(0, Screen::Size() * 0.5f);
        _isDown = false;
        Frame();
    }
    /// Presses a button, or whatever else lies on the screen.
    void Tap(const Component& control) {
        const auto corners = control.Get<Rect>()->WorldCorners();
        const Vector2 middle = (corners[0] + corners[2]) * 0.5f;
        Touches::Press(1, middle);
        Frame();
        Touches::Release(1, middle);
        Frame();
    }
    /// Round whatever stands in between. False if that fails.
    bool WalkTo(Vector2 goal) {
        NavigationPath path;
        const Navigation& ways = Navigation::Instance();
        const Vector3 free = ways.SamplePosition({goal.x, 0, goal.y}, NavigatorSize::Small, false, 1.5f);
        ways.CalculatePath(Place(), free, path, NavigatorSize::Small, false);
        return path.status == NavigationPathStatus::Complete &&
               std::all_of(path.corners.begin(), path.corners.end(), [this](Vector3 corner) { return GoTo(corner); });
    }

private:
    /// Of the land, or of a bridge.
    float FloorHeight() const {
        return Physics::Ray(Place() + Math::Up, -Math::Up, 9, {.layers = Layer::MaskTerrainGround()}).point.y;
    }
    bool GoTo(Vector3 goal) {
        for (int frame = 0; frame < 600; ++frame) {
            const Vector3 way = Math::Flat(goal - Place());
            if (glm::length(way) < 0.2f) return true;
            Push(glm::normalize(Vector2(way.x, way.z)));
            const float ground = FloorHeight();
            EXPECT_GT(ground, -0.8f) << "in the sea at " << Place().x << ", " << Place().z;
            EXPECT_NEAR(Place().y, ground, 0.4f) << "at " << Place().x << ", " << Place().z;
            if (testing::Test::HasFailure()) return false;
        }
        return false;
    }
    void Start() {
        _isDown = false;
        Instantiate(Content::Load<SceneObject>("Start"));
        Frame();    // by now the saved game is there; scenes begin in the next
        if (!_seesScenes) {
            CutsceneProgression& seen = Game::Instance().CutsceneProgression();
            for (bool* scene : {&seen.Cutscene01Start, &seen.Cutscene01LilyUnlock, &seen.Cutscene01LeaveIsland,
                                &seen.Cutscene02Start, &seen.Cutscene02BuildWorkshop, &seen.Cutscene02TroyUnlock,
                                &seen.Cutscene02BusinessmanUnlock, &seen.Cutscene03Start, &seen.Cutscene03StrongMan,
                                &seen.Cutscene03JohnUnlock, &seen.Cutscene04Start, &seen.Cutscene04UnlockMarvin}) {
                *scene = true;
            }
        }
        Run(1);
    }

    bool _seesScenes;
    bool _isDown = false;
};
