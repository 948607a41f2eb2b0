/*
 * Draws a frame: first the cameras with a texture of their own, then the others together on the
 * screen. For each group DrawOn sorts what the cameras see into stages, draws them in order,
 * flattens the samples once the last full camera is done, and applies screen effects; on the
 * screen it also paints the canvases. DrawCamera fills the uniform block that the passes share
 * before it runs them, so that block holds the values of one camera at a time. Frame has to run
 * before Present or Picture, because it creates the screen target.
 */
#include "Engine/Graphics/Draw/Drawing.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <optional>
#include <utility>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Draw/Passes.h"
#include "Engine/Graphics/Draw/Shadows.h"
#include "Engine/Graphics/Draw/Target.h"
#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Graphics/ScreenEffect.h"
#include "Engine/System/Screen.h"
#include "Engine/Time/Time.h"

namespace {

constexpr int Samples = 4;    // for smooth edges

/// Where the processor draws, samples double the time: there the finished picture is smoothed instead.
bool IsSoftwareDriver() {
    // The name can be null, for example without a current context, and a string must not be built
    // from that.
    const auto* text = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string driver = text ? text : "";
    return driver.find("llvmpipe") != driver.npos || driver.find("softpipe") != driver.npos ||
           driver.find("SwiftShader") != driver.npos;
}

/// The block "Frame" of Content/Shaders/Common.glsl.
struct FrameBlock {
    // Keep to matrices and vectors of four: they follow each other without gaps, also under std140
    // rules, and SetFrame copies the struct byte for byte.
    Matrix4 toClip{1}, toShadow{1};
    Vector4 eye, pivot, sun, sunColor, sky, horizon, ground, fogColor, fog, shallow, deep, screen;
};

// Approximates the sRGB curve with a plain power, so 0.5 becomes about 0.22. Alpha is no light and
// stays as it is.
Vector4 Linear(const Color& color) {
    return {std::pow(color.r, 2.2f), std::pow(color.g, 2.2f), std::pow(color.b, 2.2f), color.a};
}

/// Where the upper edge of the picture runs over the bent sea. Most views look down and never do.
bool SeesHorizon(const Camera& camera) {
    const Matrix4 fromClip = glm::inverse(camera.Projection() * camera.ToView());
    const Vector3 eye = camera.sceneObject().Position();
    for (const float x : {-1.0f, 1.0f}) {
        const Vector4 far = fromClip * Vector4(x, 1, 1, 1);
        const Vector3 away = glm::normalize(Vector3(far) / far.w - eye);
        const float slope = -away.y / std::max(glm::length(Math::Flat(away)), 1e-6f);
        const float height = std::max(eye.y - LandShape::WaterHeight, 0.0f);
        // If the sea drops by bend times the squared distance, a ray from this height meets it
        // only when its slope is at least 2 * sqrt(bend * height). With bend 0.001 and height 10
        // that is 0.2; the margin makes it 0.25, so doubtful views count as seeing the horizon and
        // get their sky. Rays that point upwards have a negative slope and pass at once.
        if (slope <= 2 * std::sqrt(Environment::Now().bend * height) + 0.05f) return true;
    }
    return false;
}

}    // namespace

class Drawing::Parts {
public:
    explicit Parts(const Options& options);
    // The body runs before the members are destroyed, so the Gpu objects among them go while the
    // context number is 0.
    ~Parts() { Gpu::SetContext(0); }

    void Frame();
    void Present() { _screen->Present(); }
    Texture Picture() const { return _screen->Read(); }

    Stats stats;

private:
    using Cameras = std::vector<const Camera*>;

    void DrawOn(Gpu::Target& target, const Cameras& cameras, bool isScreen);
    void DrawCamera(const Camera& camera, const Stage& stage, Gpu::Target& target);
    void SetFrame(const Camera& camera, const SunView& sun, const Gpu::Target& target);
    void DrawShadows(const SunView& sun, unsigned mask);
    void Clear(Camera::Clear mode, const Color& background);
    void PaintScreen(const Camera* camera, const Cameras& cameras);
    void Flatten(Gpu::Target& target);
    void Repaint(const Camera& camera, Gpu::Target& target, bool isLast);
    void Mark(const char* phase);

