/*
 * Plays the opening of rewards as one long sequence: the chest, the items one by one, the cards,
 * then a summary that waits for _quit. BeginOpen books everything as owed, and each part is
 * settled just before it is shown. Prepare fills _itemPopups and _cards, ShowSummary gathers the
 * popups in the grid with the cards, and CloseSequence destroys them all and switches the object
 * off.
 */
#include "Scripts/Game/UI/UIRewards.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Scene/SceneTweens.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICard.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Scripts/Game/UI/UIRewardItem.h"
#include "Scripts/Game/Utils/Melody.h"

COMPONENT(UIRewards)

namespace {

constexpr float DimAlpha = 0.5f, DimTime = 0.5f;
constexpr float ChestGrowTime = 0.4f, ChestOpenTime = 1.2f, ChestSinkTime = 0.5f, ChestDepth = -3.25f;
constexpr float SpaceBetweenPopups = 500, SlideTime = 0.25f;
constexpr float CardScale = 1.3f;    // beside the items
constexpr float SummaryTime = 0.2f, PunchStrength = 0.1f, PunchTime = 0.3f;
constexpr float CloseTime = 0.5f;

// This fade belongs to the camera, not to this screen, so CloseSequence has to bring it back to 0.
Tween Dim(float alpha) { return FadeTo(GameCamera::Instance().OverlayObjectsFade(), alpha, DimTime); }

}    // namespace

SequenceHandle UIRewards::BeginOpen(const Rewards& rewards) {
    // Everything owed here needs a Settle for the same amount later in OpenSequence or
    // ItemsSequence.
    for (const auto& item : rewards.Items()) Belongings().Owe(item.Data(), item.Count());
    for (const Ref<CardData>& card : rewards.Cards()) Belongings().Owe(card);
    sceneObject().SetActive(true);
    return ::Run(OpenSequence(rewards), this, Segment::RealTime);
}

// The rewards are taken by value because the sequence runs over many frames and may outlive the
// caller's own.
Sequence UIRewards::OpenSequence(Rewards rewards) {
    // Lives as long as the sequence, closing included.
    const Modal modal;
    Prepare(rewards);
    Dim(DimAlpha);
    switch (rewards.Type()) {
        case ChestType::NoChest: break;
        case ChestType::SmallChest: co_await ChestSequence(_chestTemplates.at(0)); break;
        case ChestType::Chest: co_await ChestSequence(_chestTemplates.at(1)); break;
        case ChestType::LargeChest: co_await ChestSequence(_chestTemplates.at(2)); break;
    }
    co_await ItemsSequence(rewards);
    if (!rewards.Cards().empty()) {
        // Cards are settled all together, before their screen opens.
        for (const Ref<CardData>& card : rewards.Cards()) Belongings().Settle(card);
        const std::vector<Ref<ICardProvider>> cards(rewards.Cards().begin(), rewards.Cards().end());
        co_await GameUI::Instance().Screen<UICardUnlock>().DisplayCards(cards, true);
    }
    ShowSummary();
    co_await Until([this] { return _quit; });
    co_await CloseSequence();
}

void UIRewards::Prepare(const Rewards& rewards) {
    SetCanContinue(false);
    _gridCanvasGroup->SetAlpha(0);
    // ItemsSequence faded this to 0 at the last opening.
    _popupsTransform->Get<CanvasGroup>()->SetAlpha(1);
    for (int i = 0; i < rewards.Items().Count(); ++i) {
        const DataCount<ItemData> item = rewards.Items().Item(i);
        UIRewardItem& popup = Instantiate(*_itemTemplate, _popupsTransform.Get());
        popup.Initialize(*item.Data(), item.Count());
        popup.Get<AudioSource>()->SetPitch(Melody::Pitch(i));
        SceneObject& object = popup.sceneObject();
        // The popups stand in a row, 500 apart. The third is at 1000 from the first, and moving
        // their parent to -1000 brings it to the first one's place.
        object.SetLocalPosition(object.LocalPosition() + Vector3(float(i) * SpaceBetweenPopups, 0, 0));
        _itemPopups.emplace_back(popup);
    }
    for (const Ref<CardData>& card : rewards.Cards()) {
        UICard& face = Instantiate(*_cardTemplate, &_gridCanvasGroup->sceneObject());
        face.SetCardData(card);
        face.sceneObject().SetLocalScale(CardScale);
        _cards.emplace_back(face);
    }
}

