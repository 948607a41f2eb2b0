#pragma once
#include "Plugins/TavrikTech/Interaction/TGuidInteractable.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/DataCount.h"
#include "Scripts/Game/Items/Saved.h"

class Animator;
class CardData;
class CrewmateData;
class ICardProvider;
class ItemData;
class MealData;
class ParticleSystem;

/// Opens once, as soon as the player touches it: items burst out of it and fly to the player, then its cards are shown.
class ChestInteractable : public TGuidInteractable {
public:
    using GameProfile = ChestProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    bool AlreadyOpen() const { return _profile->AlreadyOpen; }
    /// Is it still showing what was in it?
    bool IsOpening() const { return _openCoroutine.IsRunning(); }

    FIELDS(TGuidInteractable, _cards, _mealCards, _crewmateCards, _items, _lightsFX, _animator)

protected:
    void OnCreated() override;
    bool CanInteract(IInteractor& interactor) override;
    void OnBeginInteract(IInteractor&) override { Open(); }
    void OnEndInteract(IInteractor&) override {}

private:
    void Open();
    Sequence OpenSequence();
    void ThrowItems(const DataCount<ItemData>& items);
    Sequence ItemSequence(Ref<ItemData> item, Vector3 velocity);

    std::vector<Ref<CardData>> _cards;
    std::vector<Ref<MealData>> _mealCards;
    std::vector<Ref<CrewmateData>> _crewmateCards;
    std::vector<DataCount<ItemData>> _items;
    Ref<ParticleSystem> _lightsFX;    // while it is closed
    Ref<Animator> _animator;          // disabled until it opens

    Saved<GameProfile> _profile;
    std::vector<Ref<ICardProvider>> _cardProviders;
    SequenceHandle _openCoroutine;
};
