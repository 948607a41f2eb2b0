/*
 * Plays the scene at the card house: Nate talks, hands over the rewards if the collection lacks
 * one of their cards, and opens the deck for the player. The profile's collection decides about
 * the gift, so a replay does not hand it out twice. In a brief scene the talk and the walks fall
 * away, but the gift and the deck remain.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Cutscenes/HUB/HouseCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractableAutomatic.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Lootboxes/Rewards.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardDeck.h"
#include "Scripts/Game/UI/UIRewards.h"

/// The card house is open: Nate brings what it takes to improve a tool, and the player does it.
class CutsceneHUBCard : public HouseCutscene {
public:
    CutsceneHUBCard() : HouseCutscene(&CutsceneProgression::CutsceneHUBCard) {}

    FIELDS(HouseCutscene, _cardHouse, _nateCardData, _natePosition01, _natePosition02, _rewards)

protected:
    Sequence PlaySequence() override {
        co_await MeetAt(_cardHouse, _nateCardData, _natePosition02, 2.0f * Math::Forward);
        // May be empty. The directions below then do nothing, and the player still gets to the
        // rewards and the deck.
        const Ref<CrewmateCharacter> nate = CheckCrewmate(_nateCardData);
        co_await Seconds(1);
        co_await WalkTo(nate, _natePosition01, 2);
        co_await Say(nate, "Hey this building allow us \nto upgrade our cards.");
        FaceEachOther(Player(), nate);
        co_await Say(nate, "You just need a certain \namount of the same card.");
        co_await Seconds(1);
        co_await Say(nate, "我来给你展示");
        if (!HasRewards()) {
            co_await Say(nate, "But first, I need to \ngive you some resources!");
            // Awaited, so that the cards have been handed out before the deck opens.
            co_await GameUI::Instance().Screen<UIRewards>().BeginOpen(_rewards);
            co_await Seconds(0.5f);
        }
        co_await ShowCards();
        co_await Seconds(0.5f);
        co_await Say(nate, "It looks like your pickaxe \nis more powerful now.");
        co_await Say(nate, "This should help you collect \nrocks faster.");
        co_await Seconds(1);
        co_await Say(nate, "那么一会儿见！");
        // Not awaited: he walks off while the scene ends, and stays at the mark because SendTo
        // takes him off the list of actors.
        SendTo(nate, _natePosition02);
    }

private:
    /// From an earlier visit that ended before the scene did. Some of these cards are to be had nowhere else before.
    bool HasRewards() const {
        const PlayerInventory& collection = Belongings();
        // One missing card is enough: ranks 1, 2 and 0 give false, and the whole of _rewards is
        // handed out again. With no cards in _rewards it is true, and nothing is given.
        return std::ranges::all_of(_rewards.Cards(),
                                   [&](const auto& card) { return collection.GetCardRank(card) > 0; });
    }
    /// Until the player has closed them.
    Sequence ShowCards() {
        UICardDeck& deck = GameUI::Instance().Screen<UICardDeck>();
        // Set before the deck is activated, so that it is already there when the screen comes up.
        deck.ShowCardUpgradeTutorial = true;
        deck.sceneObject().SetActive(true);
        // Waits for the screen to close, not for an upgrade.
        co_await Until([&deck] { return !deck.sceneObject().IsActive(); });
    }

    Ref<BuildingInteractableAutomatic> _cardHouse;
    Ref<CrewmateData> _nateCardData;
    Ref<SceneObject> _natePosition01, _natePosition02;
    Rewards _rewards;
};
COMPONENT(CutsceneHUBCard)