Sequence UIRewards::ChestSequence(Ref<SceneObject> original) {
    _chest = Instantiate(*original, GameCamera::Instance().OverlayObjectsTransform().Get());
    _chest->SetLocalScale(0);
    _chest->SetActive(true);
    co_await ScaleTo(_chest, 1, ChestGrowTime).SetEase(Ease::OutBack);
    _chest->GetInChildren<Animator>()->SetEnabled(true);
    co_await Seconds(ChestOpenTime);
    // The sunken chest stays until CloseSequence shrinks and destroys it.
    co_await MoveLocalAxisTo(_chest, 1, ChestDepth, ChestSinkTime).SetEase(Ease::OutCubic);
}

Sequence UIRewards::ItemsSequence(Rewards rewards) {
    const auto slide = [this](std::size_t steps) {
        return MoveLocalAxisTo(_popupsTransform, 0, -SpaceBetweenPopups * float(steps), SlideTime)
            .SetEase(Ease::OutCubic);
    };
    for (std::size_t i = 0; i < _itemPopups.size(); ++i) {
        // The first step moves by nothing but is still needed: it brings the row back from where
        // the last opening left it.
        co_await slide(i);
        // Prepare made one popup for each item in the same order, so the index fits both.
        const DataCount<ItemData> item = rewards.Items().Item(int(i));
        Belongings().Settle(item.Data(), item.Count());
        co_await _itemPopups[i]->Display();
    }
    FadeTo(_popupsTransform->Get<CanvasGroup>(), 0, SlideTime);    // a wide screen would still show some
    // Clears the last popup as well: with three of them the row goes to -2000, which puts the
    // third at -1000.
    co_await slide(_itemPopups.size() + 1);
}

void UIRewards::ShowSummary() {
    const Ref<SceneObject> grid = _gridCanvasGroup->sceneObject();
    for (std::size_t i = 0; i < _itemPopups.size(); ++i) {    // before the cards
        SceneObject& popup = _itemPopups[i]->sceneObject();
        popup.SetParent(grid.Get(), false);
        popup.SetSiblingIndex(int(i));
    }
    FadeTo(_gridCanvasGroup, 1, SummaryTime).SetEase(Ease::OutCubic);
    Get<AudioSource>()->Play();
    PunchScale(grid, Vector3(PunchStrength), PunchTime);
    SetCanContinue(true);
}

// Button and touches change together, so nothing here can be pressed before the summary or while
// closing.
void UIRewards::SetCanContinue(bool canContinue) {
    _continueButton->sceneObject().SetActive(canContinue);
    Get<Raycaster>()->SetEnabled(canContinue);
}

Sequence UIRewards::CloseSequence() {
    // Otherwise the next opening would not wait at its summary.
    _quit = false;
    SetCanContinue(false);
    for (const Ref<UIRewardItem>& popup : _itemPopups) ScaleTo(popup->sceneObject(), 0, CloseTime);
    for (const Ref<UICard>& card : _cards) ScaleTo(card->sceneObject(), 0, CloseTime);
    Dim(0);
    // The chest shrinks for the same CloseTime as popups and cards, so waiting for it lets theirs
    // run out too.
    if (_chest) co_await ScaleTo(_chest, 0, CloseTime).SetEase(Ease::InCubic);

    // The exchange leaves the member empty for the next Prepare while the loop works through the
    // old popups.
    for (const Ref<UIRewardItem>& popup : std::exchange(_itemPopups, {})) Destroy(popup->sceneObject());
    for (const Ref<UICard>& card : std::exchange(_cards, {})) Destroy(card->sceneObject());
    Destroy(_chest);
    sceneObject().SetActive(false);
}
