/*
 * Passes each drag of a crew tile on to the scroll view around it, if there is one, and moves the
 * tile itself only when it is draggable. Such a tile is lifted at the start of the drag, follows
 * the finger, and is handed to the crew screen at the end, which finds its slot. Initialize has to
 * come before that, as _crew is used without a check.
 */
#include "Scripts/Game/UI/UICrewCrewmate.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/UICrew.h"

COMPONENT(UICrewCrewmate)

namespace {

constexpr int DraggedOrder = 1000;
constexpr float LiftedSize = 1.12f, SizingTime = 0.12f;

}    // namespace

void UICrewCrewmate::OnCreated() { _list = GetInParents<ScrollView>(true); }

void UICrewCrewmate::SetData(const Ref<CrewmateData>& data) {
    _data = data;
    // The picture and colours stay as they were, though Data() is empty from here on.
    if (!data) return;
    _icon->SetSprite(data->Icon());
    _backgroundImage->SetColor(data->UIColor2());
    _backgroundImage->SetLipColor(data->UIColor3());
}

void UICrewCrewmate::SetShowGuestLabel(bool isShown) { _guestLabel->SetActive(isShown); }

void UICrewCrewmate::SetSortingOrder(int sortingOrder) {
    if (sortingOrder <= 0) {
        // The member is emptied in the same step, so the next order above 0 adds a new canvas.
        Destroy(std::exchange(_canvas, {}));
        return;
    }
    if (!_canvas) {
        _canvas = sceneObject().Add<Canvas>();
        _canvas->SetOverridesSorting(true);
    }
    _canvas->SetSortingOrder(sortingOrder);
}

void UICrewCrewmate::OnDragPossible(PointerEvent& event) {
    if (_list) _list->OnDragPossible(event);
}

void UICrewCrewmate::OnBeginDrag(PointerEvent& event) {
    if (_list) _list->OnBeginDrag(event);
    if (!_isDraggable) return;
    _crew->ShowDetails(_data);
    SetSortingOrder(DraggedOrder);
    SizeTo(LiftedSize);
    Haptics::Pulse(HapticType::LightImpact);
}

void UICrewCrewmate::OnDrag(PointerEvent& event) {
    if (_list) _list->OnDrag(event);
    if (_isDraggable) sceneObject().SetPosition({event.position.x, event.position.y, 0});
}

void UICrewCrewmate::OnEndDrag(PointerEvent& event) {
    if (_list) _list->OnEndDrag(event);
    if (!_isDraggable) return;
    SizeTo(1);
    _crew->OnEndDrag(*this);
}

void UICrewCrewmate::SizeTo(float size) {
    // A lift still under way would work on the same scale as the new tween.
    _sizing.Kill();
    _sizing = ScaleTo(sceneObject(), size, SizingTime).SetEase(Ease::OutBack);
}
