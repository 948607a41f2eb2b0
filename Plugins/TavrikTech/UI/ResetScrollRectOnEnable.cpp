/*
 * Remembers the scroll position on the first activation and restores it on later ones.
 */
#include "Plugins/TavrikTech/UI/ResetScrollRectOnEnable.h"

#include "Engine/Interface/ScrollView.h"

COMPONENT(ResetScrollRectOnEnable, {.needs = {&ScrollView::Class()}})

void ResetScrollRectOnEnable::OnDeactivated() {
    if (!sceneObject().IsActive()) _reset.Stop();
}

Sequence ResetScrollRectOnEnable::ResetScrollPosition() {
    const Ref<ScrollView> view = Get<ScrollView>();
    if (_defaultScrollPosition) view->SetNormalizedPosition(*_defaultScrollPosition);
    // The first position is read only when the frame ends. If the object is hidden before that,
    // the next activation records it instead.
    co_await EndOfFrame();
    if (!_defaultScrollPosition) _defaultScrollPosition = view->NormalizedPosition();
}
