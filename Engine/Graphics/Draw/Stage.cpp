/*
 * Gathers what one eye sees and sorts it for drawing. The constructor picks renderers by layer and
 * view, and lands by layer and then chunk by chunk; canvases may follow through Add. Sort comes
 * once, after the last Add, because its lists point into _items, which must not grow any more. The
 * matrices of all items lie in _places, where an item knows its first by index. Transparent items
 * and flat things share the late list, whose order decides what covers what; there, alike flats
 * are merged.
 */
#include "Engine/Graphics/Draw/Stage.h"

#include <algorithm>
#include <limits>
#include <tuple>
#include <glm/gtc/matrix_transform.hpp>

#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/Land/Land.h"
#include "Engine/Graphics/Lines.h"
#include "Engine/Graphics/MeshRenderer.h"
#include "Engine/Graphics/Models/Model.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/SpriteRenderer.h"

namespace {

constexpr float CloseUp = 24;    // the game is played from farther away

/// Also who stands on a deck, but not who walks through a dip or along a beach.
bool IsAtSea(Vector3 place) {
    constexpr float LandingStage = -0.06f;    // what stands on one is higher
    // Without any land all_of would be true and everybody at sea, so that case is ruled out first.
    return place.y < LandingStage && !Land::Shown().empty() &&
           std::ranges::all_of(Land::Shown(),
                               [&](const Land* land) { return land->HeightAt(place) < LandShape::WaterHeight; });
}

}    // namespace

Stage::Stage(const Frustum& view, unsigned mask, const Matrix4& toView, bool isSun)
    : _view(view), _toView(toView), _mask(mask), _isSun(isSun) {
    const Matrix4 fromView = glm::inverse(toView);
    // The columns of the inverted view are the eye's place (3), its right (0) and its up (1).
    _flats = std::make_unique<Flats>(Vector3(fromView[3]), Vector3(fromView[0]), Vector3(fromView[1]));

    for (const Renderer* renderer : Renderer::Shown()) {
        // Layer 3 is seen if the bit of value 8 is set.
        if (!(mask & 1u << renderer->sceneObject().Layer())) continue;
        if (isSun && !renderer->CastsShadow()) continue;
        const Bounds box = renderer->WorldBounds();
        // The camera's picture is bent, so its boxes are bent before the test; the sun's are
        // tested as they stand.
        if (!box.IsEmpty() && view.Sees(isSun ? box : Environment::Now().Bent(box))) Add(*renderer, box.Center());
    }
    for (const Land* land : Land::Shown()) {
        if (mask & 1u << land->sceneObject().Layer()) AddGround(*land);
    }
}

void Stage::Add(const std::vector<const PaintLayer*>& canvases) {
    for (const PaintLayer* layer : canvases) {
        if (layer->isOnScreen || !(_mask & 1u << layer->layer)) continue;
        for (Flat& flat : _flats->Add(*layer)) AddFlat(std::move(flat), Vector3(layer->place[3]), layer->order);
    }
}

void Stage::Add(const Renderer& renderer, Vector3 center) {
    if (auto* model = dynamic_cast<const Model*>(&renderer)) {
        const std::vector<Matrix4>& joints = model->JointMatrices();
        AddMesh(renderer, MeshOf(model->Shape(), center), joints.data(), joints.size());
        // Only for models with more than one joint matrix, and not for the sun, since the shade is
        // a flat thing and no caster.
        if (!_isSun && joints.size() > 1 && renderer.CastsShadow()) AddFootShade(renderer.sceneObject().Position());
    } else if (auto* mesh = dynamic_cast<const MeshRenderer*>(&renderer)) {
        AddMesh(renderer, *mesh->GetMesh(), &renderer.sceneObject().World(), 1);
    } else if (auto* particles = dynamic_cast<const ParticleSystem*>(&renderer);
               particles && !particles->Shape().empty()) {
        AddParticles(*particles);
    } else if (!_isSun) {
        // Still in scope from the condition above: either null or a system without a shape, whose
        // particles are flat.
        if (particles) AddFlat(_flats->Add(*particles), center, renderer.Order());
        if (auto* line = dynamic_cast<const LineRenderer*>(&renderer)) {
            AddFlat(_flats->Add(*line), center, renderer.Order());
        }
        if (auto* trail = dynamic_cast<const TrailRenderer*>(&renderer)) {
            AddFlat(_flats->Add(*trail), center, renderer.Order());
        }
        if (auto* sprite = dynamic_cast<const SpriteRenderer*>(&renderer)) {
            AddFlat(_flats->Add(*sprite), center, renderer.Order());
        }
    }
}

