#include "Plugins/TavrikTech/UI/UIPoolableImage.h"

#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Image.h"

COMPONENT(UIPoolableImage, {.needs = {&::Image::Class()}})

void UIPoolableImage::OnCreated() {
    _image = Get<::Image>();
    _originalColor = _image->Color();
}

void UIPoolableImage::OnUnspawn() {
    PoolableBehaviour::OnUnspawn();
    if (_image) _image->SetColor(_originalColor);    // one that was never used has not looked for it yet
}

Vector3 UIPoolableImage::GetScreenPosition(Vector3 worldPosition) { return Camera::Main()->ToScreen(worldPosition); }
