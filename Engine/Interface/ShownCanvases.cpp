/*
 * Collects the visible graphics of the interface canvas by canvas, sorts the canvases for painting
 * and paints each into a layer of its own. FindShownCanvases starts at the active root canvases;
 * Visit walks down their objects, passing alpha, clip and touch settings along in Inherited, and
 * opens a further entry for a nested canvas with its own sorting. PaintAll, registered as the
 * painter, does this at most once a frame in each world.
 */
#include "Engine/Interface/ShownCanvases.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <tuple>

#include "Engine/Core/Guard.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Painter.h"
#include "Engine/Time/Time.h"

namespace {

constexpr Area Everywhere{Vector2(-Math::Infinity), Vector2(Math::Infinity)};
constexpr float UnavailableAlpha = 0.7f;    // of what lies on a control

/// What the objects above hand down.
struct Inherited {
    // An index and not a reference, since found may move its elements when a nested canvas is
    // added.
    std::size_t canvas;    // among those found
    float alpha = 1, unavailable = 1;
    Area clip = Everywhere;
    Matrix4 toRoot{1};    // from the world
    bool catchesTouches = false, blocksTouches = true;
};

Area Overlap(const Area& a, const Area& b) { return {glm::max(a.min, b.min), glm::min(a.max, b.max)}; }

// Gives the upright box around the four corners, so a turned mask clips by its bounding box and
// not by its slanted edges.
Area AreaIn(const Matrix4& place, const Area& area) {
    Area result{Vector2(Math::Infinity), Vector2(-Math::Infinity)};
    for (const Vector2 corner : {area.min, area.max, Vector2(area.min.x, area.max.y), Vector2(area.max.x, area.min.y)}) {
        const Vector2 point(place * Vector4(corner, 0, 1));
        result.min = glm::min(result.min, point);
        result.max = glm::max(result.max, point);
    }
    return result;
}

/// Nobody sees or touches what has no width or no height.
bool IsFlat(Vector3 scale) { return scale.x == 0 || scale.y == 0; }

class Search {
public:
    std::vector<ShownCanvas> found;

    // Inherited comes by value, so what an object changes reaches its descendants but not its
    // siblings. The graphic is added only after the loop, when a group or canvas behind it in the
    // list has been taken into account too.
    void Visit(const SceneObject& object, Inherited inherited) {
        if (!object.IsActive() || IsFlat(object.LocalScale())) return;
        Graphic* graphic = nullptr;
        const Mask* mask = nullptr;
        const Control* control = nullptr;
        for (Component* component : object.Components()) {
            const ClassInfo& type = component->GetClass();
            if (type.Is(Graphic::Class())) {
                if (component->IsActive()) graphic = static_cast<Graphic*>(component);
            } else if (type.Is(Control::Class())) {
                control = static_cast<Control*>(component);
            } else if (type.Is(CanvasGroup::Class())) {
                if (component->IsActive()) Join(*static_cast<CanvasGroup*>(component), inherited);
            } else if (type.Is(Mask::Class())) {
                if (component->IsActive()) mask = static_cast<Mask*>(component);
            } else if (type.Is(Canvas::Class())) {
                if (!component->IsActive()) return;
                Enter(*static_cast<Canvas*>(component), inherited);
            }
        }
        if (object.IsLeaving()) inherited.alpha = 0;
        // An invisible object that still blocks touches goes on: Paint skips its graphics, yet
        // they stay in the result.
        if (inherited.alpha <= 0 && !inherited.blocksTouches) return;    // a closed screen
        if (control && control->Sink() > 0) {
            // With w = 0 this is a direction, free of the object's position. It goes into toRoot,
            // so the control and what lies on it are shown shifted while their objects stay where
            // they are.
            const Vector4 down = object.World() * Vector4(0, -control->Sink(), 0, 0);
            inherited.toRoot = glm::translate(inherited.toRoot, Vector3(down));
        }
        if (graphic) {
            found[inherited.canvas].graphics.push_back(
                {graphic, inherited.toRoot * object.World(),
                 inherited.alpha * (graphic->TurnsPale() ? 1 : inherited.unavailable), inherited.clip,
                 inherited.catchesTouches && inherited.blocksTouches});
        }
        // Comes after the control's own graphic, so only descendants turn pale. One unusable
        // control inside another gives 0.7 * 0.7 = 0.49.
        if (control && !control->IsUsable()) inherited.unavailable *= UnavailableAlpha;
        // Clips the descendants, not the mask's own graphic. The margins are taken off at the
        // left, bottom, right and top, in this order.
        if (mask) {
            Area window = object.Get<Rect>()->Local();
            const Vector4& margin = mask->Margin();
            window = {window.min + Vector2(margin), window.max - Vector2(margin.z, margin.w)};
            inherited.clip = Overlap(inherited.clip, AreaIn(inherited.toRoot * object.World(), window));
        }
        for (const SceneObject* child : object.Children()) Visit(*child, inherited);
    }

private:
    static void Join(const CanvasGroup& group, Inherited& inherited) {
        inherited.alpha *= group.Alpha();
        inherited.blocksTouches = inherited.blocksTouches && group.BlocksTouches();
    }