    // Has to stay ahead of the Gpu members: its initializer also calls NextContext, and members
    // are initialized in the order of declaration, so the new number is set before they are made.
    const bool _measures;
    const int _samples;
    std::chrono::steady_clock::time_point _mark;

    std::optional<Gpu::Target> _screen;
    Gpu::Buffer _frame;
    Passes _passes;
    ShadowMap _shadows;
    std::vector<const PaintLayer*> _canvases;    // of this frame
};

Drawing::Drawing(const Options& options) : _parts(std::make_unique<Parts>(options)) {}
Drawing::~Drawing() = default;
void Drawing::Frame() { _parts->Frame(); }
void Drawing::Present() { _parts->Present(); }
Texture Drawing::Picture() { return _parts->Picture(); }
const Drawing::Stats& Drawing::LastStats() const { return _parts->stats; }

namespace {
int NextContext() {
    static int last = 0;
    Gpu::SetContext(++last);
    return last;
}
}    // namespace

Drawing::Parts::Parts(const Options& options)
    : _measures((NextContext(), options.measuresPhases)),
      _samples(options.isFine || !IsSoftwareDriver() ? Samples : 0) {
    glBindBuffer(GL_UNIFORM_BUFFER, _frame);
    // Only reserves the memory; SetFrame overwrites the contents for each camera. The binding to
    // point 0 below lasts, so it is made just once.
    glBufferData(GL_UNIFORM_BUFFER, sizeof(FrameBlock), nullptr, GL_DYNAMIC_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _frame);

    // OpenGL takes counterclockwise triangles as front faces unless told otherwise.
    glFrontFace(GL_CW);
}

void Drawing::Parts::Mark(const char* phase) {
    if (!_measures) return;
    // Without waiting for the GPU the clock would only measure how long it takes to hand over
    // commands. Null restarts the clock without recording, and a name can appear several times in
    // a frame, once for each camera.
    glFinish();
    const auto now = std::chrono::steady_clock::now();
    const double taken = std::chrono::duration<double, std::milli>(now - std::exchange(_mark, now)).count();
    if (phase) stats.phases.push_back({phase, taken});
}

void Drawing::Parts::Frame() {
    stats = {};
    Mark(nullptr);
    _canvases = PaintLayer::Shown();
    _passes.Restart();
    _shadows.SetSize(Screen::PictureDetail().shadowSize);
    // The world may be drawn more coarsely; words never are.
    const glm::ivec2 size(Screen::PictureSize()), screen(Screen::Size());
    // Made again when either size changes: the first is that of the world, the second that of the
    // flat picture which carries the words.
    if (!_screen || _screen->Size() != size || _screen->FlatSize() != screen) _screen.emplace(size, screen, _samples);
    Cameras onScreen;
    for (const Camera* camera : Camera::Shown()) {
        if (!camera->Target()) {
            onScreen.push_back(camera);
            continue;
        }
        // One owner means that only the camera itself still holds the texture.
        if (camera->Target().use_count() == 1) continue;    // nobody shows it
        const Texture& texture = *camera->Target();
        const glm::ivec2 whole(texture.width, texture.height);
        Gpu::Target target(whole, whole, _samples, Gpu::PictureOf(texture).image);
        DrawOn(target, {camera}, false);
    }
    // The screen comes after the textures, so that whatever shows one of them there has this
    // frame's picture.
    DrawOn(*_screen, onScreen, true);
    Mark("interface");
    // The counter of the passes includes shadows, which have a figure of their own.
    stats.draws = _passes.Draws() - stats.shadowDraws;
    stats.triangles = _passes.Triangles();
}

