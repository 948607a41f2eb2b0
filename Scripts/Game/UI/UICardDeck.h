#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/UI/Modal.h"

class Button;
class CanvasGroup;
class Image;
class ScrollView;
class Text;
class Toggle;
class UICardWithRank;
class UITutorialInteractive;

/// The player's collection, a tab for each type of cards, with gaps for those still to find. A tap brings a card to the
/// front, where it can be improved at home. Open while its object is active.
class UICardDeck : public Component {
public:
    /// The next time it opens, it shows how to improve a card, unless it has done so before.
    bool ShowCardUpgradeTutorial = false;

    /// Shows what the next rank of the card at the front costs.
    void SetUIUpgrade(const Ref<CardData>& card);
    void HideFocus();

    struct Tab : Record {
        CardType Type = CardType::Perk;
        Ref<::Toggle> Toggle;
        Ref<Image> Icon;
        FIELDS(Record, Type, Toggle, Icon)
    };

    FIELDS(Component, _currentGoldText, _titleText, _titleIcon, _scrollRect, _template, _focusedCardUI, _focusedCard,
           _focusedCanvasGroup, _upgradeButton, _upgradeCostText, _upgradeCountText, _upgradeMaxUI, _tabs, _emptySlot,
           _tutorialInteractive1, _tutorialInteractive2, _tutorialInteractive2CardData)
    OPERATIONS(HideFocus)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    const Tab& TabOf(CardType type) const;
    void SelectTab(CardType type);
    void ShowTab(CardType type);
    void BeginTutorial();
    void AddCard(const Ref<CardData>& card);
    void Upgrade();
    void Refresh();
    void FocusCard(const Ref<CardData>& card);
    Sequence HideFocusSequence();

    Ref<Text> _currentGoldText, _titleText;
    Ref<Image> _titleIcon;
    Ref<ScrollView> _scrollRect;
    Ref<UICardWithRank> _template;
    Ref<SceneObject> _focusedCardUI;
    Ref<UICardWithRank> _focusedCard;
    Ref<CanvasGroup> _focusedCanvasGroup;
    Ref<Button> _upgradeButton;
    Ref<Text> _upgradeCostText, _upgradeCountText;
    Ref<SceneObject> _upgradeMaxUI;    // the button covers it while there is a next rank
    std::vector<Tab> _tabs;
    Ref<SceneObject> _emptySlot;
    Ref<UITutorialInteractive> _tutorialInteractive1;    // at the first visit
    Ref<UITutorialInteractive> _tutorialInteractive2;    // how to improve a card
    Ref<CardData> _tutorialInteractive2CardData;

    std::optional<Modal> _modal;
    std::vector<Ref<UICardWithRank>> _cards;
    std::vector<Ref<SceneObject>> _emptySlots;
    CardType _currentTabType = CardType::Crewmate;
    SequenceHandle _hideFocusCoroutine;
};
