#pragma once
#include "Engine/Graphics/Mesh.h"
#include "Engine/Graphics/Renderer.h"

/// Shows triangles made by code.
class MeshRenderer : public Renderer {
public:
    const std::shared_ptr<const Mesh>& GetMesh() const { return _mesh; }
    /// A mesh never changes once it is shown: set another.
    void SetMesh(std::shared_ptr<const Mesh> mesh) { _mesh = std::move(mesh); }
    Bounds WorldBounds() const override;

    FIELDS(Renderer)

private:
    std::shared_ptr<const Mesh> _mesh;
};
