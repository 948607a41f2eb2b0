/*
 * Collects handlers below a root, from a list or from both, and passes visibility changes on to
 * them. It remembers the last state, so Initialize can tell it to the handlers at once.
 */
#include "Plugins/TavrikTech/FX/VisibilityTrigger.h"

COMPONENT(VisibilityTrigger)
COMPONENT(AutoInitializeVisibilityTrigger)

void VisibilityTrigger::Initialize(SceneObject& root) { Initialize(root, {}); }

void VisibilityTrigger::Initialize(const std::vector<Ref<Component>>& targets) { Initialize({}, targets); }

void VisibilityTrigger::Initialize(const Ref<SceneObject>& root, const std::vector<Ref<Component>>& targets) {
    if (root) {
        const auto found = root->AllInChildren<IVisibilityTriggerHandler>();
        // A root replaces the earlier handlers, whereas targets are added to the list.
        _handlers.assign(found.begin(), found.end());
    }
    for (const Ref<Component>& target : targets) {
        if (auto* handler = dynamic_cast<IVisibilityTriggerHandler*>(target.Get())) _handlers.push_back(handler);
    }
    Tell(_isVisible);
}

void VisibilityTrigger::Tell(bool isVisible) {
    _isVisible = isVisible;
    for (const Ref<IVisibilityTriggerHandler>& handler : _handlers) {
        // A handler may have gone since it was collected.
        if (handler) handler->OnVisibilityChanged(isVisible);
    }
}
