#pragma once
#include <array>

#include "Engine/Scene/Component.h"
#include "Scripts/Game/Characters/CrewmateMessages.h"

class CrewmateCharacter;
class UICrewmateMessage;

/// Lets the crew chat about its work, but not too much: of what one has just said, the others keep silent for a while.
class UIEmote : public Component {
public:
    /// Over the head.
    void ShowWorldspace(CrewmateMessages::Type type, CrewmateCharacter& crewmate);
    /// On the HUD, for somebody who is not to be seen.
    void ShowScreenspace(CrewmateMessages::Type type, CrewmateCharacter& crewmate);

    FIELDS(Component, _crewmateMessageTemplate, _messages)

protected:
    void OnCreated() override;

private:
    /// Asks for leave to speak.
    bool CheckEmoteTimer(CrewmateMessages::Type type);
    Ref<UICrewmateMessage> FreeMessage();
    void Show(UICrewmateMessage& message);
    void Hide(UICrewmateMessage& message);
    Sequence HideLaterSequence(Ref<UICrewmateMessage> message);
    Sequence HideSequence(Ref<UICrewmateMessage> message);

    Ref<UICrewmateMessage> _crewmateMessageTemplate;
    Ref<CrewmateMessages> _messages;

    std::vector<Ref<UICrewmateMessage>> _crewmateMessagesPool;
    std::vector<Ref<UICrewmateMessage>> _lastCrewmateMessages;    // the latest last; some may have gone already
    std::array<double, CrewmateMessages::TypeCount> _latestTimes;
};
