#pragma once
#include <span>

#include "Engine/Graphics/Draw/Programs.h"
#include "Engine/Graphics/Draw/Stage.h"

class Camera;
class PaintLayer;

/// The passes that make a picture. Each draws one sort of things where the frame is drawn now.
class Passes {
public:
    Passes();

    // What lies under the sky, the nearest first, since much of it covers the rest.
    void DrawModels(const Stage& stage) { DrawMeshes(stage, stage.Solids(), Look::Solid); }
    void DrawScatter(const Stage& stage) { DrawScatter(stage, Look::Solid); }
    void DrawGround(const Stage& stage);
    /// Those whom nothing may hide, after all that could.
    void DrawShining(const Stage& stage);
    void DrawWater(const Stage& stage);
    /// On the water.
    void DrawReflections(const Stage& stage);
    /// What is hidden of them all the same.
    void DrawHidden(const Stage& stage);
    void DrawSky(const Camera& camera);
    void DrawTransparent(const Stage& stage);
    void DrawAir();

    /// What casts shadows, as the sun sees it.
    void DrawShadows(const Stage& stage);
    /// Grounds that are seen for the first time get their colours. Leaves another target behind.
    void PaintGrounds(const Stage& stage);

    void DrawCanvas(const PaintLayer& canvas, const Matrix4& toClip);
    bool CanRepaint(const Material& effect) { return ProgramOf(effect); }
    void Repaint(const Material& effect, GLuint picture);
    /// With softer edges.
    void Smooth(GLuint picture);

    // Since the last call of Restart.
    int Draws() const { return _draws; }
    long Triangles() const { return _triangles; }
    void Restart() { _draws = 0, _triangles = 0; }

private:
    enum class Look { Shadow, Solid, Hidden, Reflected, DepthOnly, Transparent };
    /// The colours of an island's ground, seen from above.
    struct GroundPicture {
        Gpu::Image image;
        Vector4 place{0};    // its corner, and how much of it one unit is
        bool IsCurrent() const { return image.IsCurrent(); }
    };
    const GroundPicture& PictureOf(const Land& land);

    void DrawMeshes(const Stage& stage, std::span<const Stage::Item* const> items, Look look);
    /// Half transparent, but each pixel once: their depth first.
    void DrawVeil(const Stage& stage, std::span<const Stage::Item* const> items, Look look);
    void DrawScatter(const Stage& stage, Look look);
    void DrawKinds(std::span<const Scatter* const> scatters, bool isShadow);
    void DrawFlat(const Flat& flat, bool isOnScreen);

    void Draw(const Gpu::Triangles& triangles, int instances = 1);
    void DrawPart(int firstIndex, int count);
    void DrawPlain(int vertices);
    void BindInstances(const Gpu::Triangles& triangles, std::size_t first);
    const Gpu::Program& UseSurface(const Stage::Item& item, Look look);
    const Gpu::Program& UseGround(const char* program, const Land& land, const std::vector<std::string>& keywords = {});
    const Gpu::Program* ProgramOf(const Material& effect);
    void Upload(const std::vector<Gpu::Instance>& instances);
    void Upload(const PaintList& list);
    void DrawOver(GLuint picture);

    Gpu::Programs _programs;
    Texture _noise, _white;
    Gpu::Buffer _instances;
    Gpu::VertexArray _plain;
    Gpu::Triangles _painted;
    int _draws = 0;
    long _triangles = 0;
};
