/*
 * Turns touches into events for scene objects. Step begins, moves or ends one PointerEvent per
 * finger, kept in a list between steps. Find looks up the graphic under a finger, Nearest climbs
 * from it to the objects that handle presses and drags, and Tell calls their handlers. Both
 * objects are chosen when the finger goes down; a drag can release the pressed one early.
 */
#include "Engine/Interface/Pointers.h"

#include <algorithm>

#include "Engine/Core/Guard.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Interface/ShownCanvases.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"

namespace {

constexpr float DragThreshold = 0.02f;    // of the screen's width: no finger holds quite still

PerWorld<std::vector<PointerEvent>> pointers;

/// Where a touch meets the plane of an object, in the world.
Vector3 OnPlane(const SceneObject& object, Vector2 screenPosition, const Camera& camera) {
    const Ray ray = camera.ScreenRay(screenPosition);
    const Vector3 normal = object.Forward();
    // A ray along the plane has no single point where it meets it, and the division below would be
    // by 0.
    const float approach = glm::dot(ray.direction, normal);
    if (approach == 0) return object.Position();
    return ray.origin + ray.direction * (glm::dot(object.Position() - ray.origin, normal) / approach);
}

// Needed because OnPlane treats the ray as an endless line and can return a point at the camera's
// back.
bool IsBehind(const Camera& camera, Vector3 point) {
    const SceneObject& eye = camera.sceneObject();
    return glm::dot(point - eye.Position(), eye.Forward()) < 0;
}

// Empty for canvases that are not in the world, where a screen position already is the point to
// test. ToLocal tells the two cases apart by this.
Ref<Camera> CameraOf(const Canvas& root) {
    if (root.Mode() != CanvasMode::World) return {};
    return root.Camera() ? root.Camera() : Camera::Main();
}

struct Hit {
    Ref<SceneObject> object;
    Ref<Camera> camera;
};

Hit Find(Vector2 screenPosition) {
    std::vector<ShownCanvas> canvases = FindShownCanvases();
    // Both lists are walked from their end and the first match wins, so later entries hide earlier
    // ones.
    for (auto shown = canvases.rbegin(); shown != canvases.rend(); ++shown) {
        const SceneObject& root = shown->root->sceneObject();
        const Ref<Camera> camera = CameraOf(*shown->root);
        const bool isInWorld = shown->root->Mode() == CanvasMode::World;
        if (isInWorld && !camera) continue;
        const Vector3 point = isInWorld ? OnPlane(root, screenPosition, *camera) : Vector3(screenPosition, 0);
        if (isInWorld && IsBehind(*camera, point)) continue;
        // The clip is tested in the canvas's units, the graphic's rectangle in its own.
        const Vector2 onCanvas = root.ToLocal(point);
        for (auto each = shown->graphics.rbegin(); each != shown->graphics.rend(); ++each) {
            const Graphic& graphic = *each->graphic;
            if (!each->takesTouches || !graphic.TakesTouches() || !each->clip.Contains(onCanvas)) continue;
            if (graphic.Area().Local().Contains(graphic.sceneObject().ToLocal(point))) {
                return {graphic.sceneObject(), camera};
            }
        }
    }
    return {};
}

/// Calls every active handler of this kind on the object. They may destroy it meanwhile.
template <class Handler, class Call>
void Tell(const Ref<SceneObject>& object, const char* what, Call call, bool alsoInactive = false) {
    if (!object) return;
    // A list of its own, so that a handler may change the object's components during the loop.
    const std::vector<Component*> components = object->Components();
    for (Component* component : components) {
        auto* handler = dynamic_cast<Handler*>(component);
        if (!handler || !component->IsAlive() || !(alsoInactive || component->IsActive())) continue;
        Guarded(what, component, [&] { call(*handler); });
    }
}

/// The nearest object, upwards, with an active handler of one of these kinds.
template <class... Handlers>
Ref<SceneObject> Nearest(const Ref<SceneObject>& from) {
    for (SceneObject* object = from.Get(); object; object = object->Parent().Get()) {
        for (Component* component : object->Components()) {
            if (component->IsActive() && (dynamic_cast<Handlers*>(component) || ...)) return object;
        }
    }
    return {};
}

void Begin(const Touch& touch) {
    const Hit hit = Find(touch.position);
    // A button in a scrolling list gives two objects here: the button is pressed and the list is
    // dragged.
    PointerEvent event{.pointerId = touch.finger, .position = touch.position, .pressPosition = touch.position,
                       .pressCamera = hit.camera, .pressed = Nearest<PressHandler, ClickHandler>(hit.object),
                       .dragged = Nearest<DragHandler>(hit.object)};
    Tell<DragHandler>(event.dragged, "OnDragPossible", [&](DragHandler& handler) { handler.OnDragPossible(event); });
    Tell<PressHandler>(event.pressed, "OnPress", [&](PressHandler& handler) { handler.OnPress(event); });
    pointers->push_back(event);
}

void Release(PointerEvent& event) {
    // Emptied before the call, so a second Release finds nothing and the handlers hear of it once.
    const Ref<SceneObject> pressed = std::exchange(event.pressed, {});
    Tell<ReleaseHandler>(pressed, "OnRelease", [&](ReleaseHandler& handler) { handler.OnRelease(event); });
}

void Move(PointerEvent& event, Vector2 position) {
    event.delta = position - event.position;
    event.position = position;
    if (!event.dragged) return;
    if (!event.isDragging) {
        // On a screen 1000 wide the finger has to get 20 away from where it was pressed. Until
        // then a click stays possible.
        if (glm::distance(position, event.pressPosition) < DragThreshold * float(Screen::Width())) return;
        event.isDragging = true;
        event.canClick = false;
        if (event.pressed != event.dragged) Release(event);    // a list takes the finger from its buttons
        Tell<DragHandler>(event.dragged, "OnBeginDrag", [&](DragHandler& handler) { handler.OnBeginDrag(event); });
    }
    Tell<DragHandler>(event.dragged, "OnDrag", [&](DragHandler& handler) { handler.OnDrag(event); });
}

void End(PointerEvent& event, bool isCancelled) {
    const Ref<SceneObject> pressed = event.pressed;
    // Decided before Release, which empties pressed and lets handlers change the scene. The finger
    // must lift over the object it pressed; sliding off a button gives a release without a click.
    const bool clicks = event.canClick && !isCancelled && pressed &&
                        Nearest<PressHandler, ClickHandler>(Find(event.position).object) == pressed;
    Release(event);
    if (clicks) Tell<ClickHandler>(pressed, "OnClick", [&](ClickHandler& handler) { handler.OnClick(event); });
    if (!event.isDragging) return;
    // The last argument also reaches handlers that became inactive during the drag, so they still
    // learn that it ended.
    Tell<DragHandler>(event.dragged, "OnEndDrag", [&](DragHandler& handler) { handler.OnEndDrag(event); }, true);
}

}    // namespace

