#include "Engine/Graphics/Draw/Drawing.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <optional>
#include <span>
#include <utility>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Draw/Gpu.h"
#include "Engine/Graphics/Draw/Noise.h"
#include "Engine/Graphics/Draw/Programs.h"
#include "Engine/Graphics/Draw/Stage.h"
#include "Engine/Graphics/Draw/Target.h"
#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/Land.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Graphics/ScreenEffect.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Screen.h"
#include "Engine/Time/Time.h"

namespace {

constexpr float ShadowBlur = 0.024f;  // units, but never so few that texels show
constexpr float ShadowTexels = 1.3f;
constexpr float ShadowReach = 70;     // how far from a camera near the ground there are shadows
constexpr float LowestShadow = 0.5f;  // what lies about and is lower casts none worth a draw
constexpr int AirVertices = 16 * 24 * 6;

constexpr int Samples = 4;    // for smooth edges

/// Where the processor draws, samples double the time: there the finished picture is smoothed instead.
bool IsSoftwareDriver() {
    const auto* text = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string driver = text ? text : "";
    return driver.find("llvmpipe") != driver.npos || driver.find("softpipe") != driver.npos ||
           driver.find("SwiftShader") != driver.npos;
}

/// The block "Frame" of Content/Shaders/Common.glsl.
struct FrameBlock {
    Matrix4 toClip{1}, toShadow{1};
    Vector4 eye, pivot, sun, sunColor, sky, horizon, ground, fogColor, fog, shallow, deep, screen;
};

Vector4 Linear(const Color& color) {
    return {std::pow(color.r, 2.2f), std::pow(color.g, 2.2f), std::pow(color.b, 2.2f), color.a};
}

/// Looks down at what the camera sees of the ground, and no further.
struct SunView {
    Matrix4 toView{1}, projection{1};
    Vector2 size{1};    // in units

    SunView(const Camera& camera, int shadowSize) {
        const Matrix4 fromClip = glm::inverse(camera.Projection() * camera.ToView());
        const Vector3 eye = camera.sceneObject().Position(), toSun = Environment::Now().sunDirection;
        const float reach = std::max(ShadowReach, 2 * eye.y);
        const Vector3 ahead = Math::Flat(camera.sceneObject().Forward());
        toView = glm::lookAtLH(eye, eye - toSun, glm::length(ahead) > 0.01f ? ahead : Math::Forward);

        Bounds seen;
        for (const Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(-1, 1), Vector2(1, 1)}) {
            const Vector4 far = fromClip * Vector4(corner, 1, 1);
            const Vector3 away = glm::normalize(Vector3(far) / far.w - eye);
            const float toGround = away.y < 0 ? eye.y / -away.y : reach;
            seen.Include(Vector3(toView * Vector4(eye + away * std::clamp(toGround, 0.0f, reach), 1)));
        }
        // Steps of whole texels and a size that hardly changes keep edges still while the camera moves.
        constexpr float Margin = 1.5f, Depth = 80;
        size = glm::ceil(Vector2(seen.Size()) + 2 * Margin);
        const Vector2 texel = size / float(shadowSize);
        const Vector2 origin = Vector2(toView * Vector4(0, 0, 0, 1));
        const Vector2 center = glm::round((Vector2(seen.Center()) - origin) / texel) * texel + origin;
        projection = glm::orthoLH_NO(center.x - size.x / 2, center.x + size.x / 2, center.y - size.y / 2,
                                     center.y + size.y / 2, seen.min.z - Depth / 2, seen.max.z + Depth / 2);
    }
    Matrix4 ToClip() const { return projection * toView; }
};

