/*
 * Makes the image transparent, and in each late tick gives the materials of the renderers below it
 * a matrix that takes points of the world into the window.
 */
#include "Plugins/TavrikTech/UI/UIMask3D.h"

#include <glm/gtc/matrix_transform.hpp>

#include "Engine/Graphics/Renderer.h"
#include "Engine/Interface/Image.h"

COMPONENT(UIMask3D, {.needs = {&Image::Class()}})

namespace {
const int MaskRows[]{ShaderProperty::Id("_MaskX"), ShaderProperty::Id("_MaskY"), ShaderProperty::Id("_MaskZ")};
}

void UIMask3D::MaskChildren() const {
    Image& image = *Get<Image>();
    image.SetColor({0, 0, 0, 0});
    const Area window = image.Area().Local();
    Matrix4 fromWindow = glm::translate(sceneObject().World(), Vector3(window.Center(), 0));
    // Half the size, so that the window's edges lie at -1 and 1 from its centre.
    fromWindow = glm::scale(fromWindow, Vector3(window.Size() * 0.5f, 1));
    // glm keeps columns, so only after the transpose is rows[i] a row of the inverse. Its dot
    // product with (x, y, z, 1) is one coordinate of the point in the window.
    const Matrix4 rows = glm::transpose(glm::inverse(fromWindow));
    for (Renderer* renderer : AllInChildren<Renderer>(true)) {
        for (const auto& material : renderer->Materials()) {
            if (!material) continue;
            if (!material->HasKeyword("MASKED")) material->SetKeyword("MASKED", true);
            for (int i = 0; i < 3; ++i) material->SetVector(MaskRows[i], rows[i]);
        }
    }
}
