#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Utils/Claim.h"

class CardData;
class Graphic;
class ICardProvider;
class UICard;

/// Shows cards that the player has just got, one by one: each appears, waits for a tap, and flies to the others in the
/// deck. The latest comes first.
class UICardUnlock : public Component {
public:
    // Opens the screen, or lets it show these too if it is open. `stopTime` holds the world still until it closes.

    void DisplayCard(const Ref<CardData>& card, bool stopTime);
    /// Over when all have been seen.
    SequenceHandle DisplayCards(const std::vector<Ref<ICardProvider>>& cardProviders, bool stopTime);

    bool IsPlaying() const { return _displayCardsCoroutineHandle.IsRunning(); }
    /// A finger has asked for what comes next: whatever still moves jumps to its end.
    void Continue();

    FIELDS(Component, _uiCard, _mystery, _tapToContinue, _deck, _shade)
    OPERATIONS(Continue)

protected:
    void OnCreated() override;

private:
    void Add(const Ref<CardData>& card);
    void Open(bool stopTime);
    Sequence DisplayCardsCoroutine();
    Sequence DisplayCardSequence(Ref<CardData> card);
    void Prepare(const Ref<CardData>& card);

    Ref<UICard> _uiCard;
    Ref<Graphic> _mystery;    // in the place of the picture until that appears
    Ref<SceneObject> _tapToContinue;
    Ref<Graphic> _shade;       // over other screens, which the camera's own cover lies behind
    Ref<SceneObject> _deck;    // looks like the HUD's button, which is hidden meanwhile

    Vector3 _initPos{0};    // of the card, in its place
    std::vector<Ref<CardData>> _cardsToDisplay;
    SequenceHandle _displayCardsCoroutineHandle;
    Hold _timeStopped;
    bool _continue = false;
};