/// Where the upper edge of the picture runs over the bent sea. Most views look down and never do.
bool SeesHorizon(const Camera& camera) {
    const Matrix4 fromClip = glm::inverse(camera.Projection() * camera.ToView());
    const Vector3 eye = camera.sceneObject().Position();
    for (const float x : {-1.0f, 1.0f}) {
        const Vector4 far = fromClip * Vector4(x, 1, 1, 1);
        const Vector3 away = glm::normalize(Vector3(far) / far.w - eye);
        const float slope = -away.y / std::max(glm::length(Math::Flat(away)), 1e-6f);
        const float height = std::max(eye.y - LandShape::WaterHeight, 0.0f);
        if (slope <= 2 * std::sqrt(Environment::Now().bend * height) + 0.05f) return true;
    }
    return false;
}

}    // namespace

class Drawing::Parts {
public:
    explicit Parts(const Options& options);
    ~Parts() { Gpu::SetContext(0); }

    void Frame();
    void Present() { _screen->Present(Screen::Width(), Screen::Height()); }
    Texture Picture() const { return _screen->Read(); }

    Stats stats;

private:
    using Cameras = std::vector<const Camera*>;

    void DrawOn(Gpu::Target& target, const Cameras& cameras, bool isScreen);
    void DrawCamera(const Camera& camera, const Stage& stage, Gpu::Target& target);
    void SetFrame(const Camera& camera, const SunView& sun, const Gpu::Target& target);
    void DrawShadows(const SunView& sun, unsigned mask);
    void Clear(Camera::Clear mode, const Color& background);

    enum class Look { Shadow, Solid, DepthOnly, Transparent };
    void DrawMeshes(const Stage& stage, std::span<const Stage::Item* const> items, Look look);
    void DrawGround(const Stage& stage);
    void DrawScatter(const Stage& stage, Look look);
    void DrawWater(const Stage& stage);
    void DrawSky(const Camera& camera);
    void DrawAir();
    void DrawLate(const Stage& stage);
    void DrawFlat(const Flat& flat, bool isOnScreen);
    void PaintScreen(const Camera* camera, const Cameras& cameras);
    void Flatten(Gpu::Target& target);
    void Repaint(const Camera& camera, Gpu::Target& target, bool isLast);

    void Draw(const Gpu::Triangles& triangles, int instances = 1);
    void DrawPart(int firstIndex, int count);
    void DrawPlain(int vertices);
    void BindInstances(const Gpu::Triangles& triangles, const Gpu::Buffer& buffer, std::size_t first);
    const Gpu::Program& UseGround(const char* program, const Land& land, const std::vector<std::string>& keywords = {});
    void Upload(const PaintList& list);
    void ResizeShadows();
    void Mark(const char* phase);

    const bool _measures;
    const int _samples;
    std::chrono::steady_clock::time_point _mark;

    Gpu::Programs _programs;
    std::optional<Gpu::Target> _screen;
    Texture _noise = MakeNoise(), _white{.width = 1, .height = 1, .pixels = {255, 255, 255, 255}};
    Gpu::Buffer _frame, _instances;
    Gpu::VertexArray _plain;
    Gpu::Triangles _painted;
    const PaintList* _uploaded = nullptr;
    std::vector<const PaintLayer*> _canvases;    // of this frame
    int _shadowSize = 0;
    Gpu::Image _shadowMap;
    Gpu::Framebuffer _shadowTarget;
    Matrix4 _toClip{1};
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
    : _measures((NextContext(), options.measuresPhases)), _samples(options.isFine || !IsSoftwareDriver() ? Samples : 0) {
    glBindBuffer(GL_UNIFORM_BUFFER, _frame);
    glBufferData(GL_UNIFORM_BUFFER, sizeof(FrameBlock), nullptr, GL_DYNAMIC_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _frame);

    glActiveTexture(GL_TEXTURE0 + Gpu::NoiseUnit);
    glBindTexture(GL_TEXTURE_2D, Gpu::PictureOf(_noise).image);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);

    ResizeShadows();
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _shadowMap, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);

    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    glFrontFace(GL_CW);
}

/// Without shadows a single lit texel is left of the map.
void Drawing::Parts::ResizeShadows() {
    const int size = std::max(Screen::PictureDetail().shadowSize, 1);
    if (size == std::exchange(_shadowSize, size)) return;
    glActiveTexture(GL_TEXTURE0 + Gpu::ShadowUnit);
    glBindTexture(GL_TEXTURE_2D, _shadowMap);
    const std::vector<GLuint> lit(std::size_t(size) * std::size_t(size), ~0u);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, lit.data());
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
}

