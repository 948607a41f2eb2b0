/*
 * Translates the settings of a screen effect into shader values. OnStarted sets the blur mask
 * once, and Prepare writes the rest anew at each call, so changed numbers take effect without
 * further notice. Blur, sharpening and vignette each have a keyword that is on only while their
 * amount is above 0.
 */
#include "Plugins/TavrikTech/FX/ColorGrading.h"

#include <cmath>

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Graphics/Texture.h"
#include "Plugins/TavrikTech/FX/ShaderHash.h"

COMPONENT(ColorGrading)

namespace {

const int HueCos = ShaderProperty::Id("_HueCos"), HueSin = ShaderProperty::Id("_HueSin"),
          HueVector = ShaderProperty::Id("_HueVector"), Contrast = ShaderProperty::Id("_Contrast"),
          Brightness = ShaderProperty::Id("_Brightness"), Saturation = ShaderProperty::Id("_Saturation"),
          CentralFactor = ShaderProperty::Id("_CentralFactor"), SideFactor = ShaderProperty::Id("_SideFactor"),
          BlurStrength = ShaderProperty::Id("_Blur"), Vignette = ShaderProperty::Id("_VignetteColor"),
          VignetteInside = ShaderProperty::Id("_VignetteAmount"),
          VignetteEdge = ShaderProperty::Id("_VignetteSoftness");

constexpr float GreyAxis = 0.57735f;    // each part of the direction in which a colour has no hue

}    // namespace

void ColorGrading::OnStarted() {
    // One white texel, shared by all instances, stands for a mask that lets the blur work
    // everywhere.
    static const auto white =
        std::make_shared<Texture>(Texture{.width = 1, .height = 1, .pixels = {255, 255, 255, 255}});
    Material->SetTexture(ShaderHash::MaskTex, BlurMask ? BlurMask->GetTexture() : white);
}

const Material* ColorGrading::Prepare() {
    if (!Material) return nullptr;
    ::Material& to = *Material;
    const Color& tint = Main.Color;
    to.SetVector(ShaderProperty::Color, Vector4(tint.r, tint.g, tint.b, tint.a) * Main.ColorIntensity);
    const float hue = glm::radians(float(Main.Hue));
    to.SetFloat(HueCos, std::cos(hue));
    to.SetFloat(HueSin, std::sin(hue));
    // The hue turns colours about the grey axis, and this is the 1 - cos part of that rotation. At
    // 90 degrees each component is 0.57735, at 0 it vanishes.
    to.SetVector(HueVector, Vector4(Vector3((1 - std::cos(hue)) * GreyAxis), 0));
    to.SetFloat(Contrast, Main.Contrast + 1);
    to.SetFloat(Brightness, Main.Brightness * 0.5f + 0.5f);
    to.SetFloat(Saturation, Main.Saturation + 1);

    to.SetKeyword("BLUR", Blur > 0);
    if (Blur > 0) to.SetFloat(BlurStrength, Blur);
    to.SetKeyword("SHARPEN", Sharpness > 0);
    if (Sharpness > 0) {
        // The centre less four sides stays 1: a Sharpness of 0.5 gives 2.6 and 0.4.
        to.SetFloat(CentralFactor, Sharpness * 3.2f + 1);
        to.SetFloat(SideFactor, Sharpness * 0.8f);
    }
    const bool hasVignette = VignetteAmount > 0;
    to.SetKeyword("VIGNETTE", hasVignette);
    if (hasVignette) to.SetColor(Vignette, VignetteColor);
    to.SetFloat(VignetteInside, hasVignette ? 1 - VignetteAmount : 1);
    // An amount of 0.3 with a softness of 0.1 puts the inside at 0.7 and the edge at 0.6. Without
    // a vignette they are 1 and 0.999, so the two still differ.
    to.SetFloat(VignetteEdge, hasVignette ? 1 - VignetteSoftness - VignetteAmount : 0.999f);
    return &to;
}
