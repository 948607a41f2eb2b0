/*
 * Looks up the ID of the property once, then writes the value to the materials in each Tick. A
 * renderer goes before an image.
 */
#include "Plugins/TavrikTech/Utils/ShaderFloatPropertySetter.h"

#include "Engine/Core/Log.h"

COMPONENT(ShaderFloatPropertySetter)

void ShaderFloatPropertySetter::OnCreated() {
    if (_key.empty()) {
        SetEnabled(false);
    } else {
        _keyID = ShaderProperty::Id(_key);
    }
}

void ShaderFloatPropertySetter::Tick() {
    if (_renderer) {
        for (const auto& material : _renderer->Materials()) material->SetFloat(_keyID, _value);
    } else if (_image) {
        _image->Material()->SetFloat(_keyID, _value);
    } else {
        Log::Warning("There is nothing to set " + _key + " on", this);
        // Keeps the warning from coming again with every Tick.
        SetEnabled(false);
    }
}