void Drawing::Parts::Mark(const char* phase) {
    if (!_measures) return;
    glFinish();
    const auto now = std::chrono::steady_clock::now();
    const double taken = std::chrono::duration<double, std::milli>(now - std::exchange(_mark, now)).count();
    if (phase) stats.phases.push_back({phase, taken});
}

void Drawing::Parts::Frame() {
    stats = {};
    Mark(nullptr);
    _canvases = PaintLayer::Shown();
    ResizeShadows();
    const Vector2 size = Screen::PictureSize();
    if (!_screen || Vector2(_screen->Width(), _screen->Height()) != size) {
        _screen.emplace(int(size.x), int(size.y), _samples);
    }
    Cameras onScreen;
    for (const Camera* camera : Camera::Shown()) {
        if (!camera->Target()) {
            onScreen.push_back(camera);
            continue;
        }
        const Texture& texture = *camera->Target();
        Gpu::Target target(texture.width, texture.height, _samples, Gpu::PictureOf(texture).image);
        DrawOn(target, {camera}, false);
    }
    DrawOn(*_screen, onScreen, true);
    Mark("interface");
}

void Drawing::Parts::DrawOn(Gpu::Target& target, const Cameras& cameras, bool isScreen) {
    std::vector<Stage> stages;
    std::size_t lastFull = 0;    // the last one with more than an interface
    for (std::size_t i = 0; i < cameras.size(); ++i) {
        stages.emplace_back(cameras[i]->View(), cameras[i]->Mask(), cameras[i]->ToView(), false);
        stages[i].Add(_canvases);
        stages[i].Sort();
        if (!stages[i].IsEmpty() || cameras[i]->ClearMode() <= Camera::Clear::Color) lastFull = i;
    }
    Mark("sorting");

    target.Begin();
    if (cameras.empty()) Clear(Camera::Clear::Color, {0, 0, 0, 1});
    for (std::size_t i = 0; i < cameras.size(); ++i) {
        if (i <= lastFull) DrawCamera(*cameras[i], stages[i], target);
        if (i == lastFull) {
            Flatten(target);
            Mark("smoothing");
        }
        Repaint(*cameras[i], target, i >= lastFull);
        if (isScreen) PaintScreen(cameras[i], cameras);
    }
    Flatten(target);
    if (isScreen) PaintScreen(nullptr, cameras);
}

void Drawing::Parts::DrawCamera(const Camera& camera, const Stage& stage, Gpu::Target& target) {
    const SunView sun(camera, _shadowSize);
    SetFrame(camera, sun, target);
    if (!stage.IsEmpty() && Screen::PictureDetail().shadowSize > 0) DrawShadows(sun, camera.Mask());
    Mark("shadows");

    target.Begin();
    Clear(camera.ClearMode(), camera.BackgroundColor());
    glEnable(GL_DEPTH_TEST);
    if (!stage.IsEmpty()) {
        DrawMeshes(stage, stage.Solids(), Look::Solid);
        Mark("models");
        DrawScatter(stage, Look::Solid);
        Mark("scatter");
        DrawGround(stage);
        Mark("ground");
    }
    DrawWater(stage);
    Mark("water");
    const bool isSeaAllAround = !stage.Grounds().empty() && !SeesHorizon(camera);
    if (camera.ClearMode() == Camera::Clear::Sky && !isSeaAllAround) DrawSky(camera);
    Mark("sky");
    if (camera.KeepsDepth()) {
        const GLuint depth = target.CopyDepth();
        glActiveTexture(GL_TEXTURE0 + Gpu::DepthUnit);
        glBindTexture(GL_TEXTURE_2D, depth);
        glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    }
    DrawLate(stage);
    Mark("transparent");
    if (camera.ClearMode() == Camera::Clear::Sky) DrawAir();
    Mark("air");
}

