/*
 * Turns a stage into OpenGL draws, pass by pass, and counts draws and triangles. Items and
 * scatters are written into one shared instance buffer, refilled before each group of draws, while
 * meshes and ground pictures stay on the card through Kept. Passes share GL state: each sets the
 * culling it needs, and blending, stencil and depth function are put back, but DrawAir, DrawCanvas
 * and DrawOver leave the depth test off. PaintGrounds belongs before the target is bound, and
 * DrawShining before DrawHidden, which reads its stencil marks.
 */
#include "Engine/Graphics/Draw/Passes.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <utility>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Draw/NoisePicture.h"
#include "Engine/Graphics/Land/Land.h"
#include "Engine/Graphics/Material.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Screen.h"

namespace {

constexpr float LowestShadow = 0.5f;    // what lies about and is lower casts none worth a draw
constexpr int AirVertices = 16 * 24 * 6;

// What the stencil says about a pixel: somebody who shines is seen there, or would be.
constexpr int Seen = 1, Hidden = 2;

// A single joint is the item's own place, which travels in the instance buffer; from two on the
// places go to uJoints.
bool HasJoints(const Stage::Item& item) { return item.joints > 1; }

/// Where the pieces of a scatter stand. They never move.
const std::vector<Gpu::Instance>& PlacesOf(const Scatter& scatter) {
    // Holds no GL objects, so it stays current when the surface changes and is built once for each
    // scatter. Kept asks any type it stores for IsCurrent.
    struct Places {
        std::vector<Gpu::Instance> instances;
        static bool IsCurrent() { return true; }
    };
    const auto make = [&scatter] {
        Places made;
        for (const ScatterPlace& place : scatter.places) {
            // Each glm call multiplies from the right, so a piece is scaled first, then turned,
            // then moved to its position.
            Matrix4 matrix = glm::translate(Matrix4(1), place.position);
            matrix = glm::scale(glm::rotate(matrix, place.turn, Math::Up), Vector3(place.size));
            Gpu::Instance& instance = made.instances.emplace_back(matrix);
            instance.tint = Vector4(place.tint.r, place.tint.g, place.tint.b, 255) / 255.0f;
        }
        return made;
    };
    return Gpu::Kept<Places>(scatter.drawn, make).instances;
}

/// Those of one kind lie together.
std::vector<const Scatter*> ScatterSeen(const Stage& stage, const Stage::Ground& ground, bool isGrass, bool isShadow) {
    const float grassEnd = Screen::PictureDetail().grassDistance;
    std::vector<const Scatter*> seen;
    for (const LandChunk* chunk : ground.chunks) {
        for (const Scatter& scatter : chunk->scatter) {
            if (scatter.isGrass != isGrass || !stage.Sees(scatter.bounds)) continue;
            // The distance to the middle less half the diagonal, a cautious guess at the nearest
            // point; it is negative inside the bounds. With the middle 50 away and a diagonal of
            // 20 it is 40, so grass that ends at 45 is still drawn.
            const float nearest = stage.DistanceTo(scatter.bounds.Center()) - glm::length(scatter.bounds.Size()) / 2;
            if (isGrass && nearest > grassEnd) continue;
            if (isShadow && scatter.mesh->bounds.max.y < LowestShadow) continue;
            seen.push_back(&scatter);
        }
    }
    // DrawKinds joins neighbors only, so those of one kind must be adjacent. The stable sort keeps
    // the order of the chunks within a kind.
    std::ranges::stable_sort(seen, {}, &Scatter::kind);
    return seen;
}

/// Each with joints of its own is drawn alone.
bool AreDrawnTogether(const Stage::Item& item, const Stage::Item& next) {
    // Items of one kind must share mesh, material, joint count and shadow setting, because
    // DrawMeshes takes these from the first of a run. Place, tint and overlay may differ: they are
    // stored per instance.
    return !HasJoints(item) && next.kind == item.kind;
}

}    // namespace

Passes::Passes() : _noise(MakeNoise()), _white{.width = 1, .height = 1, .pixels = {255, 255, 255, 255}} {
    // The noise stays bound on its own unit, so passes need not bind it again. Afterwards the
    // picture unit is active, which is where later uploads and bindings land.
    glActiveTexture(GL_TEXTURE0 + Gpu::NoiseUnit);
    glBindTexture(GL_TEXTURE_2D, Gpu::PictureOf(_noise).image);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
}

