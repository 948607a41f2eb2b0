/*
 * Runs a workshop on two saved stocks, ingredients and products. The store and collect sequences
 * move items between these and the player's rucksack, while one craft sequence, shared by the
 * player and the appointed crewmate, counts down a batch at their joint speed and has FinishBatch
 * move the items. Counts change first, and flights only show it: the pile is redrawn when the item
 * lands. _playerWorks and _crewmateWorks say who is at the bench, and the work stops when neither
 * is. LoadProfile has to come before SetUpgradeRank, since it puts the room back to its default.
 */
#include "Scripts/Game/Interactable/Factory.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioClip.h"
#include "Engine/Core/Random.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"
#include "Scripts/Game/Interactable/DynamicStorage.h"
#include "Scripts/Game/Interactable/FactoryRankModel.h"
#include "Scripts/Game/Interactable/Looks.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/DeliveryRhythm.h"
#include "Scripts/Game/UI/WorldSpace/UIFactory.h"

COMPONENT(ForgeInteractable)
COMPONENT(Factory)

namespace {

constexpr int MaxOutputsBeforeRank = 100;
constexpr float MostTimeSaved = 0.5f;    // at the highest rank

constexpr float DeliveryHeight = 3;
constexpr float TimeOverBench = 0.3f, TimeOverHand = 0.25f;
constexpr float NoticeHeight = 1.8f;    // over the head, and below the board

/// For so many recipes it is enough.
int RecipesIn(const DataCountTable<ItemData>& stock, const Factory::Items& recipe) {
    // The scarcest ingredient decides: a recipe of 2 and 1 against a stock of 5 and 4 gives min(2,
    // 4) = 2. An empty recipe gives INT_MAX, and each count in a recipe has to be at least 1, as
    // it is divided by.
    int count = INT_MAX;
    for (const auto& item : recipe) count = std::min(count, stock.GetDataCount(item.Data()) / item.Count());
    return count;
}

GamePlayer& Player() { return *Game::Instance().Player(); }
SceneObject& PlayerBody() { return Player().Character()->sceneObject(); }

ItemFlight OverBench(Vector3 from) {
    return {.from = from, .endRotation = Random::Rotation(), .duration = TimeOverBench};
}
/// From whoever crafts to the bench, and back.
ItemFlight OverHand(Vector3 from) {
    return {.from = Vector3Extender::Y(from, ItemFlight::HandHeight),
            .end = {0, ItemFlight::HandHeight, 0},
            .duration = TimeOverHand};
}

}    // namespace

// What it holds.

void Factory::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    _maxOutputs = MaxOutputsBeforeRank;
    Refresh();
}

bool Factory::CanMakeOneRecipe() const { return RecipesIn(ItemsIn(), _craftIn) >= 1; }
bool Factory::InventoryCanMakeOneRecipe() const { return RecipesIn(Belongings().Items(), _craftIn) >= 1; }
// Whole recipes count, so a surplus of one ingredient doesn't make it full while another is short.
bool Factory::InFull() const { return RecipesIn(ItemsIn(), _craftIn) >= _maxOutputs; }
bool Factory::OutFull() const { return RecipesIn(ItemsOut(), _craftOut) >= _maxOutputs; }

// The fullest product decides: with room for 100, and 40 and 70 recipes' worth lying there, 30 are
// left.
int Factory::Room() const {
    int room = INT_MAX;
    for (const auto& item : _craftOut) {
        room = std::min(room, _maxOutputs - ItemsOut().GetDataCount(item.Data()) / item.Count());
    }
    return room;
}

void Factory::FastForwardData(int elapsedSeconds) {
    if (!IsEnabled() || !_profile) return;    // those of the hub have no stock
    // One recipe for each _craftDuration, without regard to rank, batch size or worker: 3600
    // seconds at 10 each make 360, unless the stock or the room allows less.
    const int due = Numbers::RoundToInt(float(elapsedSeconds) / _craftDuration);
    const int count = std::min({due, RecipesIn(ItemsIn(), _craftIn), Room()});
    for (const auto& item : _craftIn) _profile->ItemsIn.Remove(item.Data(), count * item.Count());
    for (const auto& item : _craftOut) {
        // Room() rounds to whole recipes, so a remainder could go over the limit. With 2 a recipe,
        // room for 100 and 5 in stock it says 98, which would make 5 + 196 = 201; this cuts the
        // addition to 195.
        const int room = _maxOutputs * item.Count() - ItemsOut().GetDataCount(item.Data());
        _profile->ItemsOut.Add(item.Data(), std::min(count * item.Count(), room));
    }
    Refresh();
}