void Drawing::Parts::SetFrame(const Camera& camera, const SunView& sun, const Gpu::Target& target) {
    const Environment& now = Environment::Now();
    const auto half = Matrix4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1);
    _toClip = camera.Projection() * camera.ToView();
    FrameBlock frame;
    frame.toClip = _toClip;
    frame.toShadow = half * sun.ToClip();
    const Vector2 blur = glm::max(ShadowBlur / sun.size, Vector2(ShadowTexels / float(_shadowSize)));
    frame.eye = Vector4(camera.sceneObject().Position(), float(std::fmod(Time::Now(), 3600)));
    frame.pivot = Vector4(now.bendPivot ? now.bendPivot->Position() : Vector3(0), now.bend);
    frame.sun = Vector4(now.sunDirection, blur.x);
    frame.sunColor = Linear(now.sunColor);
    frame.sky = Linear(now.ambientSky);
    frame.horizon = Linear(now.ambientEquator);
    frame.ground = Linear(now.ambientGround);
    frame.fogColor = Linear(now.fogColor);
    frame.fogColor.w = now.hasFog ? float(now.fogMode) : 0;
    frame.fog = {now.fogStart, 1 / std::max(now.fogEnd - now.fogStart, 0.01f), now.fogDensity, blur.y};
    frame.shallow = Linear(now.shallowSea);
    frame.deep = Linear(now.deepSea);
    const Vector2 size(target.Width(), target.Height());
    frame.screen = Vector4(size, 1.0f / size);
    glBindBuffer(GL_UNIFORM_BUFFER, _frame);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, sizeof(frame), &frame);
}

void Drawing::Parts::Clear(Camera::Clear mode, const Color& background) {
    glDepthMask(GL_TRUE);
    glClearColor(background.r, background.g, background.b, background.a);
    if (mode == Camera::Clear::Color) glClear(GL_COLOR_BUFFER_BIT);
    if (mode != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
}

void Drawing::Parts::DrawShadows(const SunView& sun, unsigned mask) {
    const int before = stats.draws;
    Stage stage(Frustum(sun.ToClip()), mask, sun.toView, true);
    stage.Sort();
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowTarget);
    glViewport(0, 0, _shadowSize, _shadowSize);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    DrawMeshes(stage, stage.Solids(), Look::Shadow);
    DrawScatter(stage, Look::Shadow);
    glDisable(GL_POLYGON_OFFSET_FILL);
    stats.shadowDraws += stats.draws - before;
    stats.draws = before;
}

void Drawing::Parts::Draw(const Gpu::Triangles& triangles, int instances) {
    glDrawElementsInstanced(GL_TRIANGLES, triangles.count, GL_UNSIGNED_INT, nullptr, instances);
    ++stats.draws;
    stats.triangles += long(triangles.count) / 3 * instances;
}

void Drawing::Parts::DrawPart(int firstIndex, int count) {
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t(firstIndex) * sizeof(std::uint32_t)));
    ++stats.draws;
    stats.triangles += count / 3;
}

void Drawing::Parts::DrawPlain(int vertices) {
    glBindVertexArray(_plain);
    glDisable(GL_CULL_FACE);
    glDrawArrays(GL_TRIANGLES, 0, vertices);
    ++stats.draws;
    stats.triangles += vertices / 3;
}