void Passes::DrawShadows(const Stage& stage) {
    // Pushes the stored depth away from the light, more so on steep faces, so that lit surfaces do
    // not shade themselves.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    DrawMeshes(stage, stage.Solids(), Look::Shadow);
    DrawScatter(stage, Look::Shadow);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void Passes::DrawMeshes(const Stage& stage, std::span<const Stage::Item* const> items, Look look) {
    // Instances are uploaded in the order of the items, so one index serves both lists. Kinds A,
    // A, B without joints give two draws: two instances from 0, then one from 2. Depth, blending
    // and color mask are left to the caller.
    std::vector<Gpu::Instance> instances;
    for (const Stage::Item* item : items) {
        Gpu::Instance& instance = instances.emplace_back(stage.Places()[item->place]);
        instance.tint = {item->tint.r, item->tint.g, item->tint.b, item->tint.a};
        instance.overlay = {item->overlay.r, item->overlay.g, item->overlay.b, item->overlay.a};
    }
    if (instances.empty()) return;
    Upload(instances);

    glEnable(GL_CULL_FACE);
    for (std::size_t first = 0, next; first < items.size(); first = next) {
        const Stage::Item& item = *items[first];
        for (next = first + 1; next < items.size() && AreDrawnTogether(item, *items[next]);) ++next;
        const Gpu::Program& program = UseSurface(item, look);
        if (HasJoints(item)) {
            // The places of the joints follow each other from item.place, and each adds three
            // rows: 4 joints make 12 vectors. They are sent after UseSurface, since a uniform goes
            // to the program in use.
            std::vector<Vector4> rows;
            for (std::uint32_t i = 0; i < item.joints; ++i) {
                const Gpu::Instance joint(stage.Places()[item.place + i]);
                rows.insert(rows.end(), std::begin(joint.rows), std::end(joint.rows));
            }
            glUniform4fv(program.Place("uJoints"), GLsizei(rows.size()), &rows[0].x);
        }
        const Gpu::Triangles& triangles = Gpu::TrianglesOf(*item.mesh);
        BindInstances(triangles, first);
        Draw(triangles, int(next - first));
    }
}

const Gpu::Program& Passes::UseSurface(const Stage::Item& item, Look look) {
    // Whatever the material.
    const bool isPlain = look == Look::Shadow || look == Look::Hidden || look == Look::Reflected;
    const Material* material = isPlain ? nullptr : item.material;
    const Shader* shader = material ? material->GetShader().Get() : nullptr;
    std::string name = shader ? shader->Program() : "Surface";
    if (look == Look::Shadow) name = "Shadow";
    if (look == Look::Hidden) name = "Hidden";
    if (look == Look::Reflected) name = "Reflection";

    std::vector<std::string> keywords;
    if (material) keywords = material->Keywords();
    // Added for plain looks too, so that shadows and veils bend with the mesh.
    if (HasJoints(item)) keywords.push_back("JOINTS");
    if (look == Look::Transparent) keywords.push_back("TRANSPARENT");
    if (!item.receivesShadow && !isPlain) keywords.push_back("SUNNY");
    const Gpu::Program& program = _programs.Get(name, keywords);
    program.Use();
    if (shader) program.Apply(*material);
    return program;
}

const Gpu::Program& Passes::UseGround(const char* name, const Land& land, const std::vector<std::string>& keywords) {
    const auto& material = Content::Load<Material>("Materials/Ground/" + land.Map().Ground());
    // The material's keywords and the caller's together choose the variant of the program. Scatter
    // comes through here as well and so wears the material of the ground it stands on.
    std::vector<std::string> all = material.Keywords();
    all.insert(all.end(), keywords.begin(), keywords.end());
    const Gpu::Program& program = _programs.Get(name, all);
    program.Use();
    program.Apply(material);
    return program;
}

void Passes::DrawScatter(const Stage& stage, Look look) {
    const bool isShadow = look == Look::Shadow;
    for (const Stage::Ground& ground : stage.Grounds()) {
        for (const bool isGrass : {false, true}) {
            if (isGrass && isShadow) continue;
            const std::vector<const Scatter*> seen = ScatterSeen(stage, ground, isGrass, isShadow);
            if (seen.empty()) continue;
            if (isShadow) {
                _programs.Get("Shadow").Use();
            } else {
                const Gpu::Program& program = UseGround(isGrass ? "Grass" : "Surface", *ground.land);
                if (isGrass) glUniform1f(program.Place("uGrassEnd"), Screen::PictureDetail().grassDistance);
            }
            // Grass shows both sides of its blades. The state outlasts the draw, so it is set on
            // each turn.
            if (isGrass) {
                glDisable(GL_CULL_FACE);
            } else {
                glEnable(GL_CULL_FACE);
            }
            DrawKinds(seen, isShadow);
        }
    }
}

/// Each kind at once, wherever it stands.
void Passes::DrawKinds(std::span<const Scatter* const> scatters, bool isShadow) {
    std::vector<Gpu::Instance> instances;
    for (const Scatter* scatter : scatters) {
        const std::vector<Gpu::Instance>& places = PlacesOf(*scatter);
        instances.insert(instances.end(), places.begin(), places.end());
    }
    Upload(instances);
    // The count grows while the next scatter has the same mesh, then one draw covers the run. With
    // 5 and 3 places of mesh A and 4 of mesh B, it draws 8 from 0, then 4 from 8.
    std::size_t first = 0, count = 0;
    for (std::size_t i = 0; i < scatters.size(); ++i) {
        const Scatter& scatter = *scatters[i];
        count += scatter.places.size();
        if (i + 1 < scatters.size() && scatters[i + 1]->mesh == scatter.mesh) continue;
        // Runs are formed by mesh in the shadow pass too, so scatters with the same mesh must
        // share their shadow mesh.
        const Gpu::Triangles& triangles = Gpu::TrianglesOf(isShadow ? *scatter.shadow : *scatter.mesh);
        BindInstances(triangles, first);
        Draw(triangles, int(count));
        first += std::exchange(count, 0);
    }
}

/// Paths have soft edges, two texels wide.
const Passes::GroundPicture& Passes::PictureOf(const Land& land) {
    // Paints the ground of the whole land into one texture, at the first call and again after a
    // change of context; DrawGround reads it afterwards. The picture is kept with the land's
    // shape.
    constexpr float Texels = 32;    // per unit
    return Gpu::Kept<GroundPicture>(land.Shape().drawn, [&] {
        Bounds box;
        for (const LandChunk& chunk : land.Shape().chunks) box.Include(chunk.ground.bounds);
        const Vector2 corner(box.min.x, box.min.z), size(box.Size().x, box.Size().z);
        GLint largest;
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
        // One factor serves both sides, so texels stay square. A land of 1024 by 512 units under a
        // limit of 16384 gets 16 texels per unit instead of 32, which makes 16384 by 8192.
        const glm::ivec2 texels(size * std::min(Texels, float(largest) / std::max(size.x, size.y)));
        GroundPicture picture;
        // Corner and inverse size turn a point into picture coordinates: with corner -50 and size
        // 100, x = 0 gives 0.5.
        picture.place = {corner, 1.0f / size};
        glBindTexture(GL_TEXTURE_2D, picture.image);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texels.x, texels.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // The framebuffer and its depth live just for this painting. Deleting a bound framebuffer
        // sets the binding back to 0, and the viewport keeps the picture's size, so the caller has
        // to set both for its own target afterwards.
        const Gpu::Framebuffer target;
        glBindFramebuffer(GL_FRAMEBUFFER, target);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.image, 0);
        // Lower ground reaches under higher ground.
        const Gpu::Renderbuffer depth;
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, texels.x, texels.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
        glViewport(0, 0, texels.x, texels.y);
        glEnable(GL_DEPTH_TEST);
        glClear(GL_DEPTH_BUFFER_BIT);
        glEnable(GL_CULL_FACE);
        const Gpu::Program& program = UseGround("LandPaint", land);
        glUniform4fv(program.Place("uPicture"), 1, &picture.place.x);
        for (const LandChunk& chunk : land.Shape().chunks) {
            if (chunk.ground.indices.empty()) continue;
            const Gpu::Triangles& triangles = Gpu::TrianglesOf(chunk.ground);
            glBindVertexArray(triangles.vertexArray);
            Draw(triangles);
        }
        // The picture has a single level, while GL's default filter would look for smaller ones.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        return picture;
    });
}

