/*
 * A tile is paid for in small steps while the player stands on it, and opens when nothing is left
 * to pay. The amount left is shared with the island's record, so each step writes straight into
 * it, and loading a record that is already paid opens the tile without effects. Opening clears the
 * obstacles, then wakes the neighbours, whose price may now be shown, and finally refreshes the
 * level. Whether a tile counts as open is read from its collider and a flag, so the order in which
 * these change matters to the other tiles.
 */
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Text.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/FX/PropAnimation.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Scripts/Game/Utils/AnimatorHash.h"

COMPONENT(UnlockableTileInteractable, {.needs = {&AudioSourcePlus::Class()}})

namespace {

// The price is to be read from near by, and fades in the last bit of the way.
constexpr float UIMaxAppearRange = 8, UIRangeOffset = 7, UIMinScale = 0.5f;
constexpr float UICheckInterval = 0.2f;    // for those who are far away

constexpr float SpendInterval = 0.025f;
constexpr float SpendAcceleration = 1.1f;
constexpr int SlowestSteps = 200, FastestSteps = 50;    // that it would take to pay all, at first and in full swing
constexpr float LowestPitch = 0.5f, HighestPitch = 2;
constexpr float SoundVolume = 0.5f;
constexpr float ToolFlightTime = 0.2f;

constexpr float UnlockTime = 0.5f;
constexpr float MeshEndDelay = 3;
constexpr float RewardRise = 15, RewardTime = 1, RewardInterval = 0.07f;

// The table follows the order of the enum's values, so the two have to change together. The second
// number is a step along z.
glm::ivec2 OffsetOf(UnlockableTileInteractable::RequiredTilesDirection direction) {
    constexpr std::array<glm::ivec2, 4> Offsets{{{0, 1}, {0, -1}, {1, 0}, {-1, 0}}};
    return Offsets[std::size_t(direction)];
}

}    // namespace

// Its place.

glm::ivec2 UnlockableTileInteractable::CoordinatesAt(Vector3 position) {
    // Cells are centred on multiples of the size: with 5, an x of 12 gives 2.4 and cell 2, while
    // 13 gives 2.6 and cell 3.
    return {Numbers::RoundToInt(position.x / Size), Numbers::RoundToInt(position.z / Size)};
}

glm::ivec2 UnlockableTileInteractable::Coordinates() const {
    // The cell is worked out once and kept, so a tile that is moved later still reports the old
    // one until SnapToGrid is called.
    if (!_coordinateCache) _coordinateCache = CoordinatesAt(sceneObject().Position());
    return *_coordinateCache;
}

void UnlockableTileInteractable::SnapToGrid() {
    _coordinateCache = CoordinatesAt(sceneObject().Position());
    // Cell (2, -1) lies at x 10 and z -5; any height is lost.
    sceneObject().SetPosition(Size * Vector3(_coordinateCache->x, 0, _coordinateCache->y));
}

Ref<UnlockableTileInteractable> UnlockableTileInteractable::Neighbour(RequiredTilesDirection direction) const {
    return _gameLevel->GetTile(Coordinates() + OffsetOf(direction));
}

// Its life.

void UnlockableTileInteractable::OnCreated() {
    Interactable::OnCreated();
    _gameLevel = GetInParents<GameLevel>();
    _audioSourcePlus = Get<AudioSourcePlus>();
    for (NavigationObstacle* obstacle : AllInChildren<NavigationObstacle>()) _navMeshObstacles.emplace_back(*obstacle);
    // Tick scales the price from this size each time; scaling from the current size would shrink
    // it further with each frame.
    _resourcesCostStartScale = _resourcesCostGroup->sceneObject().LocalScale();
    ::Run(CreatedSequence(), this);
}

/// Whatever grows later is not there yet.
Sequence UnlockableTileInteractable::CreatedSequence() {
    // The frame's wait lets a record loaded in the meantime count. A bridge that is already paid
    // for has then been set to full size and must not be shrunk to nothing again.
    co_await NextFrame();
    if (!_disappearOnUnlock && RequiredGoldLeft() > 0) _obstacleMesh->SetLocalScale(0);
}

void UnlockableTileInteractable::LoadProfile(std::shared_ptr<std::int32_t> requiredToolLeft) {
    _requiredToolLeft = std::move(requiredToolLeft);
    *_requiredToolLeft = std::min(*_requiredToolLeft, _toolCost);    // it may have become cheaper since
    // Nothing left to pay means that it was opened before, so the reward, sounds and animations
    // are left out.
    if (*_requiredToolLeft < 1) PlayUnlock(true);
}