// How it looks.

void Factory::SetUpgradeRank(const Ref<CardData>&, int rank) {
    // Ranks above the last model count as the last one. ActualCraftDuration reads the same number,
    // so the cap holds for the time saved too.
    rank = std::min(rank, int(_factoryRankModels.size()));
    // _upgradeRank begins at -1, so even rank 0 gets through the first time and picks a model.
    if (rank == _upgradeRank) return;
    _upgradeRank = rank;
    const Ref<FactoryRankModel> shown = Looks::ShowRank(_factoryRankModels, rank);
    _maxOutputs = shown->MaxOutputs();
    _animator = shown->Animator();
    // The new model brings its own animator, which has to be told whether work is going on.
    ShowWork(_craft.IsRunning());
}

void Factory::ShowWork(bool isWorking) {
    if (_workingFX) _workingFX->SetActive(isWorking);
    if (!_animator) return;
    _animator->SetEnabled(isWorking);
    if (isWorking) _animator->Play(_animator->CurrentState());    // in step with whoever begins
}

void Factory::Refresh() {
    for (const auto& item : _craftIn) RefreshPile(item.Data());
    for (const auto& item : _craftOut) RefreshPile(item.Data());
    _uiFactory->Refresh();
}

void Factory::RefreshPile(const Ref<ItemData>& item) {
    if (const auto pile = DynamicStorage::GetDynamicStorageFrom(_dynamicStorageIn, item)) {
        // Full means enough for _maxOutputs recipes: at 3 a recipe and 100 recipes that is 300, so
        // 150 in stock show as 0.5.
        const int room = DataCounts::GetCountFrom(_craftIn, item) * _maxOutputs;
        pile->Refresh(float(ItemsIn().GetDataCount(item)) / float(room));
    }
    if (const auto pile = DynamicStorage::GetDynamicStorageFrom(_dynamicStorageOut, item)) {
        pile->Refresh(float(ItemsOut().GetDataCount(item)) / float(_maxOutputs));
    }
}

void Factory::SetProgress(float progress) {
    _progress = progress;
    _uiFactory->Refresh();
}

// Looks among the ingredients first, then among the products. The second result is used unchecked,
// so each item of a recipe needs a pile on one side.
SceneObject& Factory::PlaceOf(const Ref<ItemData>& item) const {
    const auto pile = DynamicStorage::GetDynamicStorageFrom(_dynamicStorageIn, item);
    return (pile ? pile : DynamicStorage::GetDynamicStorageFrom(_dynamicStorageOut, item))->JumpToTransform();
}

SequenceHandle Factory::Fly(const Ref<ItemData>& item, SceneObject& to, const ItemFlight& flight) {
    // The sequence holds Refs and a flight of its own, since the references passed in here may be
    // gone before the item lands.
    return Run(FlySequence(item, to, flight), this);
}

/// Piles change when what one sees fly arrives.
Sequence Factory::FlySequence(Ref<ItemData> item, Ref<SceneObject> to, ItemFlight flight) {
    co_await flight.Start(item, *to);
    RefreshPile(item);
    _uiFactory->Refresh();
}

// The player brings and takes away.

