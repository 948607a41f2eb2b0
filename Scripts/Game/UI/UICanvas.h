#pragma once
#include "Engine/Scene/Component.h"

class Billboard;
class CanvasGroup;
class Raycaster;

/// The base of screens that appear and vanish as a whole: enable it to show the screen, disable it to hide it. What is
/// on it stays alive all the while.
class UICanvas : public Component {
public:
    /// The canvas beside the component gets its touches from the interface's camera, if it stands in the world.
    static void TakeUICamera(const Component& component);

    FIELDS(Component)

protected:
    // Derived ones that override these call them first.
    void OnCreated() override;
    void OnActivated() override { Show(true); }
    void OnDeactivated() override { Show(false); }

private:
    void Show(bool isShown);

    Ref<CanvasGroup> _canvasGroup;
    // These may be missing.
    Ref<Raycaster> _raycaster;
    Ref<Billboard> _billboard;
};
