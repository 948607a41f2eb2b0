#pragma once
#include "Engine/Scene/Component.h"

/// Wants to know whether a renderer elsewhere in its character can be seen: costly work may rest meanwhile.
class IVisibilityTriggerHandler {
public:
    virtual void OnVisibilityChanged(bool visible) = 0;

protected:
    ~IVisibilityTriggerHandler() = default;
};

/// Tells its handlers whether the renderer beside it is in view of a camera.
class VisibilityTrigger : public Component {
public:
    bool IsVisible() const { return _isVisible; }

    // Each tells all handlers the present state at once.

    /// The handlers on the active objects from here down, instead of those known so far.
    void Initialize(SceneObject& root);
    /// Those of these components that are handlers, besides those known so far.
    void Initialize(const std::vector<Ref<Component>>& targets);
    void Initialize(const Ref<SceneObject>& root, const std::vector<Ref<Component>>& targets);

    FIELDS(Component)

protected:
    void OnVisible() override { Tell(true); }
    void OnInvisible() override { Tell(false); }

private:
    void Tell(bool isVisible);

    std::vector<Ref<IVisibilityTriggerHandler>> _handlers;
    bool _isVisible = false;
};

/// Finds its handlers by itself.
class AutoInitializeVisibilityTrigger : public VisibilityTrigger {
    FIELDS(VisibilityTrigger, _root, _targets)

protected:
    void OnCreated() override { Initialize(_root, _targets); }

private:
    Ref<SceneObject> _root;
    std::vector<Ref<Component>> _targets;
};
