#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

class CanvasGroup;
class CrewmateCharacter;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Text;
class TextPlayer;

/// What somebody of the crew says, revealed letter by letter. Every body carries such a bubble over its head; the HUD
/// has some for those who are out of sight, and moves them itself.
///
///     co_await lily->UIMessage()->ShowWorldspace("Oh well done!", true);
class UICrewmateMessage : public Component {
public:
    /// Who speaks. The player's own character needs no name.
    void SetCharacter(const CrewmateCharacter& character);
    /// Begins to reveal this, but shows no bubble.
    void SetMessage(const std::string& message) const;

    /// Over the head, in place of what is said there now. With `waitForInteraction` a touch reveals the rest and the
    /// next one ends it; otherwise it goes by itself. The handle ends when it begins to vanish.
    SequenceHandle ShowWorldspace(std::string message, bool waitForInteraction);
    /// Breaks off.
    void Hide();

    const Ref<::CanvasGroup>& CanvasGroup() const { return _canvasGroup; }
    /// Its own, or the one that it lies in.
    const Ref<::LayoutGroup>& LayoutGroup() const { return _layoutGroup; }
    const Ref<::LayoutElement>& LayoutElement() const { return _layoutElement; }

    FIELDS(Component, _nameText, _nameBackground, _messageText, _arrow)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Sequence ShowSequence(std::string message, bool waitForInteraction);
    Sequence WaitForTouchSequence();
    void Appear();
    void Disappear();

    Ref<Text> _nameText;
    Ref<Graphic> _nameBackground;
    Ref<TextPlayer> _messageText;
    Ref<Graphic> _arrow;    // none in the HUD

    Ref<::CanvasGroup> _canvasGroup;
    Ref<::LayoutGroup> _layoutGroup;
    Ref<::LayoutElement> _layoutElement;
    Vector3 _startScale{1};
    SequenceHandle _showing;
    Tween _scaling, _fading, _arrowMotion;
};
