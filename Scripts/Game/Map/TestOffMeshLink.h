#pragma once
#include "Plugins/TavrikTech/Navigation/NavigationOffMeshLink.h"

/// A link whose crossing is a straight line through the air, for gaps that one floats over.
class TestOffMeshLink : public NavigationOffMeshLink {
    FIELDS(NavigationOffMeshLink)

protected:
    Sequence OnLinkEnteredCoroutine(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject> entry,
                                    Ref<SceneObject> exit) override;
    void OnLinkExited(CharacterControllerNavigator& navigator) override;
};
