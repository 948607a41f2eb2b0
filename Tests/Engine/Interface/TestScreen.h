#pragma once
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rect.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"
#include "Tests/TestWorld.h"

/// A screen of 1080 x 1920 in a world of its own, and fingers to touch it.
class TestScreen : public TestWorld {
public:
    /// `parts` are the children of a canvas.
    explicit TestScreen(const std::string& parts) {
        Screen::SetSize(1080, 1920);
        Write("Screen", R"({ "CanvasScaler": {}, "Raycaster": {}, )" + parts + " }");
        canvas = Instantiate(Content::Load<SceneObject>("Screen"));
        Frame();
    }

    SceneObject& operator[](std::string_view path) const { return *canvas->Find(path); }
    template <class T>
    T& Get(std::string_view path) const { return *(*this)[path].Get<T>(); }

    Vector2 Middle(std::string_view path) const {
        const auto corners = Get<Rect>(path).WorldCorners();
        return (corners[0] + corners[2]) * 0.5f;
    }

    void Press(Vector2 place, int finger = 0) {
        Touches::Press(finger, place);
        Frame();
    }
    void Release(Vector2 place, int finger = 0) {
        Touches::Release(finger, place);
        Frame();
    }
    void Tap(Vector2 place) {
        Press(place);
        Release(place);
    }
    void Tap(std::string_view path) { Tap(Middle(path)); }
    /// A finger that is down goes there in this many frames.
    void Move(Vector2 from, Vector2 to, int frames = 6, int finger = 0) {
        for (int i = 1; i <= frames; ++i) {
            Touches::Move(finger, from + (to - from) * (float(i) / float(frames)));
            Frame();
        }
    }

    Ref<SceneObject> canvas;
};