void Drawing::Parts::DrawOn(Gpu::Target& target, const Cameras& cameras, bool isScreen) {
    std::vector<Stage> stages;
    std::size_t lastFull = 0;    // the last one with more than an interface
    for (std::size_t i = 0; i < cameras.size(); ++i) {
        stages.emplace_back(cameras[i]->View(), cameras[i]->Mask(), cameras[i]->ToView(), false);
        stages[i].Add(_canvases);
        stages[i].Sort();
        // A camera that has an empty stage and does not fill the picture brings nothing but
        // canvases. With a world camera followed by such an interface camera, lastFull stays 0:
        // the world is smoothed first, and the interface is painted on the flat picture. The first
        // camera is drawn in any case, as lastFull starts at 0.
        if (!stages[i].IsEmpty() || cameras[i]->ClearMode() <= Camera::Clear::Color) lastFull = i;
    }
    Mark("sorting");

    target.Begin();
    if (cameras.empty()) Clear(Camera::Clear::Color, {0, 0, 0, 1});
    for (std::size_t i = 0; i < cameras.size(); ++i) {
        if (i <= lastFull) DrawCamera(*cameras[i], stages[i], target);
        if (i == lastFull) {
            target.ForgetDepth();
            Flatten(target);
            Mark("smoothing");
        }
        // The effect comes before the camera's own screen canvases, which therefore stay untouched
        // by it.
        Repaint(*cameras[i], target, i >= lastFull);
        if (isScreen) PaintScreen(cameras[i], cameras);
    }
    // Without cameras the loop has flattened nothing, yet canvases that lie over all cameras still
    // follow.
    Flatten(target);
    if (isScreen) PaintScreen(nullptr, cameras);
}

void Drawing::Parts::DrawCamera(const Camera& camera, const Stage& stage, Gpu::Target& target) {
    const SunView sun(camera, _shadows.Size());
    SetFrame(camera, sun, target);
    _passes.PaintGrounds(stage);
    if (!stage.IsEmpty() && Screen::PictureDetail().shadowSize > 0) DrawShadows(sun, camera.Mask());
    Mark("shadows");

    // Shadows were drawn into their own map, so output has to return to the target before it is
    // cleared.
    target.Begin();
    Clear(camera.ClearMode(), camera.BackgroundColor());
    glEnable(GL_DEPTH_TEST);
    if (!stage.IsEmpty()) {
        _passes.DrawModels(stage);
        Mark("models");
        _passes.DrawScatter(stage);
        Mark("scatter");
        _passes.DrawGround(stage);
        _passes.DrawShining(stage);
        Mark("ground");
    }
    _passes.DrawWater(stage);
    _passes.DrawReflections(stage);
    _passes.DrawHidden(stage);
    Mark("water");
    // The sky can be left out when there is ground and even the upper edge of the picture looks
    // down on the sea.
    const bool isSeaAllAround = !stage.Grounds().empty() && !SeesHorizon(camera);
    if (camera.ClearMode() == Camera::Clear::Sky && !isSeaAllAround) _passes.DrawSky(camera);
    Mark("sky");
    if (camera.KeepsDepth()) {
        // Copied after the solid things and before the transparent ones, which read it. The active
        // unit is set back afterwards, so that later texture bindings do not replace the depth.
        const GLuint depth = target.CopyDepth();
        glActiveTexture(GL_TEXTURE0 + Gpu::DepthUnit);
        glBindTexture(GL_TEXTURE_2D, depth);
        glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    }
    _passes.DrawTransparent(stage);
    Mark("transparent");
    if (camera.ClearMode() == Camera::Clear::Sky) _passes.DrawAir();
    Mark("air");
}

