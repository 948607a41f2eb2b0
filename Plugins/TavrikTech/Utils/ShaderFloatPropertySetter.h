#pragma once
#include "Engine/Graphics/Renderer.h"

/// Keeps one number of a renderer's own materials at a value, whatever else changes it.
class ShaderFloatPropertySetter : public Component {
protected:
    void OnCreated() override;
    void Tick() override;

private:
    Ref<Renderer> _renderer;
    std::string _key;
    float _value = 0;
    int _keyID = 0;

    FIELDS(Component, _renderer, _key, _value)
};
