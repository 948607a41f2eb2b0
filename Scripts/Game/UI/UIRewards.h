#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Lootboxes/Rewards.h"

class Button;
class CanvasGroup;
class UICard;
class UIRewardItem;

/// Opens a chest in front of the world and hands over what is in it, one thing after the other; then shows all of it.
class UIRewards : public Component {
public:
    /// All of it belongs to the player from now on. Over when the screen has closed.
    SequenceHandle BeginOpen(const Rewards& rewards);

    /// The player has seen enough.
    bool Quit() const { return _quit; }
    void SetQuit(bool quits) { _quit = quits; }

    FIELDS(Component, _itemTemplate, _cardTemplate, _chestTemplates, _popupsTransform, _gridCanvasGroup,
           _continueButton)
    OPERATIONS(SetQuit)

private:
    Sequence OpenSequence(Rewards rewards);
    void Prepare(const Rewards& rewards);
    Sequence ChestSequence(Ref<SceneObject> original);
    Sequence ItemsSequence(Rewards rewards);
    void ShowSummary();
    void SetCanContinue(bool canContinue);
    Sequence CloseSequence();

    Ref<UIRewardItem> _itemTemplate;
    Ref<UICard> _cardTemplate;
    std::vector<Ref<SceneObject>> _chestTemplates;    // small, normal, large
    Ref<SceneObject> _popupsTransform;                // the items slide by on it
    Ref<CanvasGroup> _gridCanvasGroup;
    Ref<Button> _continueButton;

    std::vector<Ref<UIRewardItem>> _itemPopups;
    std::vector<Ref<UICard>> _cards;
    Ref<SceneObject> _chest;
    bool _quit = false;
};
