#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scene/Asset.h"

struct Texture;

/// How surfaces are painted: the program Content/Shaders/<program>.glsl, and how it covers what is behind.
class Shader : public Asset {
public:
    const std::string& Program() const { return program; }
    bool IsTransparent() const { return isTransparent; }

    FIELDS(Asset, program, isTransparent)

private:
    std::string program = "Surface";
    bool isTransparent = false;
};

/// Numbers that stand for the names of material values: "_Alpha", "_Color".
namespace ShaderProperty {
int Id(std::string_view name);
std::string_view Name(int id);
extern const int Color, Alpha, OverlayColor, MainTexture;
}    // namespace ShaderProperty

/// The values of a material, by property. Absent ones are the shader's own business.
struct MaterialValues {
    std::vector<std::pair<int, Vector4>> numbers;
    std::vector<std::pair<int, std::shared_ptr<const Texture>>> textures;
};
/// { "_Alpha": 0.5, "_Color": "Sun", "_MainTex": "Effects/Smoke.png" }
template <>
struct FieldOf<MaterialValues> : PlainField<MaterialValues> {
    static void Read(MaterialValues& field, const Data& data, References&);
    static Data Write(const MaterialValues&) { return {}; }
};

/// A shader and its values. Renderers share it: a change shows on all of them. Renderer::Materials gives one its own.
class Material : public Asset {
public:
    const Ref<Shader>& GetShader() const { return shader; }
    /// The values stay.
    void SetShader(Ref<Shader> newShader) { shader = std::move(newShader); }

    float GetFloat(int property, float otherwise = 0) const { return GetVector(property, Vector4(otherwise)).x; }
    void SetFloat(int property, float value) { SetVector(property, Vector4(value, 0, 0, 0)); }
    ::Color GetColor(int property, const ::Color& otherwise = {}) const;
    void SetColor(int property, const ::Color& value) { SetVector(property, {value.r, value.g, value.b, value.a}); }
    Vector4 GetVector(int property, Vector4 otherwise = Vector4(0)) const;
    void SetVector(int property, Vector4 value);
    std::shared_ptr<const Texture> GetTexture(int property) const;
    void SetTexture(int property, std::shared_ptr<const Texture> texture);

    /// The main colour, "_Color".
    ::Color Color() const { return GetColor(ShaderProperty::Color); }
    void SetColor(const ::Color& value) { SetColor(ShaderProperty::Color, value); }

    // Switches parts of a shader on: "BLUR".
    void SetKeyword(std::string_view keyword, bool isOn);
    bool HasKeyword(std::string_view keyword) const;
    const std::vector<std::string>& Keywords() const { return keywords; }
    const MaterialValues& Values() const { return values; }

    /// A new one with the same shader and values, for as long as somebody holds it.
    static std::shared_ptr<Material> Copy(const Material& original);
    static std::shared_ptr<Material> Make(Ref<Shader> shader);

    FIELDS(Asset, shader, values, keywords)

private:
    Ref<Shader> shader;
    MaterialValues values;
    std::vector<std::string> keywords;
};