void Drawing::Parts::BindInstances(const Gpu::Triangles& triangles, const Gpu::Buffer& buffer, std::size_t first) {
    constexpr int FirstLocation = 4, Count = 5;
    glBindVertexArray(triangles.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    Gpu::SetAttributes(Gpu::AttributesOf<Gpu::Instance>(), sizeof(Gpu::Instance), FirstLocation, first * sizeof(Gpu::Instance));
    for (GLuint i = FirstLocation; i < FirstLocation + Count; ++i) glVertexAttribDivisor(i, 1);
}

void Drawing::Parts::DrawMeshes(const Stage& stage, std::span<const Stage::Item* const> items, Look look) {
    std::vector<Gpu::Instance> instances;
    for (const Stage::Item* item : items) {
        Gpu::Instance& instance = instances.emplace_back(stage.Places()[item->place]);
        instance.tint = {item->tint.r, item->tint.g, item->tint.b, item->tint.a};
        instance.overlay = {item->overlay.r, item->overlay.g, item->overlay.b, item->overlay.a};
    }
    if (instances.empty()) return;
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size() * sizeof(Gpu::Instance)), instances.data(), GL_STREAM_DRAW);

    glEnable(GL_CULL_FACE);
    for (std::size_t first = 0, next; first < items.size(); first = next) {
        const Stage::Item& item = *items[first];
        const bool hasJoints = item.joints > 1;
        // Each with joints of its own is drawn alone.
        for (next = first + 1; next < items.size() && !hasJoints; ++next) {
            const Stage::Item& other = *items[next];
            if (other.mesh != item.mesh || other.material != item.material || other.receivesShadow != item.receivesShadow) break;
        }
        std::vector<std::string> keywords;
        if (item.material && look != Look::Shadow) keywords = item.material->Keywords();
        if (hasJoints) keywords.push_back("JOINTS");
        if (look == Look::Transparent) keywords.push_back("TRANSPARENT");
        if (!item.receivesShadow && look != Look::Shadow) keywords.push_back("SUNNY");
        const bool hasShader = item.material && item.material->GetShader() && look != Look::Shadow;
        const Gpu::Program& program =
            _programs.Get(look == Look::Shadow ? "Shadow" : hasShader ? item.material->GetShader()->Program() : "Surface", keywords);
        program.Use();
        if (hasShader) program.Apply(*item.material);
        if (hasJoints) {
            std::vector<Vector4> rows;
            for (std::uint32_t i = 0; i < item.joints; ++i) {
                const Gpu::Instance joint(stage.Places()[item.place + i]);
                rows.insert(rows.end(), std::begin(joint.rows), std::end(joint.rows));
            }
            glUniform4fv(program.Place("uJoints"), GLsizei(rows.size()), &rows[0].x);
        }
        const Gpu::Triangles& triangles = Gpu::TrianglesOf(*item.mesh);
        BindInstances(triangles, _instances, first);
        Draw(triangles, int(next - first));
    }
}

const Gpu::Program& Drawing::Parts::UseGround(const char* name, const Land& land, const std::vector<std::string>& keywords) {
    const auto& material = Content::Load<Material>("Materials/Ground/" + land.Map().Ground());
    std::vector<std::string> all = material.Keywords();
    all.insert(all.end(), keywords.begin(), keywords.end());
    const Gpu::Program& program = _programs.Get(name, all);
    program.Use();
    program.Apply(material);
    return program;
}

void Drawing::Parts::DrawScatter(const Stage& stage, Look look) {
    struct Places {
        Gpu::Buffer buffer;
        bool IsCurrent() const { return buffer.IsCurrent(); }
    };
    for (const Stage::Ground& ground : stage.Grounds()) {
        for (const bool isGrass : {false, true}) {
            if (isGrass && look == Look::Shadow) continue;
            if (look == Look::Shadow) {
                _programs.Get("Shadow").Use();
            } else {
                UseGround(isGrass ? "Grass" : "Surface", *ground.land);
            }
            isGrass ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
            for (const LandChunk* chunk : ground.chunks) {
                for (const Scatter& scatter : chunk->scatter) {
                    if (scatter.isGrass != isGrass || !stage.Sees(scatter.bounds)) continue;
                    if (look == Look::Shadow && scatter.mesh->bounds.max.y < LowestShadow) continue;
                    const Places& places = Gpu::Kept<Places>(scatter.drawn, [&] {
                        std::vector<Gpu::Instance> instances;
                        for (const ScatterPlace& place : scatter.places) {
                            Matrix4 matrix = glm::translate(Matrix4(1), place.position);
                            matrix = glm::scale(glm::rotate(matrix, place.turn, Math::Up), Vector3(place.size));
                            Gpu::Instance& instance = instances.emplace_back(matrix);
                            instance.tint = Vector4(place.tint.r, place.tint.g, place.tint.b, 255) / 255.0f;
                        }
                        Places made;
                        glBindBuffer(GL_ARRAY_BUFFER, made.buffer);
                        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size() * sizeof(Gpu::Instance)), instances.data(), GL_STATIC_DRAW);
                        return made;
                    });
                    const Gpu::Triangles& triangles = Gpu::TrianglesOf(*scatter.mesh);
                    BindInstances(triangles, places.buffer, 0);
                    Draw(triangles, int(scatter.places.size()));
                }
            }
        }
    }
}