void Passes::PaintGrounds(const Stage& stage) {
    // Called for its side effect: the pictures are ready before the passes begin, so that
    // DrawGround does not switch framebuffer and viewport in the middle of one.
    for (const Stage::Ground& ground : stage.Grounds()) PictureOf(*ground.land);
}

void Passes::DrawGround(const Stage& stage) {
    glEnable(GL_CULL_FACE);
    for (const Stage::Ground& ground : stage.Grounds()) {
        const GroundPicture& picture = PictureOf(*ground.land);
        // Indices below chunk->cliffs are level ground, the rest cliffs: with cliffs at 900 of
        // 1200, the first round draws 900 from 0 and the second 300 from 900. Going round by
        // surface rather than by chunk keeps it to two program changes for each land.
        for (const bool isCliff : {false, true}) {
            const Gpu::Program& program = UseGround(
                "Land", *ground.land, isCliff ? std::vector<std::string>{"CLIFF"} : std::vector<std::string>{});
            glUniform4fv(program.Place("uPicture"), 1, &picture.place.x);
            glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
            glBindTexture(GL_TEXTURE_2D, picture.image);
            for (const LandChunk* chunk : ground.chunks) {
                const int first = isCliff ? int(chunk->cliffs) : 0;
                const int count = (isCliff ? int(chunk->ground.indices.size()) : int(chunk->cliffs)) - first;
                if (count == 0 || !stage.Sees(chunk->ground.bounds)) continue;
                glBindVertexArray(Gpu::TrianglesOf(chunk->ground).vertexArray);
                DrawPart(first, count);
            }
        }
    }
}

