/*
 * Puts the mesh's box into the world; without a mesh it is a default box.
 */
#include "Engine/Graphics/MeshRenderer.h"

COMPONENT(MeshRenderer)

Bounds MeshRenderer::WorldBounds() const { return _mesh ? _mesh->bounds.Transformed(sceneObject().World()) : Bounds(); }
