#pragma once
#include <map>
#include <memory>
#include <tuple>
#include <vector>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Draw/Flats.h"
#include "Engine/Graphics/Land/LandShape.h"

class Land;
class PaintLayer;
class Renderer;
struct ModelShape;

/// What one eye sees: a camera, or the sun, which sees only what casts shadows.
class Stage {
public:
    /// A mesh in one place.
    struct Item {
        const Mesh* mesh;
        const Material* material;
        std::uint32_t place, joints;    // among Places(); one matrix unless the mesh has joints
        std::uint32_t kind;             // the same for those that are drawn alike
        Color tint, overlay;
        float distance;
        int order;
        bool isTransparent, receivesShadow, shinesThrough, isAfloat;
    };
    /// Transparent things are drawn one after the other, the farthest first.
    struct Late {
        int order;
        float distance;
        const Item* item;
        Flat flat;
    };
    struct Ground {
        const Land* land;
        std::vector<const LandChunk*> chunks;
    };

    Stage(const Frustum& view, unsigned mask, const Matrix4& toView, bool isSun);

    /// The canvases that stand in the world.
    void Add(const std::vector<const PaintLayer*>& canvases);
    /// Puts all in the order of drawing, when nothing more is added.
    void Sort();

    /// Is any of this box in the view, as the world is bent?
    bool Sees(const Bounds& box) const;
    /// Along the view.
    float DistanceTo(Vector3 point) const { return (_toView * Vector4(point, 1)).z; }
    bool IsEmpty() const { return _items.empty() && _late.empty() && _grounds.empty(); }
    const std::vector<Matrix4>& Places() const { return _places; }
    /// Opaque ones, alike ones together.
    const std::vector<const Item*>& Solids() const { return _solids; }
    /// Opaque too: who shines through what hides them.
    const std::vector<const Item*>& Shining() const { return _shining; }
    /// And what is near them, but too low to hide them: a bush, a friend, something that flies past.
    const std::vector<const Item*>& Passing() const { return _passing; }
    /// Those at sea, which it reflects.
    const std::vector<const Item*>& Afloat() const { return _afloat; }
    const std::vector<Late>& Lates() const { return _late; }
    const std::vector<Ground>& Grounds() const { return _grounds; }

private:
    void Add(const Renderer& renderer, Vector3 center);
    const Mesh& MeshOf(const ModelShape& shape, Vector3 center) const;
    void AddMesh(const Renderer& renderer, const Mesh& mesh, const Matrix4* places, std::size_t count);
    void AddFootShade(Vector3 feet);
    void AddParticles(const class ParticleSystem& system);
    void AddFlat(Flat flat, Vector3 center, int order);
    void AddGround(const Land& land);
    /// From among the solid ones.
    void TakePassing();
    void JoinFlats();
    Bounds CoverOf(const PaintList& list, const std::vector<std::uint32_t>& indices, bool isBent) const;

    Frustum _view;
    Matrix4 _toView;
    unsigned _mask;
    bool _isSun;
    std::vector<Matrix4> _places;
    std::vector<Item> _items;
    std::map<std::tuple<const Mesh*, const Material*, bool>, std::uint32_t> _kinds;
    std::vector<const Item*> _solids, _shining, _passing, _afloat;
    std::vector<Late> _late;
    std::vector<Ground> _grounds;
    std::vector<std::shared_ptr<const ModelShape>> _shapes;
    std::unique_ptr<Flats> _flats;
};