bool UnlockableTileInteractable::IsUnlocked() const {
    // For something that disappears, the disabled collider is the lasting sign that it is open.
    // For something that grows, only the flag counts.
    return _isPlayingUnlock || (_disappearOnUnlock && !_obstacleCollider->IsEnabled());
}

bool UnlockableTileInteractable::IsUnlockable() const {
    // A tile that depends on no others passes at once.
    return std::all_of(_dependentTo.begin(), _dependentTo.end(), [](const auto& tile) { return tile->IsUnlocked(); });
}

bool UnlockableTileInteractable::RequireDirectionUnlocked() const {
    return std::all_of(_requireDirectionUnlocked.begin(), _requireDirectionUnlocked.end(), [this](auto direction) {
        const auto tile = Neighbour(direction);
        // A direction without a tile counts as locked, so a tile that requires one at the edge of
        // the grid stays without a price.
        return tile && tile->IsUnlocked();
    });
}

// What it costs.

void UnlockableTileInteractable::SetRequiredGoldLeft(int toolsLeft, bool canPayMore) {
    // Without a record only the text changes, and RequiredGoldLeft goes on giving the authored
    // cost.
    if (_requiredToolLeft) *_requiredToolLeft = toolsLeft;
    _valueText->SetText(Int32Extender::ToShortString(toolsLeft, canPayMore));
}

void UnlockableTileInteractable::UpdateUI(bool skipAnimation) {
    if (!_requiredToolLeft || *_requiredToolLeft < 1) return;
    if (!IsUIDisplayed()) {
        _resourcesCostGroup->SetAlpha(0);
        // Only something that grows may lose its collider here. For the other kind, a disabled
        // collider would mean that it is open.
        if (!_disappearOnUnlock) _obstacleCollider->SetEnabled(false);
        return;
    }
    _valueText->SetText(Int32Extender::ToShortString(*_requiredToolLeft));
    _obstacleCollider->SetEnabled(true);
    if (skipAnimation) {
        _resourcesCostGroup->SetAlpha(1);
    } else {
        FadeTo(_resourcesCostGroup, 1, UnlockTime).SetEase(Ease::InOutQuad);
    }
}

void UnlockableTileInteractable::Tick() {
    // The time is noted only when the player is far away, so a distant tile looks five times a
    // second and a near one in each frame. The start value of minus infinity lets the first check
    // through.
    if (!_requiredToolLeft || Time::Now() < _latestUIDisplayCullCheckTime + UICheckInterval) return;
    const Vector3 player = Game::Instance().Player()->Character()->sceneObject().Position();
    const float distance = glm::distance(player, Trigger().WorldBounds().Center());
    ShowCost(distance <= UIMaxAppearRange);
    if (distance > UIMaxAppearRange) {
        _latestUIDisplayCullCheckTime = Time::Now();
    } else {
        // Up to a distance of 7 the price has its full size. At 7.5 the part is 0.5 and the scale
        // 0.75, and at 8 it is down to half.
        const float part = std::clamp(distance - UIRangeOffset, 0.0f, 1.0f);
        _resourcesCostGroup->sceneObject().SetLocalScale(_resourcesCostStartScale * std::lerp(1.0f, UIMinScale, part));
    }
}

void UnlockableTileInteractable::OnDeactivated() {
    Interactable::OnDeactivated();
    ShowCost(false);
}

/// Beside the player's own tools.
void UnlockableTileInteractable::ShowCost(bool isShown) {
    SceneObject& display = _resourcesCostGroup->sceneObject();
    // Leaving early when nothing changes keeps the counters balanced: one registration per
    // appearance and one removal per disappearance, though Tick calls this over and over.
    if (display.IsActiveSelf() == isShown) return;
    display.SetActive(isShown);
    if (!GameUI::HasInstance()) return;
    UIItems& counters = *GameUI::Instance().Items();
    if (isShown) {
        counters.RegisterShow(_toolData);
    } else {
        counters.UnregisterShow(_toolData);
    }
}

// The player pays.

bool UnlockableTileInteractable::CanInteract(IInteractor& interactor) {
    return GamePlayer::IsPlayer(interactor) && !IsUnlocked() && IsUnlockable();
}

