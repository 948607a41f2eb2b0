/*
 * Shows the town's current order line by line against the player's belongings and lets the player
 * deliver it. The town keeps the order and its state; the screen only reads them anew on opening,
 * after a reset and on delivery. While it is open, a poll looks for a reset and updates the
 * countdown. Delivery settles the order first and then sends coins flying, which are mere show and
 * change no balance.
 */
#include "Scripts/Game/UI/UITownHall.h"

#include "Engine/Audio/AudioSource.h"
#include "Engine/Core/Random.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Plugins/TavrikTech/UI/UIPoolableImage.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/TownHall.h"
#include "Scripts/Game/UI/Countdown.h"
#include "Scripts/Game/UI/UIGold.h"
#include "Scripts/Game/Utils/Melody.h"

COMPONENT(UITownHallItem)
COMPONENT(UITownHall)

namespace {

constexpr float GoldPerCoin = 20;
constexpr float CoinDelay = 0.03f, CoinRestTime = 1, CoinFlyTime = 0.5f;
constexpr float CoinSpread = 30;    // pixels
constexpr float CoinVolume = 0.5f;
constexpr Vector3 CoinImpulse{-300, 0, 0};
constexpr float PunchStrength = 0.1f, PunchTime = 0.5f;

TownHall& Town() { return *Game::Instance().HUB()->TownHall(); }

}    // namespace

void UITownHallItem::Show(const ItemData& item, int held, int needed) {
    _icon->SetSprite(item.Icon());
    _iconShadow->SetSprite(item.Icon());
    // Only the held number is coloured: 3 of 5 gives a red 3 followed by "/5", while 5 of 5 gives
    // a green 5.
    const std::string color = held < needed ? "red" : "green";
    _text->SetText("<color=" + color + ">" + std::to_string(held) + "</color>/" + std::to_string(needed));
}

void UITownHall::OnCreated() {
    UIMenu::OnCreated();
    _completeButton->clicked.Add(this, &UITownHall::OnComplete);
}

void UITownHall::OnActivated() {
    UIMenu::OnActivated();
    // Has to precede the refresh, or an order that ran out while the screen was closed would be
    // shown.
    Town().TryReset();
    _gold->Refresh(Belongings().Gold(), true);
    Refresh();
    RefreshTimeLeft();
}

void UITownHall::Tick() {
    // RefreshTimeLeft sets this time, so opening the screen or delivering also puts off the next
    // poll.
    if (Time::RealNow() - _lastRefreshTime < Countdown::PollTime) return;
    if (Town().TryReset()) Refresh();
    RefreshTimeLeft();
}

void UITownHall::Refresh() {
    std::size_t lines = 0;
    bool hasAll = true;
    for (const auto& line : Town().Items()) {
        const int held = Belongings().Items().GetDataCount(line.Data());
        // Takes the row at this index, with the template for its looks, and fills it in.
        _items.Show(lines++, _templateItem).Show(*line.Data(), held, line.Count());
        // One short line is enough to block delivery; an order without lines would count as
        // complete.
        hasAll &= held >= line.Count();
    }
    // Rows left from a longer order must go: after four lines, an order of two hides rows 2 and 3.
    _items.HideFrom(lines);
    _rewardText->SetText(std::to_string(Town().GoldReward()));
    _resetUI->SetActive(Town().IsFirstTimeCompleted());
    _completeButton->SetInteractable(!Town().IsCompleted() && hasAll);
    _completeButton->sceneObject().SetActive(!Town().IsCompleted());
    _completedUI->SetActive(Town().IsCompleted());
}

void UITownHall::RefreshTimeLeft() {
    _resetText->SetText("<color=white>Next: </color>" + Countdown::ToText(Town().GetResetTimeLeft()));
    _lastRefreshTime = Time::RealNow();
}

void UITownHall::OnComplete() {
    // One coin stands for 20 gold, rounded: a reward of 65 gives 3.25 and so 3 coins, one of 5
    // gives none. It is worked out before the order is completed, from the reward that the player
    // saw.
    const int coins = Numbers::RoundToInt(float(Town().GoldReward()) / GoldPerCoin);
    Town().CompleteRequest();
    _gold->Refresh(Belongings().Gold(), false);
    Refresh();
    RefreshTimeLeft();
    for (int i = 0; i < coins; ++i) ::Run(GoldAnimation(i), this);
}

/// One coin of the reward flies to the purse.
Sequence UITownHall::GoldAnimation(int index) {
    // The coins set off one after the other: coin 10 appears after 0.3 seconds, rests for 1, flies
    // for 0.5 and lands at about 1.8.
    co_await Seconds(float(index) * CoinDelay);
    // Scatters the coins within a circle of 30 pixels, so that they do not lie on top of each
    // other.
    const Vector3 place = _coinSpawnTransform->Position() + Vector3(Random::InsideUnitCircle() * CoinSpread, 0);
    const Ref<UIPoolableImage> coin = Pool::Instance().Spawn(*GameResources::Instance().PoolableImage(), place,
                                                             Math::Unturned, &sceneObject(), false);
    coin->Image()->SetSprite(GameResources::Instance().CoinSprite());
    PunchScale(coin->sceneObject(), Vector3(PunchStrength), PunchTime);
    co_await Seconds(CoinRestTime);
    co_await AnimationUtils::MoveToWithImpulse(coin->sceneObject(), CoinImpulse, _gold->sceneObject(), Vector3(0), {},
                                               {}, CoinFlyTime);
    coin->Unspawn();
    // The sound belongs to the purse, as the coin is already back in the pool. The pitch follows
    // the coin's index, so the landings play a tune.
    const Ref<AudioSource> purse = _gold->Get<AudioSource>();
    purse->SetPitch(Melody::Pitch(index));
    purse->PlayOneShot(purse->Clip(), CoinVolume);
    Haptics::Pulse(HapticType::LightImpact);
}
