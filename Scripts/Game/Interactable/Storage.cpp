/*
 * A storage's counts live in its profile, and both ways of moving items change those counts first
 * and only then show a flight, so stopping a sequence loses nothing. Crewmates start a deposit
 * that ends by itself, while the player starts one withdrawal per type, whose handles are kept so
 * that leaving can stop them. After a change of count or rank, Refresh brings the shown model and
 * the popup up to date. A profile has to be loaded before any of this, since it holds the counts
 * and its loading picks the first model.
 */
#include "Scripts/Game/Interactable/Storage.h"

#include "Engine/Core/Random.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"
#include "Scripts/Game/Interactable/Looks.h"
#include "Scripts/Game/Interactable/StorageRankModel.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/DeliveryRhythm.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/UI/WorldSpace/UIStoragePopup.h"

COMPONENT(Storage)

// What it holds.

void Storage::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    // The rank starts at -1, so on the first load 0 counts as a change: it sets the capacity,
    // picks a model and refreshes it, which already reads the profile set above.
    SetUpgradeRank({}, 0);
    _popup->Initialize(*this);
}

bool Storage::AcceptedItemsContains(const Ref<ItemData>& item) const {
    return std::count(_acceptedItems.begin(), _acceptedItems.end(), item);
}

bool Storage::IsCompletelyFull() const {
    return IsNotEmpty() && std::all_of(_acceptedItems.begin(), _acceptedItems.end(),
                                       [this](const Ref<ItemData>& item) { return IsFull(item); });
}

bool Storage::AddItem(const Ref<ItemData>& item, int count) {
    if (!AcceptedItemsContains(item)) return false;
    // Room is counted per type: with a capacity of 10 and 8 inside, a request for 5 is cut to 2.
    const int room = _actualMaxResourcesCount - Items().GetDataCount(item);
    if (_profile->Items.Add(item, std::min(count, room)) < 1) return false;
    Refresh();
    return true;
}

bool Storage::DebugAddItem(int count) {
    const std::size_t types = _acceptedItems.size();
    // With three types and a count of 5, the types are filled in the order 0, 1, 2, 0, 1. The
    // first full type ends it, even if others still have room, and an empty list is caught before
    // the modulo.
    int added = 0;
    while (types && added < count && AddItem(_acceptedItems[std::size_t(added) % types], 1)) ++added;
    return added > 0;
}

// How it looks.

void Storage::SetUpgradeRank(const Ref<CardData>&, int rank) {
    // The rank is cut to the number of models before it is compared, so ranks beyond the last
    // model change neither looks nor capacity.
    rank = std::min(rank, int(_storageRankModels.size()));
    if (rank == _upgradeRank) return;
    _upgradeRank = rank;
    _actualMaxResourcesCount = _maxResourcesCount;
    if (rank >= 1 && !_cardsData.empty()) {
        // For 10 of each type and a highest rank of 4, rank 2 gives a part of 0.5 and room for 15.
        // Fractions of an item are dropped.
        const float part = std::min(float(rank) / float(_cardsData[0]->RankMax()), 1.0f);
        _actualMaxResourcesCount = int((1 + part) * float(_maxResourcesCount));    // twice as much at the highest
    }
    _shownModel = Looks::ShowRank(_storageRankModels, rank);
    Refresh();
}

void Storage::Refresh() {
    _shownModel->Refresh(Items(), _actualMaxResourcesCount);
    _popup->Refresh();
}

SceneObject& Storage::Container() const { return _shownModel->Container(); }

Vector3 Storage::RandomOffset() const { return Math::Flat(Random::InsideUnitSphere()) * _shownModel->Radius(); }

// Who comes to it.

void Storage::OnCreated() {
    const auto call = [this](void (Storage::*operation)(IInteractor&)) {
        // The adapter drops the first argument and calls the given member on this storage.
        return [this, operation](DelegateInteractable&, IInteractor& interactor) { (this->*operation)(interactor); };
    };
    _interactable->Set(nullptr, call(&Storage::OnBeginInteract), call(&Storage::OnEndInteract));
}