void Factory::OnCreated() {
    using Sender = DelegateInteractable;
    _storeInteractable->Set([this](Sender&, IInteractor& who) { return GamePlayer::IsPlayer(who) && CanStore(); },
                            [this](Sender&, IInteractor&) {
                                TurnPlayerTo(_craftIn);
                                _store.Start(StoreSequence(), this);
                            },
                            [this](Sender&, IInteractor&) { _store.Stop(); });
    _collectInteractable->Set(
        [this](Sender&, IInteractor& who) {
            // The pile begins nothing while a collection is running, which OnBeginCraft may have
            // started from the bench.
            return !_collect.IsRunning() && GamePlayer::IsPlayer(who) && CanCollect();
        },
        [this](Sender&, IInteractor&) {
            TurnPlayerTo(_craftOut);
            _collect.Start(CollectSequence(), this);
        },
        [this](Sender&, IInteractor&) { _collect.Stop(); });
    _craftInteractable->Set([this](Sender&, IInteractor& who) { return CanInteractCraft(who); },
                            [this](Sender&, IInteractor& who) { OnBeginCraft(who); },
                            [this](Sender&, IInteractor& who) { OnEndCraft(who); });
}

void Factory::OnStarted() {
    _uiFactory->Initialize();
    ShowWork(_craft.IsRunning());
}

// Looks at the first item's pile, so the list must not be empty.
void Factory::TurnPlayerTo(const Items& items) const {
    Player().Character()->Navigator()->LookAt(PlaceOf(items[0].Data()), true);
}

Sequence Factory::StoreSequence() {
    for (DeliveryRhythm rhythm; CanStore(); rhythm.Next()) {
        // Moves whole recipes and asks again before each, so a large amount stops at a full stock
        // or at the last complete recipe in the rucksack.
        for (int left = rhythm.Amount(); left > 0 && CanStore(); --left) {
            for (const auto& item : _craftIn) {
                _profile->ItemsIn.Add(item.Data(), item.Count());
                Belongings().RemoveItems(item.Data(), item.Count());
            }
        }
        // A crewmate may be standing at the bench with nothing to do, and these ingredients can be
        // what it lacked.
        LetCrewmateIn(_workingCrewmateAI);
        for (const auto& item : _craftIn) {
            Fly(item.Data(), PlaceOf(item.Data()),
                {.from = PlayerBody().Position() + ItemFlight::Rucksack,
                 .endRotation = Random::Rotation(),
                 .height = DeliveryHeight});
        }
        // All counts of a step have moved by now, so being stopped during the wait loses nothing.
        co_await Seconds(DeliveryRhythm::StepTime);
    }
}

// Products are taken one by one and not by the recipe, so a single one is enough.
bool Factory::CanCollect() const {
    return std::any_of(_craftOut.begin(), _craftOut.end(),
                       [this](const auto& item) { return ItemsOut().GetDataCount(item.Data()) > 0; });
}

Sequence Factory::CollectSequence() {
    for (DeliveryRhythm rhythm; CanCollect(); rhythm.Next()) {
        for (const auto& item : _craftOut) {
            // Takes what there is, up to the amount of this step; the rucksack gets just the
            // number that really left the stock.
            const int count = _profile->ItemsOut.Remove(item.Data(), rhythm.Amount());
            if (count < 1) continue;
            Belongings().AddItems(item.Data(), count);
            Fly(item.Data(), PlayerBody(),
                {.from = PlaceOf(item.Data()).Position(),
                 .end = ItemFlight::Rucksack,
                 .endRotation = Random::Rotation(),
                 .height = DeliveryHeight});
        }
        // The panel shows the new count at once, while the pile follows when the flight has
        // landed.
        _uiFactory->Refresh();
        co_await Seconds(DeliveryRhythm::StepTime);
    }
}

// Who works at it.

SceneObject& Factory::CraftTransform() const { return _craftInteractable->sceneObject(); }

// A crewmate may work only if it is the appointed one and both stocks allow it. For the player
// full products don't matter, and a refusal has a side effect: it shows the notice.
bool Factory::CanInteractCraft(IInteractor& interactor) {
    if (!GamePlayer::IsPlayer(interactor)) {
        return _workingCrewmateAI && interactor.TryGetComponent<CrewmateAI>() == _workingCrewmateAI &&
               CanCrewmateAICraft();
    }
    if (CanMakeOneRecipe() || InventoryCanMakeOneRecipe()) return true;
    _notice.Show("Not enough items", interactor.sceneObject().Position() + NoticeHeight * Math::Up);
    return false;
}