void Drawing::Parts::SetFrame(const Camera& camera, const SunView& sun, const Gpu::Target& target) {
    const Environment& now = Environment::Now();
    // Moves clip space from -1 to 1 into 0 to 1, as needed to look up a texture: -1 * 0.5 + 0.5 is
    // 0, and 1 becomes 1. The offsets come last because GLM takes columns.
    const auto half = Matrix4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1);
    FrameBlock frame;
    frame.toClip = camera.Projection() * camera.ToView();
    frame.toShadow = half * sun.ToClip();
    const Vector2 blur = sun.Blur(_shadows.Size());
    // Starting over at 3600 keeps the number small enough for a float: just below that its steps
    // are about 0.00024, and they would grow with the time.
    frame.eye = Vector4(camera.sceneObject().Position(), float(std::fmod(Time::Now(), 3600)));
    frame.pivot = Vector4(now.bendPivot ? now.bendPivot->Position() : Vector3(0), now.bend);
    frame.sun = Vector4(now.sunDirection, blur.x);
    frame.sunColor = Linear(now.sunColor);
    frame.sky = Linear(now.ambientSky);
    frame.horizon = Linear(now.ambientEquator);
    frame.ground = Linear(now.ambientGround);
    frame.fogColor = Linear(now.fogColor);
    // The fog's alpha gives way to its mode, where 0 means no fog.
    frame.fogColor.w = now.hasFog ? float(now.fogMode) : 0;
    // The range is stored as its inverse, so a fog from 10 to 60 gives 0.02. The lower limit
    // prevents a division by zero when start and end coincide.
    frame.fog = {now.fogStart, 1 / std::max(now.fogEnd - now.fogStart, 0.01f), now.fogDensity, blur.y};
    frame.shallow = Linear(now.shallowSea);
    frame.deep = Linear(now.deepSea);
    const Vector2 size(target.Size());
    frame.screen = Vector4(size, 1.0f / size);
    glBindBuffer(GL_UNIFORM_BUFFER, _frame);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, sizeof(frame), &frame);
}

void Drawing::Parts::Clear(Camera::Clear mode, const Color& background) {
    // glClear obeys the depth mask: if a pass has left it off, the old depth would stay.
    glDepthMask(GL_TRUE);
    // Around rocks the sea is clear, with no ground below.
    const Color color = mode == Camera::Clear::Sky ? Environment::Now().shallowSea : background;
    glClearColor(color.r, color.g, color.b, color.a);
    // Relies on the order in the enum: Sky and Color come before Depth and Nothing, so only those
    // two replace the picture.
    if (mode <= Camera::Clear::Color) glClear(GL_COLOR_BUFFER_BIT);
    if (mode != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Drawing::Parts::DrawShadows(const SunView& sun, unsigned mask) {
    const int before = _passes.Draws();
    Stage stage(Frustum(sun.ToClip()), mask, sun.toView, true);
    stage.Sort();
    _shadows.Begin();
    _passes.DrawShadows(stage);
    // Adds up, since each camera with something on its stage draws shadows of its own.
    stats.shadowDraws += _passes.Draws() - before;
}

/// Canvases belong to the last camera that shows them; null paints those that lie over all cameras.
void Drawing::Parts::PaintScreen(const Camera* camera, const Cameras& cameras) {
    const Matrix4 toClip = glm::orthoLH_NO(0.0f, float(Screen::Width()), 0.0f, float(Screen::Height()), -1e4f, 1e4f);
    for (const PaintLayer* layer : _canvases) {
        if (!layer->isOnScreen) continue;
        const Camera* owner = nullptr;
        for (const Camera* shown : cameras) {
            // Later cameras overwrite earlier ones, so a layer seen by the first and the third is
            // painted after the third. A negative layer is sorted out first, as shifting by it is
            // undefined.
            if (layer->layer >= 0 && shown->Mask() & 1u << layer->layer) owner = shown;
        }
        // A canvas whose layer no camera here shows has no owner either, but its layer is not
        // negative, so it is painted nowhere.
        if (owner == camera && (owner || layer->layer < 0)) _passes.DrawCanvas(*layer, toClip);
    }
}

void Drawing::Parts::Flatten(Gpu::Target& target) {
    if (const GLuint rough = target.Flatten()) _passes.Smooth(rough);
}

/// Unless it is the last one, the result goes back to where the next camera draws.
void Drawing::Parts::Repaint(const Camera& camera, Gpu::Target& target, bool isLast) {
    const Ref<ScreenEffect> effect = camera.Get<ScreenEffect>();
    const Material* material = effect && effect->IsActive() ? effect->Prepare() : nullptr;
    if (!material || !_passes.CanRepaint(*material)) return;
    Flatten(target);
    // A shader cannot reliably read the picture it is drawing into, so the effect reads a copy.
    const GLuint picture = target.Copy();
    if (!isLast) target.Begin();
    _passes.Repaint(*material, picture);
}
