#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Sequence.h"

class CharacterControllerNavigator;
class NavigationLink;

/// Carries characters over a NavigationLink on the same object. It takes over those whose way leads into it, and
/// afterwards sends them on to where they wanted to go. The ends need trigger zones.
class NavigationOffMeshLink : public Component {
public:
    class TriggerListenerInternal;

    /// Wherever it is on its way across.
    void LetGo(CharacterControllerNavigator& navigator);

    FIELDS(Component)

protected:
    // Derived ones that override these call them first.
    void OnCreated() override;
    void OnDeactivated() override;

    /// The way across. Its orders never use pathfinding: an order that does ends the crossing.
    virtual Sequence OnLinkEnteredCoroutine(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject> entry,
                                            Ref<SceneObject> exit) = 0;
    /// Undoes what the crossing has changed.
    virtual void OnLinkExited(CharacterControllerNavigator& navigator) = 0;

private:
    struct Crossing {
        Ref<CharacterControllerNavigator> navigator;
        SequenceHandle way;
        friend bool operator==(const Crossing&, const Crossing&) = default;
    };

    Sequence OnCreatedSequence();
    Sequence OnLinkEnteredSequence(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject> entry,
                                   Ref<SceneObject> exit);
    /// False if that has happened already.
    bool End(Crossing crossing);

    Ref<NavigationLink> _offMeshLink;
    std::vector<Crossing> _crossings;
};