void Passes::DrawWater(const Stage& stage) {
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Color is mixed by opacity, while opacity itself adds up as coverage: 0.5 over 0.5 gives
    // 0.75, where the color factors would give 0.5.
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

void Passes::DrawReflections(const Stage& stage) {
    // A mirror image turns the winding of triangles round, so the other side counts as front while
    // DrawMeshes culls. GL_CW is what the other passes expect, not GL's own default, and must be
    // restored.
    glFrontFace(GL_CCW);
    DrawVeil(stage, stage.Afloat(), Look::Reflected);
    glFrontFace(GL_CW);
}

void Passes::DrawShining(const Stage& stage) {
    glEnable(GL_STENCIL_TEST);
    // The mark is written only where the depth test passes, so parts behind something else leave
    // the stencil as it was.
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glStencilFunc(GL_ALWAYS, Seen, Seen);
    DrawMeshes(stage, stage.Shining(), Look::Solid);
    DrawMeshes(stage, stage.Passing(), Look::Solid);
    glDisable(GL_STENCIL_TEST);
}

void Passes::DrawHidden(const Stage& stage) {
    if (stage.Shining().empty()) return;
    glEnable(GL_STENCIL_TEST);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    // What hides them makes room first: it would be nearer than they are.
    glStencilFunc(GL_EQUAL, Hidden, Seen);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glDepthFunc(GL_GREATER);
    DrawMeshes(stage, stage.Shining(), Look::Hidden);
    // Now just the marked pixels pass. DrawVeil brings 0.7 down to 0.6 and colors that layer
    // alone; it also restores the color mask and the depth function.
    glStencilFunc(GL_EQUAL, Hidden, Hidden);
    DrawVeil(stage, stage.Shining(), Look::Hidden);
    glDisable(GL_STENCIL_TEST);
}

void Passes::DrawVeil(const Stage& stage, std::span<const Stage::Item* const> items, Look look) {
    if (items.empty()) return;
    // The first round stores the nearest depth, the second colors only what equals it, so
    // overlapping parts are not blended twice. Both rounds must use the same look: GL_EQUAL needs
    // exactly the same depth from both.
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glDepthFunc(GL_LESS);
    DrawMeshes(stage, items, look);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthFunc(GL_EQUAL);
    DrawMeshes(stage, items, look);
    glDepthFunc(GL_LESS);
    glDisable(GL_BLEND);
}

void Passes::DrawSky(const Camera& camera) {
    const Gpu::Program& program = _programs.Get("Sky");
    program.Use();
    const Matrix4 fromClip = glm::inverse(camera.Projection() * camera.ToView());
    glUniformMatrix4fv(program.Place("uFromClip"), 1, GL_FALSE, &fromClip[0][0]);
    // Sky at the far plane would fail GL_LESS against a cleared depth of 1.
    glDepthFunc(GL_LEQUAL);
    DrawPlain(3);
    glDepthFunc(GL_LESS);
}

void Passes::DrawAir() {
    _programs.Get("Air").Use();
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    // Adds the air's color to the old one times alpha, so alpha says how much shines through:
    // color 0.2 with alpha 0.7 over 0.5 gives 0.55. The target's own opacity is kept.
    glBlendFuncSeparate(GL_ONE, GL_SRC_ALPHA, GL_ZERO, GL_ONE);
    DrawPlain(AirVertices);
    glDisable(GL_BLEND);
}

void Passes::DrawTransparent(const Stage& stage) {
    // Lates are drawn in the order given, and a list is uploaded again only when it differs from
    // that of the last flat: A, A, B, A makes three uploads. Items in between do not disturb it,
    // as they use other buffers.
    const PaintList* uploaded = nullptr;
    for (const Stage::Late& late : stage.Lates()) {
        if (late.item) {
            // Its own depth first, so that no insides show.
            glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
            DrawMeshes(stage, {&late.item, 1}, Look::DepthOnly);
            glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
            glEnable(GL_BLEND);
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            // The item's own depth is already stored, so GL_LESS would reject the very surface to
            // be colored.
            glDepthFunc(GL_LEQUAL);
            DrawMeshes(stage, {&late.item, 1}, Look::Transparent);
            glDepthFunc(GL_LESS);
        } else {
            // Flats are tested against depth but leave none, so those in one plane do not cut into
            // each other.
            glDepthMask(GL_FALSE);
            if (std::exchange(uploaded, late.flat.list) != late.flat.list) Upload(*late.flat.list);
            const bool isBeforeAll = late.flat.material && late.flat.material->HasKeyword("BEFORE_ALL");
            if (isBeforeAll) glDisable(GL_DEPTH_TEST);
            DrawFlat(late.flat, false);
            if (isBeforeAll) glEnable(GL_DEPTH_TEST);
            glDepthMask(GL_TRUE);
        }
    }
    glDisable(GL_BLEND);
}

// Replaces the list uploaded before, so its flats must be drawn before the next list comes.
void Passes::Upload(const PaintList& list) { Gpu::Fill(_painted, list.vertices, list.indices, GL_STREAM_DRAW); }

/// The list is uploaded.
void Passes::DrawFlat(const Flat& flat, bool isOnScreen) {
    const PaintBatch& batch = flat.batch;
    const bool hasShader = batch.material && batch.material->GetShader();
    const Gpu::Program& program =
        hasShader ? _programs.Get(batch.material->GetShader()->Program(), batch.material->Keywords())
                  : _programs.Get("Paint");
    program.Use();
    if (hasShader) program.Apply(*batch.material);
    // The screen takes precedence over a board: 1 for a canvas, 2 for a board, 0 for a flat with a
    // place in the world.
    glUniform1i(program.Place("uSpace"), isOnScreen ? 1 : flat.isBoard ? 2 : 0);
    glUniformMatrix4fv(program.Place("uPlace"), 1, GL_FALSE, &flat.place[0][0]);
    const Texture& texture = batch.texture ? *batch.texture : _white;
    // The unit is chosen before PictureOf, which may upload and then binds on the active unit.
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    glBindTexture(GL_TEXTURE_2D, Gpu::PictureOf(texture).image);
    glUniform1i(program.Place("uKind"), int(batch.kind));
    glUniform1i(program.Place("uIsDrawn"), texture.IsDrawnByCamera());
    constexpr float Everywhere = 1e9f;    // shaders need not know infinity
    const Vector4 clip = glm::clamp(Vector4(batch.clip.min.x, batch.clip.min.y, batch.clip.max.x, batch.clip.max.y),
                                    Vector4(-Everywhere), Vector4(Everywhere));
    glUniform4fv(program.Place("uClip"), 1, &clip.x);

    // Blending stays on for the next flat; DrawTransparent and DrawCanvas switch it off after
    // their loops.
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(_painted.vertexArray);
    DrawPart(int(batch.firstIndex), int(batch.indexCount));
}

void Passes::Draw(const Gpu::Triangles& triangles, int instances) {
    // The caller has bound the vertex array and chosen the program. For the tally, 36 indices with
    // 10 instances count as 120 triangles.
    glDrawElementsInstanced(GL_TRIANGLES, triangles.count, GL_UNSIGNED_INT, nullptr, instances);
    ++_draws;
    _triangles += long(triangles.count) / 3 * instances;
}

void Passes::DrawPart(int firstIndex, int count) {
    // GL wants the start in bytes: index 900 begins at byte 3600.
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t(firstIndex) * sizeof(std::uint32_t)));
    ++_draws;
    _triangles += count / 3;
}

