#pragma once
#include "Engine/Scene/Component.h"

class CharacterControllerNavigator;
class NavigationLink;

/// Carries characters over a NavigationLink on the same object. It takes over those whose way leads into it, and
/// afterwards sends them on to where they wanted to go. The ends need trigger zones.
class NavigationOffMeshLink : public Component {
public:
    class TriggerListenerInternal;

protected:
    // Derived ones that override these call them first.
    void OnCreated() override;
    void OnDeactivated() override;

    /// The way across. Its orders never use pathfinding: an order that does ends the crossing.
    virtual Sequence OnLinkEnteredCoroutine(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject> entry,
                                            Ref<SceneObject> exit) = 0;
    /// Undoes what the crossing has changed. May come twice.
    virtual void OnLinkExited(CharacterControllerNavigator& navigator) = 0;

private:
    Sequence OnCreatedSequence();
    Sequence OnLinkEnteredSequence(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject> entry,
                                   Ref<SceneObject> exit);

    Ref<NavigationLink> _offMeshLink;
    std::vector<Ref<CharacterControllerNavigator>> _enteredNavigators;

    FIELDS(Component)
};