void UnlockableTileInteractable::OnBeginInteract(IInteractor&) {
    const bool canPay = Belongings().Items().GetDataCount(_toolData) > 0;
    // The amount left is checked as well, because something that has grown no longer counts as
    // unlocked and would otherwise take payment again.
    if (RequiredGoldLeft() > 0 && canPay) _spending.Start(SpendSequence(), this);
}

void UnlockableTileInteractable::OnEndInteract(IInteractor&) {
    if (!_spending.IsRunning()) return;
    _spending.Stop();
    // The amount stays as it is; only the text is written anew, for a player who is no longer
    // paying.
    SetRequiredGoldLeft(RequiredGoldLeft(), false);
}

/// What has gone from the rucksack has been paid, in the same moment: the game may end between any two steps.
Sequence UnlockableTileInteractable::SpendSequence() {
    // The smaller of what is owed and what is carried, read afresh at each use because both shrink
    // as the steps go on.
    const auto payable = [this] { return std::min(RequiredGoldLeft(), Belongings().Items().GetDataCount(_toolData)); };
    const int all = payable();
    // With 1000 left to pay and 400 tools carried, 400 are payable: the pace starts at 2 a step
    // and may climb to 8. Small sums start at 1, so 100 tools go from 1 to 2.
    const float fastest = float(std::max(all / FastestSteps, 1));
    float speed = std::max(float(all) / SlowestSteps, 1.0f);
    while (true) {
        // The random factor makes the steps uneven. The limit of what is payable comes last, so
        // neither the rucksack nor the price can fall below zero: at a pace of 8 with 3 left, 3
        // are taken.
        const int amount = std::min(std::max(Numbers::RoundToInt(speed * Random::Range(0.8f, 1.2f)), 1), payable());
        Belongings().RemoveItems(_toolData, amount);
        const bool canPayMore = Belongings().Items().GetDataCount(_toolData) > 0;
        SetRequiredGoldLeft(RequiredGoldLeft() - amount, canPayMore);
        ::Run(ThrowToolSequence(), this);
        // This is tested before the empty rucksack, so a player whose last tool pays the last of
        // the price still opens the tile.
        if (RequiredGoldLeft() < 1) {
            PlayUnlock(false);
            Haptics::Pulse(HapticType::MediumImpact);
            co_return;
        }
        PlaySpendingSound();
        if (!canPayMore) {
            Haptics::Pulse(HapticType::LightImpact);
            co_return;
        }
        co_await Seconds(SpendInterval);
        // Each step is a tenth faster than the one before until the limit holds: 2, 2.2, 2.42 and
        // so on up to 8 in the example above.
        speed = std::min(speed * SpendAcceleration, fastest);
    }
}

/// It rises while less and less is left.
void UnlockableTileInteractable::PlaySpendingSound() {
    // With a cost of 100 and 25 left, the paid part is 0.75 and the pitch 1.625.
    const float paid = std::clamp(1 - float(RequiredGoldLeft()) / float(_toolCost), 0.0f, 1.0f);
    _audioSourcePlus->AudioClips = _spendingSounds;
    _audioSourcePlus->PlayRandomized(SoundVolume, std::lerp(LowestPitch, HighestPitch, paid));
}

Sequence UnlockableTileInteractable::ThrowToolSequence() {
    const ItemFlight flight{.from = Game::Instance().Player()->CollectTransform().Position(),
                            .rotation = Random::Rotation(),
                            .end = Vector3(Random::Range(-1.0f, 1.0f), 0.8f, Random::Range(-1.0f, 1.0f)),
                            .endRotation = Random::Rotation(),
                            .duration = ToolFlightTime};
    // Each throw runs on its own and takes 0.2 seconds, while a step takes 0.025, so about eight
    // tools can be in the air. The hit is triggered at the landing, not at the payment.
    co_await flight.Start(_toolData, sceneObject());
    Animate(AnimatorHash::Hit);
}

void UnlockableTileInteractable::Animate(std::int32_t trigger) {
    for (const Ref<Animator>& animator : _unlockAnimators) {
        animator->SetEnabled(true);
        animator->SetTrigger(trigger);
    }
}

// It opens.

