#pragma once
#include "Engine/Interface/Pointers.h"
#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

class Button;
class Canvas;
class CrewmateData;
class Image;
class ScrollView;
class Toggle;
class UICrew;

/// One of the crew on the crew screen. In the party it can be dragged from slot to slot; in the list below, a drag
/// scrolls the list.
class UICrewCrewmate : public Component, public DragHandler {
public:
    void Initialize(UICrew& crew) { _crew = crew; }

    /// Empty before the first; what a tile showed last stays when its slot is emptied.
    const Ref<CrewmateData>& Data() const { return _data; }
    void SetData(const Ref<CrewmateData>& data);
    const Ref<::Toggle>& Toggle() const { return _toggle; }
    const Ref<Button>& DetailButton() const { return _detailButton; }
    void SetIsDraggable(bool isDraggable) { _isDraggable = isDraggable; }
    void SetShowGuestLabel(bool isShown);

    /// Above 0 it lies in front of the whole screen.
    void SetSortingOrder(int sortingOrder);

    void OnDragPossible(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    FIELDS(Component, _icon, _toggle, _detailButton, _guestLabel, _backgroundImage)

protected:
    void OnCreated() override;

private:
    void SizeTo(float size);

    Ref<Image> _icon;
    Ref<::Toggle> _toggle;
    Ref<Button> _detailButton;
    Ref<SceneObject> _guestLabel;
    Ref<Image> _backgroundImage;

    Ref<UICrew> _crew;
    Ref<ScrollView> _list;    // that it lies in; may be empty
    Ref<Canvas> _canvas;      // of its own, while it lies in front
    Ref<CrewmateData> _data;
    Tween _sizing;
    bool _isDraggable = false;
};