void Passes::DrawPlain(int vertices) {
    // No attributes are set up for these draws, so the program has to find its positions from the
    // vertex number. GL's core profile still wants a vertex array bound.
    glBindVertexArray(_plain);
    glDisable(GL_CULL_FACE);
    glDrawArrays(GL_TRIANGLES, 0, vertices);
    ++_draws;
    _triangles += vertices / 3;
}

void Passes::Upload(const std::vector<Gpu::Instance>& instances) {
    // Replaces the whole buffer. Draws already issued keep the old contents, so one buffer serves
    // group after group.
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size() * sizeof(Gpu::Instance)), instances.data(),
                 GL_STREAM_DRAW);
}

// Points the mesh's own vertex array at instance number first, using locations 4 to 8. The array
// remembers this and the mesh may be drawn again elsewhere, so it is set before each instanced
// draw. The divisor of 1 moves on once per instance, not per vertex.
void Passes::BindInstances(const Gpu::Triangles& triangles, std::size_t first) {
    constexpr int FirstLocation = 4, Count = 5;
    glBindVertexArray(triangles.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, _instances);
    Gpu::SetAttributes(Gpu::AttributesOf<Gpu::Instance>(), sizeof(Gpu::Instance), FirstLocation,
                       first * sizeof(Gpu::Instance));
    for (GLuint i = FirstLocation; i < FirstLocation + Count; ++i) glVertexAttribDivisor(i, 1);
}

