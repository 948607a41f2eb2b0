#pragma once
#include "Engine/Graphics/Renderer.h"
#include "Engine/Interface/Image.h"

/// Keeps one number of the own materials of a renderer, or else of an image, at a value, whatever else changes it.
class ShaderFloatPropertySetter : public Component {
    FIELDS(Component, _renderer, _image, _key, _value)

protected:
    void OnCreated() override;
    void Tick() override;

private:
    Ref<Renderer> _renderer;
    Ref<Image> _image;
    std::string _key;
    float _value = 0;
    int _keyID = 0;
};
