#pragma once
#include "Engine/Graphics/IFadable.h"
#include "Engine/Scene/Component.h"

class Camera;

enum class CanvasMode {
    Screen,    // on top of everything, whatever cameras leave out
    Camera,    // on the screen, if the interface camera shows its layer
    World      // a board standing in the world
};
ENUM(CanvasMode, Screen, Camera, World)

/// What the interface below it is painted on and touched through. Its object's rectangle is the whole screen, in the
/// units of the CanvasScaler, unless it stands in the world. World places on a screen canvas are pixels.
/// Below another canvas it belongs to that one, and only its order is its own.
class Canvas : public Component {
public:
    CanvasMode Mode() const { return mode; }
    bool IsRoot() const { return &Root() == this; }
    Canvas& Root() const;
    static const std::vector<Canvas*>& Active();

    /// Who delivers touches to a canvas in the world.
    const Ref<::Camera>& Camera() const { return _camera; }
    void SetCamera(const Ref<::Camera>& camera) { _camera = camera; }

    /// Higher ones lie in front, by layer first. A nested canvas has those of its parent unless it overrides them.
    int SortingLayer() const { return Sorter().sortingLayer; }
    void SetSortingLayer(int layer) { sortingLayer = layer; }
    int SortingOrder() const { return Sorter().sortingOrder; }
    void SetSortingOrder(int order) { sortingOrder = order; }
    bool OverridesSorting() const { return overrideSorting; }
    void SetOverridesSorting(bool overrides) { overrideSorting = overrides; }

    /// A root that covers the screen.
    bool IsOnScreen() const { return mode != CanvasMode::World && IsRoot(); }
    /// Pixels a unit.
    float ScaleFactor() const;
    /// The screen in units.
    Vector2 ScreenSize() const;

    FIELDS(Component, mode, sortingLayer, sortingOrder, overrideSorting)

protected:
    void OnFieldsSet() override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    /// Whose order it lies in: itself or one above.
    const Canvas& Sorter() const;
    void TakeScreen() { sceneObject().PlaceChanged(); }

    CanvasMode mode = CanvasMode::Screen;
    int sortingLayer = 0, sortingOrder = 0;
    bool overrideSorting = false;
    Ref<::Camera> _camera;
};

enum class ScreenMatch {
    WidthOrHeight,
    Expand,    // the canvas is never smaller than the reference
    Shrink     // never larger
};
ENUM(ScreenMatch, WidthOrHeight, Expand, Shrink)

/// Makes a screen canvas count in units of a reference screen instead of pixels.
class CanvasScaler : public Component {
public:
    /// The screen that the interface is made for.
    Vector2 ReferenceResolution() const { return referenceResolution; }
    ScreenMatch Mode() const { return mode; }
    /// 0 keeps the reference's width, 1 its height.
    float Match() const { return match; }
    void SetMatch(float value);
    float ScaleFactor() const;

    FIELDS(Component, referenceResolution, mode, match)

private:
    Vector2 referenceResolution{1080, 1920};
    ScreenMatch mode = ScreenMatch::WidthOrHeight;
    float match = 0;
};

/// Fades, blocks or switches off everything below it at once.
class CanvasGroup : public Component, public IFadable {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float value) override { alpha = value; }
    /// Whether touches find anything here. Alpha alone never stops them.
    bool BlocksTouches() const { return blocksTouches; }
    void SetBlocksTouches(bool blocks) { blocksTouches = blocks; }
    /// Off: buttons and toggles look unavailable and do nothing, but still catch touches.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool isInteractable) { interactable = isInteractable; }

    /// Does nobody see this, because a group that it lies in has faded out?
    static bool IsTransparent(const SceneObject& object);

    FIELDS(Component, alpha, blocksTouches, interactable)
    OPERATIONS(SetAlpha, SetBlocksTouches, SetInteractable)

private:
    float alpha = 1;
    bool blocksTouches = true, interactable = true;
};

/// Without an active one beside it, a canvas lets all touches through.
class Raycaster : public Component {
    FIELDS(Component)
};