const Mesh& Stage::MeshOf(const ModelShape& shape, Vector3 center) const {
    if (_isSun) return shape.shadow;
    // Distance runs along the view, so what is behind the eye is negative and gets the full mesh.
    return DistanceTo(center) < CloseUp ? shape.mesh : shape.distant;
}

void Stage::AddMesh(const Renderer& renderer, const Mesh& mesh, const Matrix4* places, std::size_t count) {
    // Leaves before the matrices are stored, so that none lie there without an item.
    if (mesh.indices.empty()) return;
    // The index at which the matrices are about to be appended; a pointer would break when _places
    // grows.
    Item item{.mesh = &mesh, .place = std::uint32_t(_places.size()), .joints = std::uint32_t(count)};
    // Measured at the first matrix, so there must be at least one.
    item.distance = DistanceTo(Vector3(places[0][3]));
    item.order = renderer.Order();
    // The same for everything the sun sees, or one mesh would fall into two kinds.
    item.receivesShadow = _isSun || renderer.ReceivesShadow();
    item.shinesThrough = renderer.ShinesThrough() && item.distance > CloseUp;
    item.isAfloat = !_isSun && IsAtSea(renderer.sceneObject().Position());
    item.overlay = {0, 0, 0, 0};
    _places.insert(_places.end(), places, places + count);

    // Without a material it looks as models usually do; each further material paints over the one before.
    for (std::size_t i = 0; i < std::max<std::size_t>(renderer.MaterialCount(), 1); ++i) {
        item.material = renderer.MaterialCount() ? renderer.MaterialAt(i) : nullptr;
        if (item.material) {
            const Ref<Shader>& shader = item.material->GetShader();
            item.isTransparent = shader && shader->IsTransparent();
            item.tint = item.material->Color();
            // Both fade it: a colour with alpha 0.8 and an Alpha of 0.5 give 0.4.
            item.tint.a *= item.material->GetFloat(ShaderProperty::Alpha, 1);
            item.overlay = item.material->GetColor(ShaderProperty::OverlayColor, {0, 0, 0, 0});
        } else if (renderer.MaterialCount()) {
            // An empty slot among several is skipped, whereas a renderer with no slots at all is
            // drawn with a null material.
            continue;
        }
        // What is half gone no longer darkens the ground.
        const bool isGone = item.isTransparent && item.tint.a <= (_isSun ? 0.5f : 0);
        if (!isGone) {
            if (_isSun) item.material = nullptr;    // shadows are alike, whatever casts them
            // Numbered as they come: addresses would sort them differently in each run.
            const auto next = std::uint32_t(_kinds.size());
            // A known combination keeps its number and a new one takes the size of the map, so the
            // first is 0 and the next 1.
            item.kind = _kinds.try_emplace({item.mesh, item.material, item.receivesShadow}, next).first->second;
            _items.push_back(item);
        }
        // One shadow per mesh is enough, so the first material that exists decides for all.
        if (_isSun) break;
    }
}

/// Weaker for who leaves the ground.
void Stage::AddFootShade(Vector3 feet) {
    constexpr float Strength = 0.4f;
    for (const Land* land : Land::Shown()) {
        // Feet 0.25 above or below the ground get 0.4 * 0.75 = 0.3; from a distance of 1 on there
        // is nothing.
        const float above = std::abs(feet.y - land->HeightAt(feet));
        if (_mask & 1u << land->sceneObject().Layer() && above < 1) {
            // The lowest order there is puts the shade at the front of the late list, under
            // whatever has a higher one.
            AddFlat(_flats->AddFootShade(feet, Strength * (1 - above)), feet, std::numeric_limits<int>::min());
        }
    }
}

