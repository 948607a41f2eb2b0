/*
 * Shows the player's cards by type, with empty slots for those still to be found, and lets one be
 * brought to the front and upgraded. Opening takes a Modal, copies the template for each card of
 * the inventory and selects the last tab; closing destroys the copies, so the next opening starts
 * from the inventory again. Tabs only switch copies on and off. An upgrade goes through the
 * focused card, which calls SetUIUpgrade on this screen, before Refresh redraws the list and the
 * gold.
 */
#include "Scripts/Game/UI/UICardDeck.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/UICard.h"
#include "Scripts/Game/UI/UITutorialInteractive.h"
#include "Scripts/Game/UI/UITutorialInteractiveStep.h"

COMPONENT(UICardDeck)

namespace {

constexpr float ScrollTime = 0.2f;
constexpr float FocusTime = 0.1f, SmallFocus = 0.8f;

/// Elsewhere nobody can improve a card.
bool IsHome() { return Game::Instance().CurrentLevel()->Type() == GameLevelType::HUB; }

/// How many cards of the type there are to find.
int SlotCount(CardType type) {
    switch (type) {
        case CardType::Perk: return 5;
        case CardType::Crewmate: return 9;
        case CardType::Tool: return 5;
        case CardType::Building: return 8;
        case CardType::Meal: return 12;
    }
    throw std::out_of_range("cardType");
}

/// Red if the player has too few.
std::string Held(int count, int needed, const std::string& text) {
    return count < needed ? "<color=red>" + text + "</color>" : text;
}

}    // namespace

void UICardDeck::OnCreated() {
    for (const Tab& tab : _tabs) {
        tab.Toggle->changed.Add(this, [this, type = tab.Type](bool isOn) {
            if (isOn) ShowTab(type);
        });
    }
    _upgradeButton->clicked.Add(this, &UICardDeck::Upgrade);
}

void UICardDeck::OnActivated() {
    _modal.emplace();
    for (const auto& card : Belongings().CardRanks()) AddCard(card.Data());
    // Comes after the cards are added, because ShowTab counts them to find how many slots stay
    // empty.
    SelectTab(_currentTabType);
    ScrollTo(_scrollRect, {0, 1}, ScrollTime);
    Refresh();
    BeginTutorial();
}

void UICardDeck::BeginTutorial() {
    // It ends only with the upgrade.
    const bool canUpgrade = IsHome() && Belongings().CanUpgradeCard(_tutorialInteractive2CardData);
    if (ShowCardUpgradeTutorial && !_tutorialInteractive2->IsDone() && canUpgrade) {
        // Cleared at the start, so that opening the deck again does not repeat it unless somebody
        // sets the flag.
        ShowCardUpgradeTutorial = false;
        const auto card = std::find_if(_cards.begin(), _cards.end(), [this](const auto& listed) {
            return listed->CardData() == _tutorialInteractive2CardData;
        });
        // The card to point at has to be on the tab that is shown.
        SelectTab(_tutorialInteractive2CardData->Type());
        _tutorialInteractive2->Steps().front()->SetTarget((*card)->CardRect());
        _tutorialInteractive2->sceneObject().SetActive(true);
        // Counts as done from here on, so the branch below will not bring it up later.
        _tutorialInteractive1->SetIsDone(true);
    } else if (!_tutorialInteractive1->IsDone()) {
        _tutorialInteractive1->sceneObject().SetActive(true);
    }
}

void UICardDeck::OnDeactivated() {
    sceneObject().SetActive(false);
    _modal.reset();
    // The list is emptied before the copies go, so that it holds no destroyed ones.
    for (const Ref<UICardWithRank>& card : std::exchange(_cards, {})) Destroy(card->sceneObject());
    if (_hideFocusCoroutine.IsRunning()) _focusedCardUI->SetActive(false);    // nobody else would finish that
}

// The list.

void UICardDeck::AddCard(const Ref<CardData>& card) {
    UICardWithRank& copy = Instantiate(*_template, _template->sceneObject().Parent().Get());
    // Whether the copy is seen is left to ShowTab, which has to run afterwards.
    copy.SetCardData(card);
    copy.sceneObject().SetName(card->DisplayedName());
    // The handler outlives this call, so it keeps its own copy of the reference to the card.
    copy.Get<Button>()->clicked.Add(this, [this, card] { FocusCard(card); });
    _cards.emplace_back(copy);
}