    void Enter(const Canvas& canvas, Inherited& inherited) {
        const Ref<Raycaster> raycaster = canvas.Get<Raycaster>();
        // Set anew by each canvas: a nested one needs an active Raycaster of its own to catch
        // touches.
        inherited.catchesTouches = raycaster && raycaster->IsActive();
        const Canvas* root = found[inherited.canvas].root;
        // The root already has its entry from FindShownCanvases, and a nested canvas without its
        // own sorting goes on in the entry around it.
        if (root == &canvas || !canvas.OverridesSorting()) return;
        inherited.canvas = found.size();
        inherited.clip = Everywhere;    // free to leave the list that it was dragged from
        found.push_back({&canvas, root, {}});
    }
};

/// Farther ones are painted first.
float Distance(const Canvas& canvas) {
    const Vector3 place = canvas.sceneObject().Position();
    const Ref<Camera> camera = Camera::Main();
    return camera ? glm::dot(place - camera->sceneObject().Position(), camera->sceneObject().Forward()) : place.z;
}

auto SortingKey(const ShownCanvas& shown) {
    const Canvas& root = *shown.root;
    const bool isInWorld = root.Mode() == CanvasMode::World;
    // Smaller keys come first, and false before true: Screen canvases go last, then layer and
    // order decide. Among equals, those in the world come first, the farther before the nearer, as
    // -10 < -5.
    return std::tuple(root.Mode() == CanvasMode::Screen, shown.canvas->SortingLayer(), shown.canvas->SortingOrder(),
                      !isInWorld, isInWorld ? -Distance(root) : 0.0f);
}

struct Painted {
    std::vector<std::unique_ptr<PaintLayer>> layers;
    std::int64_t frame = -1;
};
PerWorld<Painted> painted;

void Paint(const ShownCanvas& shown, PaintLayer& layer, int order) {
    const Canvas& root = *shown.root;
    auto list = std::make_shared<PaintList>();
    for (const ShownGraphic& each : shown.graphics) {
        if (each.alpha <= 0 || each.clip.IsEmpty()) continue;
        Painter painter(*list, each.place, each.alpha, each.clip);
        Guarded("Paint", each.graphic, [&] { each.graphic->Paint(painter); });
    }
    layer.list = std::move(list);
    layer.isOnScreen = root.Mode() != CanvasMode::World;
    layer.place = root.sceneObject().World();
    layer.order = order;
    layer.layer = root.Mode() == CanvasMode::Screen ? -1 : root.sceneObject().Layer();
}

/// Costs nothing in a world that nobody looks at.
void PaintAll() {
    // The frame is stored before the painting, so a second call in the same frame returns at once.
    if (std::exchange(painted->frame, Time::Frame()) == Time::Frame()) return;
    const std::vector<ShownCanvas> canvases = FindShownCanvases();
    painted->layers.resize(canvases.size());
    for (std::size_t i = 0; i < canvases.size(); ++i) {
        if (!painted->layers[i]) painted->layers[i] = std::make_unique<PaintLayer>();
        Paint(canvases[i], *painted->layers[i], int(i));
    }
}

const bool IsPainterKnown = PaintLayer::SetPainter(PaintAll);

}    // namespace

std::vector<ShownCanvas> FindShownCanvases() {
    Search search;
    for (const Canvas* canvas : Canvas::Active()) {
        if (!canvas->IsRoot()) continue;
        const Matrix4& world = canvas->sceneObject().World();
        // Such a matrix has no inverse, which toRoot needs.
        if (glm::determinant(world) == 0) continue;    // squashed flat
        search.found.push_back({canvas, canvas, {}});
        search.Visit(canvas->sceneObject(), {.canvas = search.found.size() - 1, .toRoot = glm::inverse(world)});
    }
    // Sorted only after the search, during which the indices in Inherited must hold. Equal keys
    // stay in the order found, a canvas before those nested in it.
    std::stable_sort(search.found.begin(), search.found.end(),
                     [](const ShownCanvas& a, const ShownCanvas& b) { return SortingKey(a) < SortingKey(b); });
    return std::move(search.found);
}