void Factory::OnBeginCraft(IInteractor& interactor) {
    // Asked anew, because the player's begin comes only after the thumb has rested, and the stock
    // may have changed since.
    if (!CanInteractCraft(interactor)) return;
    if (GamePlayer::IsPlayer(interactor)) {
        _playerWorks = true;
        CrewmateCharacter& body = *Player().Character();
        body.SetCurrentAction(CrewmateCharacter::Action::Factoring);
        body.StrafingTarget = CraftTransform();
        // Whoever crafts also gets the finished products from the pile, without going over to it.
        if (CanCollect() && !_collect.IsRunning()) _collect.Start(CollectSequence(), this);
    } else {
        _crewmateWorks = true;
        _workingCrewmateAI->Character()->SetCurrentAction(CrewmateCharacter::Action::Factoring);
    }
    // One sequence serves both. Whoever comes second joins the running batch and only adds to
    // ProductionSpeed.
    if (!_craft.IsRunning()) _craft.Start(CraftSequence(), this);
}

/// A crewmate who is pushed away comes back. It ends by giving up the factory.
void Factory::OnEndCraft(IInteractor& interactor) {
    if (!GamePlayer::IsPlayer(interactor)) return;
    _playerWorks = false;
    CrewmateCharacter& body = *Player().Character();
    body.SetCurrentAction(CrewmateCharacter::Action::None);
    body.StrafingTarget = {};
    _collect.Stop();
    // With a crewmate still at it the batch goes on from where it is, just slower.
    if (!_crewmateWorks) StopCrafting();
}

void Factory::SetWorkingCrewmateAI(const Ref<CrewmateAI>& crewmate) {
    const Ref<CrewmateAI> before = std::exchange(_workingCrewmateAI, crewmate);
    // The flag has to go together with the crewmate, since ProductionSpeed and ResetInteraction
    // reach through _workingCrewmateAI while it is set. If the player is at the bench too, the
    // batch goes on.
    if (!crewmate && std::exchange(_crewmateWorks, false) && !_playerWorks) StopCrafting();
    // Both are told after the exchange, so that CanInteractCraft already answers for the new one.
    LetCrewmateIn(before);
    LetCrewmateIn(crewmate);
}

/// Or out: it may stand there already when it gets the work, when that has run out, and when there is more.
void Factory::LetCrewmateIn(const Ref<CrewmateAI>& crewmate) {
    if (crewmate) _craftInteractable->NotifyCanInteractChanged(*crewmate->Character());
}

// Costs no ingredients, however far the batch was: they are taken only in FinishBatch.
void Factory::StopCrafting() {
    SetProgress(0);
    _craft.Stop();
    ShowWork(false);
}

/// The ingredients have run out. A crewmate keeps its place until it gives it up itself.
void Factory::ResetInteraction() {
    // Runs inside CraftSequence by way of FinishBatch, so it leaves _craft alone; the sequence
    // ends by itself when it gets false.
    SetProgress(0);
    if (std::exchange(_playerWorks, false)) Player().Character()->SetCurrentAction(CrewmateCharacter::Action::None);
    if (std::exchange(_crewmateWorks, false)) {
        _workingCrewmateAI->Character()->SetCurrentAction(CrewmateCharacter::Action::None);
        LetCrewmateIn(_workingCrewmateAI);
    }
}

// The work itself.

float Factory::ActualCraftDuration() const {
    if (_upgradeRank <= 0) return _craftDuration;
    // Grows evenly up to half the time saved: at rank 2 of 4 the part is 0.5, and 10 seconds
    // become 10 * (1 - 0.25) = 7.5. The first card has to exist once the rank is above 0.
    const float part = std::min(float(_upgradeRank) / float(_cardsData.at(0)->RankMax()), 1.0f);
    return _craftDuration * (1 - MostTimeSaved * part);
}

// Seconds of work done in one second, both workers added up. It is 0 while a lone crewmate pauses,
// which holds the batch where it is.
float Factory::ProductionSpeed() const {
    float speed = 0;
    if (_playerWorks) speed += Player().Character()->ActualFactoryPower();
    if (_crewmateWorks) {
        const CrewmateCharacter& crewmate = *_workingCrewmateAI->Character();
        // One that pauses has put its tools away.
        if (crewmate.CurrentAction() == CrewmateCharacter::Action::Factoring) speed += crewmate.ActualFactoryPower();
    }
    return speed;
}