const UICardDeck::Tab& UICardDeck::TabOf(CardType type) const {
    const auto found = std::find_if(_tabs.begin(), _tabs.end(), [type](const Tab& tab) { return tab.Type == type; });
    if (found == _tabs.end()) throw std::out_of_range("The card deck has no tab for this type");
    return *found;
}

void UICardDeck::SelectTab(CardType type) {
    // Quietly, so that the toggle's handler does not show the tab a second time. The call below
    // does it even if the toggle was on already.
    TabOf(type).Toggle->SetOnQuietly(true);
    ShowTab(type);
}

void UICardDeck::ShowTab(CardType type) {
    _currentTabType = type;
    for (const Ref<SceneObject>& slot : std::exchange(_emptySlots, {})) Destroy(slot);
    int missing = SlotCount(type);
    for (const Ref<UICardWithRank>& card : _cards) {
        const bool isShown = card->CardData()->Type() == type;
        card->sceneObject().SetActive(isShown);
        // A shown card counts as 1: with 3 of the 8 buildings, 5 empty slots remain. More cards
        // than expected take this below 0, and no slot is made.
        missing -= isShown;
    }
    for (; missing > 0; --missing) {
        _emptySlots.emplace_back(Instantiate(*_emptySlot, _emptySlot->Parent().Get()));
        _emptySlots.back()->SetActive(true);
    }
    _titleIcon->SetSprite(TabOf(type).Icon->Sprite());
    // The plural is the enumerator's name with an s, so Tool gives Tools.
    _titleText->SetText(std::string(EnumName(type)) + "s");
}

void UICardDeck::Refresh() {
    for (const Ref<UICardWithRank>& card : _cards) card->Refresh();
    _currentGoldText->SetText(Int32Extender::ToSpaceCurrency(Belongings().Gold()));
}

// The card at the front.

void UICardDeck::FocusCard(const Ref<CardData>& card) {
    _focusedCardUI->SetActive(true);
    _focusedCard->SetCardData(card);
    SetUIUpgrade(card);
    // Both tweens are given their start, so the entrance looks the same whether the front was
    // empty or showed another card.
    ScaleTo(_focusedCard->CardRect()->sceneObject(), 1, FocusTime).From(Vector3(SmallFocus));
    FadeTo(_focusedCanvasGroup, 1, FocusTime).From(0.0f);
}

void UICardDeck::HideFocus() {
    // A second press during the fading must not start it anew.
    if (_hideFocusCoroutine.IsRunning()) return;
    Refresh();
    _hideFocusCoroutine.Start(HideFocusSequence(), this);
}

Sequence UICardDeck::HideFocusSequence() {
    ScaleTo(_focusedCard->CardRect()->sceneObject(), SmallFocus, FocusTime).SetEase(Ease::InQuad);
    // Waiting for the fade is enough, as the scaling takes the same time. Switching the object off
    // any earlier would cut both short.
    co_await FadeTo(_focusedCanvasGroup, 0, FocusTime).SetEase(Ease::InQuad);
    _focusedCardUI->SetActive(false);
}

void UICardDeck::SetUIUpgrade(const Ref<CardData>& card) {
    const bool hasNextRank = Belongings().GetCardRank(card) < card->RankMax();
    _upgradeMaxUI->SetActive(IsHome());
    _upgradeButton->sceneObject().SetActive(IsHome() && hasNextRank);
    // Without the button there is nothing to fill in, and no cost is asked for a rank beyond the
    // last.
    if (!IsHome() || !hasNextRank) return;

    const int cost = Belongings().GetCardUpgradeGoldCost(card), copies = Belongings().Cards().GetDataCount(card),
              neededCopies = Belongings().GetCardUpgradeCardCost(card);
    _upgradeCostText->SetText(Held(Belongings().Gold(), cost, std::to_string(cost)));
    // With 2 copies of 5 needed this reads 2/5, the 2 in red. With 5 of 5 nothing is coloured, as
    // Held marks only what falls short.
    _upgradeCountText->SetText(Held(copies, neededCopies, std::to_string(copies)) + "/" + std::to_string(neededCopies));
    // The inventory decides; the colours above only tell what is lacking.
    _upgradeButton->SetInteractable(Belongings().CanUpgradeCard(card));
}

void UICardDeck::Upgrade() {
    // This redraws the focused card and the offer. The copies in the list show the old rank until
    // the Refresh below.
    _focusedCard->Upgrade();
    Refresh();
}