void Stage::AddParticles(const ParticleSystem& system) {
    // Kept because the items point to meshes inside the shape, which has to live as long as they
    // do.
    _shapes.push_back(ModelShapes::Load(system.Shape()));
    const ModelShape& shape = *_shapes.back();
    for (const ParticleSystem::Particle& particle : system.Particles()) {
        Matrix4 place = glm::translate(Matrix4(1), particle.position);
        // Works on the mesh from right to left: scaled, then turned, then moved.
        place = glm::scale(glm::rotate(place, particle.turn, particle.axis), Vector3(system.SizeOf(particle)));
        if (system.IsLocal()) place = system.sceneObject().World() * place;
        const std::size_t before = _items.size();
        AddMesh(system, MeshOf(shape, particle.position), &place, 1);
        const Color color = system.ColorOf(particle);
        // AddMesh may have added none, one or several items, one for each material, and all of
        // them take the particle's colour.
        for (std::size_t i = before; i < _items.size(); ++i) {
            Color& tint = _items[i].tint;
            tint = {tint.r * color.r, tint.g * color.g, tint.b * color.b, tint.a * color.a};
        }
    }
}

void Stage::AddFlat(Flat flat, Vector3 center, int order) {
    // A late entry without an item is a flat one; JoinFlats tells them apart by that.
    if (flat.batch.indexCount > 0) _late.push_back({order, DistanceTo(center), nullptr, std::move(flat)});
}

bool Stage::Sees(const Bounds& box) const {
    return !box.IsEmpty() && _view.Sees(_isSun ? box : Environment::Now().Bent(box));
}

void Stage::AddGround(const Land& land) {
    Ground ground{&land, {}};
    for (const LandChunk& chunk : land.Shape().chunks) {
        // One box around ground, water and scatter, so that a chunk stays while any of them may be
        // in view.
        Bounds box = chunk.ground.bounds;
        box.Include(chunk.water.bounds);
        for (const Scatter& scatter : chunk.scatter) box.Include(scatter.bounds);
        if (Sees(box)) ground.chunks.push_back(&chunk);
    }
    // Added even when no chunk is seen, so IsEmpty is false as soon as a land passes the mask.
    _grounds.push_back(std::move(ground));
}

void Stage::Sort() {
    for (const Item& item : _items) {
        if (item.isTransparent && !_isSun) {
            // The sun has no late meshes: there, transparent ones that were not dropped count as
            // solid.
            _late.push_back({item.order, item.distance, &item, {}});
        } else {
            (item.shinesThrough && !_isSun ? _shining : _solids).push_back(&item);
            // In addition to the list above, not instead of it.
            if (item.isAfloat) _afloat.push_back(&item);
        }
    }
    // Equal kinds come to lie side by side, which lets them be drawn together; the place settles
    // ties the same way in each run.
    std::sort(_solids.begin(), _solids.end(), [](const Item* a, const Item* b) {
        return std::tie(a->kind, a->place) < std::tie(b->kind, b->place);
    });
    TakePassing();
    // Stable, because the materials of one mesh tie in order and distance and must keep their
    // sequence to paint over each other. Order goes before distance: (0, far 30), (0, far 10), (1,
    // far 50) is already sorted.
    std::stable_sort(_late.begin(), _late.end(), [](const Late& a, const Late& b) {
        return a.order != b.order ? a.order < b.order : a.distance > b.distance;
    });
    JoinFlats();
}