Sequence Factory::CraftSequence() {
    ShowWork(true);
    do {
        // Read once a batch, so a rank gained midway counts from the next one and the progress
        // doesn't jump.
        const float duration = ActualCraftDuration();
        // A batch of 4 seconds takes 2 at a speed of 2. The wait comes after the last step too, so
        // the full bar is seen for a frame before FinishBatch clears it.
        for (float left = duration; left > 0; co_await NextFrame()) {
            left = std::max(left - Time::Delta() * ProductionSpeed(), 0.0f);
            SetProgress(1 - left / duration);
            if (_playerWorks) {
                Player().Character()->StepUpTo(CraftTransform().Position(), _crewmatePosTarget->Position());
            }
        }
    } while (FinishBatch());
    // Reached only when the ingredients have run out; a sequence that is stopped gets here no
    // more, so StopCrafting does the same itself.
    ShowWork(false);
}

/// False if there is nothing left to go on with.
bool Factory::FinishBatch() {
    PlayerInventory& inventory = Belongings();
    // Both are settled before anything moves, because removing and adding items would change the
    // answers. The stock goes before the rucksack, and with the player at work the products go to
    // the rucksack.
    const bool isFromStock = CanMakeOneRecipe(), isToStock = !_playerWorks && !OutFull();
    const int possible = RecipesIn(isFromStock ? ItemsIn() : inventory.Items(), _craftIn);
    // With 5 at once, ingredients for 3 and room for 10 the batch is 3. INT_MAX takes the room out
    // of it when the products don't go to the stock.
    const int batch = std::min({_maxItemsCraftedAtOnce, possible, isToStock ? Room() : INT_MAX});
    for (const auto& item : _craftIn) {
        const int count = batch * item.Count();
        if (isFromStock) {
            _profile->ItemsIn.Remove(item.Data(), count);
        } else {
            inventory.RemoveItems(item.Data(), count);
        }
    }
    for (const auto& item : _craftOut) {
        const int count = batch * item.Count();
        if (isToStock) {
            _profile->ItemsOut.Add(item.Data(), count);
        } else {
            inventory.AddItems(item.Data(), count);
        }
    }
    // The counts are settled by now. This only shows it, and runs beside the next batch.
    Run(ShowBatchSequence(isFromStock, isToStock), this);
    _audioSourcePlus->ResetCooldown();
    _audioSourcePlus->AudioClips = _audioClips;
    _audioSourcePlus->PlayRandomized(0.5f, 1);
    if (_playerWorks) Haptics::Pulse(HapticType::LightImpact);

    const bool goesOn = std::all_of(_craftIn.begin(), _craftIn.end(), [&](const auto& item) {
        return ItemsIn().GetDataCount(item.Data()) >= item.Count() ||
               (_playerWorks && inventory.Items().GetDataCount(item.Data()) >= item.Count());
    });
    if (goesOn) {
        SetProgress(0);
    } else {
        ResetInteraction();
    }
    return goesOn;
}

/// One item of each kind, however many it stands for.
Sequence Factory::ShowBatchSequence(bool isFromStock, bool isToStock) {
    SequenceHandle last;
    for (const auto& item : _craftIn) {
        if (isFromStock) {
            last = Fly(item.Data(), CraftTransform(), OverBench(PlaceOf(item.Data()).Position()));
        } else {
            co_await Fly(item.Data(), CraftTransform(), OverHand(PlayerBody().Position()));
        }
    }
    // From the stock all ingredients fly at once and equally long, so the last to start is the
    // last to land. Out of the hand they have gone one after another already.
    co_await last;
    for (const auto& item : _craftOut) {
        if (isToStock) {
            Fly(item.Data(), PlaceOf(item.Data()), OverBench(CraftTransform().Position()));
        } else {
            co_await Fly(item.Data(), PlayerBody(), OverHand(CraftTransform().Position()));
        }
    }
}
