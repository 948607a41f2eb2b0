/*
 * Gives the chest's contents to the player once and then shows them. OnCreated gathers the three
 * kinds of cards into one list, and LoadProfile must have come before anybody asks whether the
 * chest is open. Open books the contents as owed and marks the profile at once; OpenSequence and
 * one ItemSequence per item then settle those debts as the show goes on.
 */
#include "Scripts/Game/Interactable/ChestInteractable.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(ChestInteractable)

namespace {

constexpr float LidTime = 1.5f, ItemTime = 0.5f, CardTime = 2.5f;
constexpr float ShortestFall = 1.25f, LongestFall = 1.75f;    // of an item, before it flies to the player
constexpr float LowestRise = 5;

constexpr std::int32_t InstantOpenTrigger = NameId("InstantOpen");

/// The more there are, the further they burst.
struct Burst {
    float aside, rise;
};
// 50 items already fall into the second class and 100 into the third: 60 items spread by up to 3
// sideways and rise with 5 to 14.5.
Burst BurstOf(int count) { return count < 50 ? Burst{2, 12.5f} : count < 100 ? Burst{3, 14.5f} : Burst{5, 16.5f}; }

bool IsOnLand() { return Game::Instance().Player()->Character()->Navigator()->IsGrounded(); }

}    // namespace

void ChestInteractable::OnCreated() {
    TGuidInteractable::OnCreated();
    const auto add = [this](const auto& cards) {
        _cardProviders.insert(_cardProviders.end(), cards.begin(), cards.end());
    };
    add(_cards);
    add(_mealCards);
    add(_crewmateCards);
}

void ChestInteractable::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    if (!AlreadyOpen()) return;
    // A chest opened earlier goes straight to its open look, without lights; a closed one has
    // returned above and waits for Open.
    Destroy(_lightsFX->sceneObject());
    _animator->SetTrigger(InstantOpenTrigger);
    _animator->SetEnabled(true);
}

bool ChestInteractable::CanInteract(IInteractor& interactor) {
    return _profile && !AlreadyOpen() && GamePlayer::IsPlayer(interactor);
}

/// What is in it belongs to the player from now on, whatever happens before it has all been shown.
void ChestInteractable::Open() {
    Analytics::Instance().LevelChestOpened(GameLevel::Current()->Index(), TGuid().ToString());
    // Set before the show starts, so that CanInteract refuses a second opening meanwhile.
    _profile->AlreadyOpen = true;
    // Owed by the whole count here, settled by one call for each item that flies: 12 of a kind are
    // matched by 12 calls in ItemSequence.
    for (const auto& items : _items) Belongings().Owe(items.Data(), items.Count());
    for (const auto& provider : _cardProviders) Belongings().Owe(provider->Card());
    _animator->SetEnabled(true);
    Haptics::Pulse(HapticType::LightImpact);
    _openCoroutine.Start(OpenSequence(), this);
}

Sequence ChestInteractable::OpenSequence() {
    co_await Seconds(LidTime);
    Haptics::Pulse(HapticType::HeavyImpact);
    for (const auto& items : _items) {
        ThrowItems(items);
        // Waits between the kinds, not for the items to land, so several kinds can be in the air
        // together.
        co_await Seconds(ItemTime);
    }
    if (!_cardProviders.empty()) {
        // With the ItemTime before it, the cards come at the earliest 3 seconds after the last
        // throw, past the longest fall of 1.75.
        co_await Seconds(CardTime);
        co_await Until(IsOnLand);    // who glides on would fall
        for (const auto& provider : _cardProviders) Belongings().Settle(provider->Card());
        GameUI::Instance().Screen<UICardUnlock>().DisplayCards(_cardProviders, true);
    }
    co_await NextFrame();
    for (ParticleSystem* lights : _lightsFX->AllInChildren<ParticleSystem>()) lights->Stop();
}

void ChestInteractable::ThrowItems(const DataCount<ItemData>& items) {
    const auto [aside, rise] = BurstOf(items.Count());
    for (int i = 0; i < items.Count(); ++i) {
        const float x = Random::Range(-aside, aside), y = Random::Range(LowestRise, rise);
        ::Run(ItemSequence(items.Data(), {x, y, Random::Range(-aside, aside)}), this);
    }
}

Sequence ChestInteractable::ItemSequence(Ref<ItemData> item, Vector3 velocity) {
    co_await ItemThrow{.from = sceneObject().Position() + Math::Up,
                       .velocity = velocity,
                       .time = Random::Range(ShortestFall, LongestFall)}
        .Start(item);
    Belongings().Settle(item);
}