void Stage::TakePassing() {
    constexpr float Near = 4, Low = 2.5f;
    if (_shining.empty()) return;
    // Only the first in the list is measured against, even if several shine.
    const Vector3 somebody(_places[_shining.front()->place][3]);
    // True means it stays solid. The length of the second column is the upward scale: a mesh 1.5
    // high at scale 2 counts as 3 and stays, however near. Being stable, the split keeps the order
    // by kind.
    const auto passing = std::stable_partition(_solids.begin(), _solids.end(), [&](const Item* item) {
        const Matrix4& place = _places[item->place];
        const float height = item->mesh->bounds.Size().y * glm::length(Vector3(place[1]));
        return height >= Low || glm::distance(Vector3(place[3]), somebody) >= Near;
    });
    _passing.assign(passing, _solids.end());
    _solids.erase(passing, _solids.end());
}

/// Flat things that look alike are drawn at once, unless something between them lies over the one and under the other.
void Stage::JoinFlats() {
    struct Group {
        Late late;
        Bounds cover;    // of the picture
        std::vector<std::uint32_t> indices;
    };
    PaintList& list = _flats->List();
    const auto isAlike = [&](const Late& a, const Late& b) {
        const PaintBatch &one = a.flat.batch, &other = b.flat.batch;
        // Meshes, and flats that live in another list, are never alike, so they stay on their own.
        return !a.item && !b.item && a.flat.list == &list && b.flat.list == &list &&
               a.flat.material == b.flat.material && a.flat.isBoard == b.flat.isBoard && one.kind == other.kind &&
               one.texture == other.texture && one.material == other.material;
    };
    std::vector<Group> groups;
    for (Late& late : _late) {
        // Until more is known it covers the whole picture, which keeps later flats from being
        // moved past a mesh or a foreign list.
        Group group{.late = std::move(late), .cover = {Vector3(-Math::Infinity), Vector3(Math::Infinity)}};
        if (!group.late.item && group.late.flat.list == &list) {
            const auto first = list.indices.begin() + group.late.flat.batch.firstIndex;
            // Copied, since the shared indices are cleared and written anew below.
            group.indices.assign(first, first + group.late.flat.batch.indexCount);
            group.cover = CoverOf(list, group.indices, group.late.flat.isBoard);
        }
        auto before = groups.rbegin();
        // Walks back from the newest group until one is alike or in the way. For A, B, A the
        // second A joins the first if it does not touch B, and is then drawn before B; if they
        // touch, it starts a group of its own.
        while (before != groups.rend() && !isAlike(before->late, group.late) && !before->cover.Touches(group.cover)) {
            ++before;
        }
        if (before != groups.rend() && isAlike(before->late, group.late)) {
            before->indices.insert(before->indices.end(), group.indices.begin(), group.indices.end());
            // The group now covers both, so later flats are tested against all of it.
            before->cover.Include(group.cover);
        } else {
            groups.push_back(std::move(group));
        }
    }
    _late.clear();
    list.indices.clear();
    for (Group& group : groups) {
        // Groups without indices are meshes or flats of another list, whose batch must not change.
        // For the rest, groups of 6 and 12 indices start at 0 and 6.
        if (!group.indices.empty()) {
            group.late.flat.batch.firstIndex = std::uint32_t(list.indices.size());
            group.late.flat.batch.indexCount = std::uint32_t(group.indices.size());
            list.indices.insert(list.indices.end(), group.indices.begin(), group.indices.end());
        }
        _late.push_back(std::move(group.late));
    }
}

/// The part of the picture that triangles cover; all of it if they reach behind the eye.
Bounds Stage::CoverOf(const PaintList& list, const std::vector<std::uint32_t>& indices, bool isBent) const {
    constexpr float Near = 0.1f;
    Bounds cover;
    for (const std::uint32_t index : indices) {
        const Vector3& position = list.vertices[index].position;
        const Vector3 place = _toView * Vector4(isBent ? position : Environment::Now().Bent(position), 1);
        // Dividing by a depth near zero or below would throw the point far off or mirror it.
        if (place.z < Near) return {Vector3(-Math::Infinity), Vector3(Math::Infinity)};
        // Depth is divided out: (2, 1, 4) lands at (0.5, 0.25). The projection can be left out, as
        // covers are only compared with each other.
        cover.Include({Vector2(place) / place.z, 0});
    }
    return cover;
}
