/*
 * Plays the opening of Nate's shop and keeps the other unbuilt sites disabled until it is over.
 * PlaySequence disables them first, and OnPlayed enables them together with the shop screen, after
 * the controls have been given back. If the scene breaks off, OnPlayed is not reached and the
 * sites stay disabled.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/HUB/HouseCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractableAutomatic.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIShop.h"

/// Nate has his shop, and something to give away. Nothing else can be built before.
class CutsceneHUBShop : public HouseCutscene {
public:
    CutsceneHUBShop() : HouseCutscene(&CutsceneProgression::CutsceneHUBShop) {}

    FIELDS(HouseCutscene, _shop, _nateCardData, _natePosition01, _natePosition02, _natePosition03)

protected:
    Sequence PlaySequence() override {
        // Before MeetAt is awaited, so that the sites are already closed while the scene waits.
        SetOthersEnabled(false);
        co_await MeetAt(_shop, _nateCardData, _natePosition01, 2.0f * Math::Forward);
        const Ref<CrewmateCharacter> nate = CheckCrewmate(_nateCardData);
        co_await WalkTo(nate, _natePosition02, 2);
        FaceEachOther(Player(), nate);
        co_await Seconds(0.5f);
        co_await Show(nate, 3);
        co_await Say(nate, "Nice! It should be perfect");
        co_await Say(nate, "我会用它作为我的商店");
        co_await Say(nate, "Here take a look!");
        co_await Say(nate, "我有一个免费的箱子给你！");
        co_await Seconds(0.5f);
        co_await Show(Player(), 1);
        // A direct call on the body and not a direction, so it needs its own check for an empty
        // Ref.
        if (nate) nate->SetCanBePushed(false);
        SendTo(nate, _natePosition03);
    }
    void OnPlayed() override {
        GameUI::Instance().Screen<UIShop>().SetEnabled(true);
        SetOthersEnabled(true);
    }

private:
    void SetOthersEnabled(bool isEnabled) {
        for (const Ref<BuildingInteractable>& site : GameLevel::Current()->Pieces<BuildingInteractable>()) {
            // With the shop, one finished building and one unbuilt site, just the last is
            // switched. The shop must stay usable, since the scene depends on it, and finished
            // buildings keep their state.
            if (site != _shop && !site->IsBuild()) site->SetEnabled(isEnabled);
        }
    }

    Ref<BuildingInteractableAutomatic> _shop;
    Ref<CrewmateData> _nateCardData;
    Ref<SceneObject> _natePosition01, _natePosition02, _natePosition03;
};
COMPONENT(CutsceneHUBShop)