void Passes::DrawCanvas(const PaintLayer& canvas, const Matrix4& toClip) {
    const Matrix4 place = toClip * canvas.place;
    // Without the depth test, batches cover each other in the order of the list.
    glDisable(GL_DEPTH_TEST);
    Upload(*canvas.list);
    for (const PaintBatch& batch : canvas.list->batches) DrawFlat({canvas.list.get(), place, batch, nullptr}, true);
    glDisable(GL_BLEND);
}

const Gpu::Program* Passes::ProgramOf(const Material& effect) {
    if (!effect.GetShader()) return nullptr;
    const Gpu::Program& program = _programs.Get(effect.GetShader()->Program(), effect.Keywords());
    return program.IsStandIn() ? nullptr : &program;
}

void Passes::Repaint(const Material& effect, GLuint picture) {
    const Gpu::Program& program = *ProgramOf(effect);
    program.Use();
    program.Apply(effect);
    // Comes after Apply, so that it wins over a value from the material, and names the unit on
    // which DrawOver binds the picture.
    glUniform1i(program.Place("_MainTex"), Gpu::PictureUnit);
    DrawOver(picture);
}

void Passes::Smooth(GLuint picture) {
    _programs.Get("Smooth").Use();
    DrawOver(picture);
}

void Passes::DrawOver(GLuint picture) {
    // The program must already be in use. The picture must not belong to the bound framebuffer, as
    // GL leaves reading and writing the same texture undefined. Blending is off, so the result
    // replaces what was there.
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
    glBindTexture(GL_TEXTURE_2D, picture);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    DrawPlain(3);
}
