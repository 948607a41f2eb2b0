/*
 * Looks up the numbers of shader properties once, when the program starts, so that code such as
 * ColorGrading can address material values without passing strings around. Being inline, each
 * constant is one object for the whole program, however many files include it. The compiler can't
 * check the strings: each must match a shader's own spelling.
 */
#pragma once
#include "Engine/Graphics/Material.h"

/// The values that the game's shaders know, by number.
namespace ShaderHash {

inline const int Alpha = ShaderProperty::Id("_Alpha");
inline const int Grayscale = ShaderProperty::Id("_Grayscale");
inline const int Intensity = ShaderProperty::Id("_Intensity");
inline const int MaskTex = ShaderProperty::Id("_MaskTex");
inline const int MainTex = ShaderProperty::Id("_MainTex");
inline const int Mode = ShaderProperty::Id("_Mode");
inline const int OverlayColor = ShaderProperty::Id("_OverlayColor");
inline const int Position = ShaderProperty::Id("_Position");
inline const int Ramp = ShaderProperty::Id("_Ramp");
inline const int Radius = ShaderProperty::Id("_Radius");
inline const int RimColor = ShaderProperty::Id("_RimColor");
inline const int RimFade = ShaderProperty::Id("_RimFade");
inline const int Tint = ShaderProperty::Id("_Tint");
inline const int TintColor = ShaderProperty::Id("_TintColor");
inline const int DstBlend = ShaderProperty::Id("_DstBlend");
inline const int SrcBlend = ShaderProperty::Id("_SrcBlend");
inline const int ZWrite = ShaderProperty::Id("_ZWrite");

}    // namespace ShaderHash