void Storage::OnBeginInteract(IInteractor& interactor) {
    if (GamePlayer::IsPlayer(interactor)) {
        Game::Instance().Player()->Character()->Navigator()->LookAt(Container().Position(), true);
        _withdrawals.push_back(Run(WithdrawAllSequence(), this));
    } else if (const auto crewmate = interactor.TryGetComponent<CrewmateCharacter>()) {
        Run(DepositSequence(crewmate), this);
    }
}

/// A crewmate's things go on flying in when it has turned away.
void Storage::OnEndInteract(IInteractor& interactor) {
    if (!GamePlayer::IsPlayer(interactor)) return;
    // The list is emptied before the handles are stopped, so the next visit starts with a fresh
    // one.
    for (SequenceHandle& withdrawal : std::exchange(_withdrawals, {})) withdrawal.Stop();
}

/// Those who stay bring more once there is room again.
Sequence Storage::DepositSequence(Ref<CrewmateCharacter> crewmate) {
    DeliveryRhythm rhythm;
    do {
        for (const Ref<ItemData>& item : _acceptedItems) {
            // The crewmate is tested again after each wait, since it may be gone by then.
            while (crewmate && crewmate->Inventory().IsBound()) {
                const int carried = crewmate->Inventory().Items().GetDataCount(item);
                const int room = _actualMaxResourcesCount - Items().GetDataCount(item);
                // At a pace of 4, with 6 carried and room for 3, 3 go in. Once nothing can be
                // added, the loop moves on to the next type.
                const int count = std::min({rhythm.Amount(), carried, room});
                if (!AddItem(item, count)) break;
                crewmate->Inventory().RemoveItems(item, count);

                const Vector3 from = Vector3Extender::Y(crewmate->sceneObject().Position(), ItemFlight::HandHeight);
                // The target is converted to the storage's own space, as the flight is started on
                // that object.
                const Vector3 end = sceneObject().ToLocal(Container().Position() + RandomOffset());
                ItemFlight{.from = from, .end = end, .endRotation = Random::Rotation()}.Start(item, sceneObject());
                rhythm.Next();
                co_await Seconds(DeliveryRhythm::StepTime);
            }
        }
        // This wait also comes when nothing could be put in; without it, someone waiting at a full
        // storage would keep the loop spinning without a pause.
        co_await Seconds(DeliveryRhythm::StepTime);
    } while (crewmate && crewmate->CurrentInteractable() == Ref<IInteractable>(_interactable));
}

/// The type that came last goes first, and the others join in.
Sequence Storage::WithdrawAllSequence() {
    // Counting down keeps the indices still to come valid if a type already started drops out of
    // the table meanwhile.
    for (int i = Items().Count() - 1; i >= 0; --i) {
        _withdrawals.push_back(Run(WithdrawSequence(Items().Item(i).Data()), this));
        co_await Seconds(DeliveryRhythm::StepTime);
    }
}

Sequence Storage::WithdrawSequence(Ref<ItemData> item) {
    const Ref<GamePlayer> player = Game::Instance().Player();
    const Ref<CrewmateCharacter> body = player->Character();
    DeliveryRhythm rhythm;
    // The loop goes by what was really removed, so the last step may be smaller than the pace, and
    // things brought in meanwhile are taken too. The pulse after it comes once per type, and not
    // if the player leaves early.
    while (const int count = _profile->Items.Remove(item, rhythm.Amount())) {
        player->Inventory().AddItems(item, count);
        Refresh();
        const Vector3 from = Container().Position() + RandomOffset();
        ItemFlight{.from = from, .rotation = Random::Rotation(), .end = ItemFlight::Rucksack}.Start(
            item, body->sceneObject());
        rhythm.Next();
        co_await Seconds(DeliveryRhythm::StepTime);
    }
    Haptics::Pulse(HapticType::MediumImpact);
}