void Drawing::Parts::DrawGround(const Stage& stage) {
    glEnable(GL_CULL_FACE);
    for (const Stage::Ground& ground : stage.Grounds()) {
        for (const bool isTurf : {true, false}) {
            UseGround("Land", *ground.land, isTurf ? std::vector<std::string>{"TURF"} : std::vector<std::string>{});
            for (const LandChunk* chunk : ground.chunks) {
                const int first = isTurf ? 0 : int(chunk->turf);
                const int count = isTurf ? int(chunk->turf) : int(chunk->ground.indices.size()) - first;
                if (count == 0 || !stage.Sees(chunk->ground.bounds)) continue;
                glBindVertexArray(Gpu::TrianglesOf(chunk->ground).vertexArray);
                DrawPart(first, count);
            }
        }
    }
}

void Drawing::Parts::DrawWater(const Stage& stage) {
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    const auto draw = [&](const Surface<WaterVertex>& water) {
        if (!stage.Sees(water.bounds)) return;
        const Gpu::Triangles& triangles = Gpu::TrianglesOf(water);
        glBindVertexArray(triangles.vertexArray);
        Draw(triangles);
    };
    for (const Stage::Ground& ground : stage.Grounds()) {
        _programs.Get("Water").Use();
        for (const LandChunk* chunk : ground.chunks) draw(chunk->water);
        draw(ground.land->Shape().farWater);
    }
    glDisable(GL_BLEND);
}

void Drawing::Parts::DrawSky(const Camera& camera) {
    const Gpu::Program& program = _programs.Get("Sky");
    program.Use();
    const Matrix4 fromClip = glm::inverse(camera.Projection() * camera.ToView());
    glUniformMatrix4fv(program.Place("uFromClip"), 1, GL_FALSE, &fromClip[0][0]);
    glDepthFunc(GL_LEQUAL);
    DrawPlain(3);
    glDepthFunc(GL_LESS);
}

void Drawing::Parts::DrawAir() {
    _programs.Get("Air").Use();
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_ONE, GL_SRC_ALPHA, GL_ZERO, GL_ONE);
    DrawPlain(AirVertices);
    glDisable(GL_BLEND);
}

void Drawing::Parts::DrawLate(const Stage& stage) {
    for (const Stage::Late& late : stage.Lates()) {
        if (late.item) {
            // Its own depth first, so that no insides show.
            glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
            DrawMeshes(stage, {&late.item, 1}, Look::DepthOnly);
            glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
            glEnable(GL_BLEND);
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            glDepthFunc(GL_LEQUAL);
            DrawMeshes(stage, {&late.item, 1}, Look::Transparent);
            glDepthFunc(GL_LESS);
        } else {
            glDepthMask(GL_FALSE);
            if (_uploaded != late.flat.list) Upload(*late.flat.list);
            const bool isBeforeAll = late.flat.material && late.flat.material->HasKeyword("BEFORE_ALL");
            if (isBeforeAll) glDisable(GL_DEPTH_TEST);
            DrawFlat(late.flat, false);
            if (isBeforeAll) glEnable(GL_DEPTH_TEST);
            glDepthMask(GL_TRUE);
        }
    }
    _uploaded = nullptr;
    glDisable(GL_BLEND);
}

