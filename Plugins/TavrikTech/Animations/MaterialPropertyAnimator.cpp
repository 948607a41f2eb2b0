/*
 * Moves one number of the image's material a step closer to its goal each frame. The component
 * rests disabled between fades: FadeFloat wakes it, and LateTick puts it back to sleep.
 */
#include "Plugins/TavrikTech/Animations/MaterialPropertyAnimator.h"

#include "Engine/Graphics/Material.h"
#include "Engine/Interface/Image.h"
#include "Engine/Time/Time.h"

COMPONENT(MaterialPropertyAnimator, {.needs = {&Image::Class()}})

void MaterialPropertyAnimator::OnCreated() {
    _propertyID = ShaderProperty::Id(_propertyName);
    SetEnabled(false);
}

void MaterialPropertyAnimator::FadeFloat(float target) {
    _targetFloat = target;
    SetEnabled(true);
}

void MaterialPropertyAnimator::LateTick() {
    Material& material = *Get<Image>()->Material();
    const float value = Math::MoveTowards(material.GetFloat(_propertyID), _targetFloat, _fadeSpeed * Time::Delta());
    material.SetFloat(_propertyID, value);
    // MoveTowards ends exactly on the goal, never past it, so testing floats for equality works
    // here.
    if (value == _targetFloat) SetEnabled(false);
}