void UnlockableTileInteractable::PlayUnlock(bool instant) {
    // A second call while it opens, or after something has disappeared, must not give the reward
    // again.
    if (IsUnlocked()) return;
    SetRequiredGoldLeft(0, false);
    _valueText->SetText("");
    for (const Ref<NavigationObstacle>& obstacle : _navMeshObstacles) obstacle->SetEnabled(false);
    if (instant) {
        if (_disappearOnUnlock) {
            _obstacleMesh->SetActive(false);
        } else {
            _obstacleMesh->SetLocalScale(1);
        }
        _resourcesCostGroup->SetAlpha(0);
    } else {
        Animate(AnimatorHash::Unlock);
        // Animators move the mesh themselves; only without them is it scaled here.
        if (_unlockAnimators.empty()) ScaleTo(_obstacleMesh, _disappearOnUnlock ? 0 : 1, UnlockTime);
        if (_disappearOnUnlock) ::Run(DisableMeshSequence(), this);
        ScaleTo(_resourcesCostGroup->sceneObject(), 0, UnlockTime).SetEase(Ease::InOutQuad);
        FadeTo(_resourcesCostGroup, 0, UnlockTime).SetEase(Ease::InOutQuad);
        _gameLevel->UpdateCrewmatesUnlock();
        _gameLevel->UpdateAccessibleInteractables();
        UnlockReward();
        _audioSourcePlus->ResetCooldown();
        // Paying and opening share one audio source, so the clips are replaced before each use.
        _audioSourcePlus->AudioClips = _unlockTileSounds;
        _audioSourcePlus->PlayRandomized(SoundVolume);
    }
    // For something that disappears, this is what keeps it open once the flag below has been
    // cleared.
    _obstacleCollider->SetEnabled(false);
    // The flag is set before the sequence starts, so that neighbours asking meanwhile find the
    // tile open, even one that grows.
    _isPlayingUnlock = true;
    ::Run(PlayUnlockSequence(instant ? 0 : UnlockTime), this);
    for (const Ref<PropAnimation>& prop : _linkedProps) prop->UpdateUnlock(instant);
}

Sequence UnlockableTileInteractable::PlayUnlockSequence(float pause) {
    co_await Seconds(pause);
    SetEnabled(false);
    for (const auto direction : {RequiredTilesDirection::Left, RequiredTilesDirection::Right,
                                 RequiredTilesDirection::Top, RequiredTilesDirection::Bottom}) {
        // A neighbour may have been waiting for this very side to open, so each of the four
        // decides anew whether to show its price.
        if (const auto tile = Neighbour(direction)) tile->UpdateUI(false);
    }
    co_await Seconds(pause);
    _gameLevel->Refresh();
    // It is cleared last: until the neighbours and the level have been brought up to date,
    // something that grows has to count as unlocked, and from here on it no longer does.
    _isPlayingUnlock = false;
}

Sequence UnlockableTileInteractable::DisableMeshSequence() {
    // The mesh stays active for three seconds so that its animation can play out before it is
    // switched off.
    co_await Seconds(MeshEndDelay);
    _obstacleMesh->SetActive(false);
}

/// It belongs to the player at once, since the tile will never give it again.
void UnlockableTileInteractable::UnlockReward() {
    if (!_giveItem.Data()) return;
    Belongings().Owe(_giveItem.Data(), _giveItem.Count());
    // The whole count is owed above, and each of these sequences settles its part after its own
    // flight. The third thing starts 0.14 seconds after the first.
    for (int i = 0; i < _giveItem.Count(); ++i) ::Run(UnlockRewardSequence(float(i) * RewardInterval), this);
}

Sequence UnlockableTileInteractable::UnlockRewardSequence(float delay) {
    co_await Seconds(ToolFlightTime + delay);    // the last tool has to land first
    // The throw rises at 15 and drifts outwards at 1, turned to a random side, so the things land
    // around the tile.
    const Vector3 away = Math::FromEuler({0, Random::Range(0.0f, 360.0f), 0}) * Vector3(0, RewardRise, 1);
    co_await ItemThrow{.from = Trigger().WorldBounds().Center(), .velocity = away, .time = RewardTime}.Start(
        _giveItem.Data());
    Belongings().Settle(_giveItem.Data());
}

// What appears with it.

void UnlockableTileInteractable::AddProp(PropAnimation& prop) {
    // PlayUnlock tells the props in this list about the opening, so one that is added afterwards
    // gets no call from it. The prop plays its own clips through the tile's audio source.
    _linkedProps.emplace_back(prop);
    prop.AudioSourcePlus = _audioSourcePlus;
    prop.AudioClips = _unlockPropSounds;
}
