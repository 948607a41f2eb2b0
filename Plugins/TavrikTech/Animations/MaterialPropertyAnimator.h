#pragma once
#include "Engine/Scene/Component.h"

/// Fades one number of the own material of the image beside it: how full a bottle is, how far a picture has dissolved.
class MaterialPropertyAnimator : public Component {
public:
    /// Evenly, from what it is now. Another call on the way changes the goal.
    void FadeFloat(float target);

    FIELDS(Component, _fadeSpeed, _propertyName)
    OPERATIONS(FadeFloat)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    float _fadeSpeed = 1;    // a second
    std::string _propertyName;

    int _propertyID = 0;
    float _targetFloat = 0;
};