void Drawing::Parts::Upload(const PaintList& list) {
    Gpu::Fill(_painted, list.vertices, list.indices, GL_STREAM_DRAW);
    _uploaded = &list;
}

/// The list is uploaded.
void Drawing::Parts::DrawFlat(const Flat& flat, bool isOnScreen) {
    const PaintBatch& batch = flat.batch;
    const bool hasShader = batch.material && batch.material->GetShader();
    const Gpu::Program& program =
        hasShader ? _programs.Get(batch.material->GetShader()->Program(), batch.material->Keywords()) : _programs.Get("Paint");
    program.Use();
    if (hasShader) program.Apply(*batch.material);
    glUniform1i(program.Place("uSpace"), isOnScreen ? 1 : flat.isBoard ? 2 : 0);
    glUniformMatrix4fv(program.Place("uPlace"), 1, GL_FALSE, &flat.place[0][0]);
    const Texture& texture = batch.texture ? *batch.texture : _white;
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    glBindTexture(GL_TEXTURE_2D, Gpu::PictureOf(texture).image);
    glUniform1i(program.Place("uKind"), int(batch.kind));
    glUniform1i(program.Place("uIsDrawn"), texture.IsDrawnByCamera());
    constexpr float Everywhere = 1e9f;    // shaders need not know infinity
    const Vector4 clip = glm::clamp(Vector4(batch.clip.min.x, batch.clip.min.y, batch.clip.max.x, batch.clip.max.y),
                                    Vector4(-Everywhere), Vector4(Everywhere));
    glUniform4fv(program.Place("uClip"), 1, &clip.x);

    const bool isGlowing = flat.material && flat.material->GetShader() && flat.material->GetShader()->IsGlowing();
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, isGlowing ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(_painted.vertexArray);
    DrawPart(int(batch.firstIndex), int(batch.indexCount));
}

/// Canvases belong to the last camera that shows them; null paints those that lie over all cameras.
void Drawing::Parts::PaintScreen(const Camera* camera, const Cameras& cameras) {
    const Matrix4 toClip = glm::orthoLH_NO(0.0f, float(Screen::Width()), 0.0f, float(Screen::Height()), -1e4f, 1e4f);
    glDisable(GL_DEPTH_TEST);
    for (const PaintLayer* layer : _canvases) {
        if (!layer->isOnScreen) continue;
        const Camera* owner = nullptr;
        for (const Camera* shown : cameras) {
            if (layer->layer >= 0 && shown->Mask() & 1u << layer->layer) owner = shown;
        }
        if (owner != camera || (!owner && layer->layer >= 0)) continue;
        const Matrix4 place = toClip * layer->place;
        Upload(*layer->list);
        for (const PaintBatch& batch : layer->list->batches) DrawFlat({layer->list.get(), place, batch, nullptr}, true);
    }
    _uploaded = nullptr;
    glDisable(GL_BLEND);
}

void Drawing::Parts::Flatten(Gpu::Target& target) {
    const GLuint rough = target.Flatten();
    if (!rough) return;
    _programs.Get("Smooth").Use();
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    glBindTexture(GL_TEXTURE_2D, rough);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    DrawPlain(3);
}

/// Unless it is the last one, the result goes back to where the next camera draws.
void Drawing::Parts::Repaint(const Camera& camera, Gpu::Target& target, bool isLast) {
    const Ref<ScreenEffect> effect = camera.Get<ScreenEffect>();
    const Material* material = effect && effect->IsActive() ? effect->Prepare() : nullptr;
    if (!material || !material->GetShader()) return;
    const Gpu::Program& program = _programs.Get(material->GetShader()->Program(), material->Keywords());
    if (program.IsStandIn()) return;
    Flatten(target);
    const GLuint picture = target.Copy();
    if (!isLast) target.Begin();
    program.Use();
    program.Apply(*material);
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    glBindTexture(GL_TEXTURE_2D, picture);
    glUniform1i(program.Place("_MainTex"), Gpu::PictureUnit);
    glDisable(GL_DEPTH_TEST);
    DrawPlain(3);
}
