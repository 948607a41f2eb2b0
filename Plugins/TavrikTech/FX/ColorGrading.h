#pragma once
#include "Engine/Core/Math.h"
#include "Engine/Graphics/ScreenEffect.h"

class Sprite;

/// Changes the colours of what the camera beside it has drawn.
class ColorGrading : public ScreenEffect {
public:
    struct MainModule {
        ::Color Color;
        float ColorIntensity = 1;
        int Hue = 0;    // degrees
        float Contrast = 0, Brightness = 0, Saturation = 0;
        FIELDS(Record, Color, ColorIntensity, Hue, Contrast, Brightness, Saturation)
    };

    MainModule Main;
    // Each works if above 0.
    float Sharpness = 0, Blur = 0, VignetteAmount = 0;
    Ref<Sprite> BlurMask;    // white where it blurs; everywhere unless set
    Color VignetteColor{0, 0, 0, 1};
    float VignetteSoftness = 0.0001f;
    Ref<::Material> Material;

    const ::Material* Prepare() override;

    FIELDS(ScreenEffect, Main, Sharpness, Blur, BlurMask, VignetteColor, VignetteAmount, VignetteSoftness, Material)

protected:
    void OnStarted() override;
};
