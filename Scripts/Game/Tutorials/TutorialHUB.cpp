#include "Engine/Physics/Collider.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractableAutomatic.h"
#include "Scripts/Game/Tutorials/Tutorial.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIInventory.h"

/// In the home harbour: first to what has arrived, then to where it is needed, and at last to the pier.
class TutorialHUB : public Tutorial {
public:
    TutorialHUB() : Tutorial(1) {}

    FIELDS(Tutorial, _shop, _boat, _warehouse)

protected:
    void Tick() override {
        if (Game::Instance().CutsceneProgression().CutsceneHUBEnd) {
            SetEnabled(false);
        } else {
            Tutorial::Tick();
        }
    }

    bool ShowGoal() override {
        _checkWarehouse = _checkWarehouse || GameUI::Instance().Screen<UIInventory>().IsEnabled();
        if (!_checkWarehouse) return PointAt(_warehouse);
        // Before the house; inside it nobody would see the arrow.
        return PointAt(_shop->IsBuild() ? _boat : _shop->Trigger().sceneObject());
    }

private:
    Ref<BuildingInteractableAutomatic> _shop;
    Ref<SceneObject> _boat, _warehouse;

    bool _checkWarehouse = false;    // has the player seen it?
};
COMPONENT(TutorialHUB)