namespace Pointers {

void Step() {
    const std::vector<Touch> touches = Touches::All();
    for (const Touch& touch : touches) {
        if (touch.phase == TouchPhase::Began) {
            Begin(touch);
            continue;
        }
        const auto known = std::find_if(pointers->begin(), pointers->end(),
                                        [&](const PointerEvent& event) { return event.pointerId == touch.finger; });
        // Its beginning was not noted here, so there is nothing to go on with.
        if (known == pointers->end()) continue;
        PointerEvent event = *known;
        // Movement comes first, so a finger that moves and lifts in one step still drags to its
        // last place.
        if (touch.position != event.position) Move(event, touch.position);
        const bool isOver = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
        if (isOver) {
            pointers->erase(known);
            End(event, touch.phase == TouchPhase::Cancelled);
        } else {
            *known = event;
        }
    }
}

Ref<SceneObject> ObjectAt(Vector2 screenPosition) { return Find(screenPosition).object; }

// Given the camera of the press, it measures a finger the same way for as long as it drags.
Vector2 ToLocal(const Rect& rect, Vector2 screenPosition, const Ref<Camera>& pressCamera) {
    const SceneObject& object = rect.sceneObject();
    return object.ToLocal(pressCamera ? OnPlane(object, screenPosition, *pressCamera) : Vector3(screenPosition, 0));
}

}    // namespace Pointers
