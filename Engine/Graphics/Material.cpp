/*
 * Keeps a material's values as short unsorted lists of property number and value, one list for
 * numbers and one for textures. Names become numbers through one list shared by the whole program,
 * so later lookups compare integers instead of text. Content and the setters both write through
 * SetValue, which keeps a property at most once in a list. The getters search the same lists and
 * fall back when they find nothing.
 */
#include "Engine/Graphics/Material.h"

#include <algorithm>

#include "Engine/Graphics/Images.h"

ASSET(Shader)
ASSET(Material)

namespace {

// Inside a function, because the constants below and static objects of other files may ask for
// numbers before a static of this file would exist.
std::vector<std::string>& PropertyNames() {
    static std::vector<std::string> names;
    return names;
}

template <class Values>
auto FindValue(Values& values, int property) {
    return std::find_if(values.begin(), values.end(), [&](const auto& value) { return value.first == property; });
}

template <class Values, class Value>
void SetValue(Values& values, int property, Value value) {
    const auto found = FindValue(values, property);
    if (found == values.end()) {
        values.emplace_back(property, std::move(value));
    } else {
        found->second = std::move(value);
    }
}

std::shared_ptr<Material> NewMaterial() {
    return std::shared_ptr<Material>(static_cast<Material*>(Material::Class().Make()));
}

}    // namespace

// The id is the name's place in the list, so names are added at the end and never removed: one
// that arrives after three others gets 3.
int ShaderProperty::Id(std::string_view name) {
    auto& names = PropertyNames();
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return int(found - names.begin());
    names.emplace_back(name);
    return int(names.size()) - 1;
}
// Throws for a number that Id never gave out.
std::string_view ShaderProperty::Name(int id) { return PropertyNames().at(std::size_t(id)); }

const int ShaderProperty::Color = Id("_Color"), ShaderProperty::Alpha = Id("_Alpha"),
          ShaderProperty::OverlayColor = Id("_OverlayColor"), ShaderProperty::MainTexture = Id("_MainTex");

void FieldOf<MaterialValues>::Read(MaterialValues& field, const Data& data, References& references) {
    for (const auto& [name, value] : data.Fields()) {
        const int property = ShaderProperty::Id(name);
        const std::string* text = value.AsText();
        Within(name, [&] {
            // A dot tells an image path from a colour: "Effects/Smoke.png" is loaded, "Sun" is
            // read as a colour.
            if (text && text->find('.') != std::string::npos) {
                SetValue(field.textures, property, Images::Load(*text));
            } else if (text) {
                Color color;
                FieldOf<Color>::Read(color, value, references);
                SetValue(field.numbers, property, Vector4(color.r, color.g, color.b, color.a));
            } else if (value.AsList()) {
                Vector4 vector;
                FieldOf<Vector4>::Read(vector, value, references);
                SetValue(field.numbers, property, vector);
            } else {
                // A plain number sits in x, where GetFloat looks: 0.5 becomes (0.5, 0, 0, 0).
                SetValue(field.numbers, property, Vector4(float(value.Number()), 0, 0, 0));
            }
        });
    }
}

Vector4 Material::GetVector(int property, Vector4 otherwise) const {
    const auto found = FindValue(values.numbers, property);
    return found == values.numbers.end() ? otherwise : found->second;
}

void Material::SetVector(int property, Vector4 value) { SetValue(values.numbers, property, value); }

::Color Material::GetColor(int property, const ::Color& otherwise) const {
    const Vector4 color = GetVector(property, {otherwise.r, otherwise.g, otherwise.b, otherwise.a});
    return {color.x, color.y, color.z, color.w};
}

std::shared_ptr<const Texture> Material::GetTexture(int property) const {
    const auto found = FindValue(values.textures, property);
    return found == values.textures.end() ? nullptr : found->second;
}

void Material::SetTexture(int property, std::shared_ptr<const Texture> texture) {
    SetValue(values.textures, property, std::move(texture));
}

void Material::SetKeyword(std::string_view keyword, bool isOn) {
    // Taking the keyword out first keeps it from standing there twice; the insertion then keeps a
    // sorted list sorted.
    std::erase(keywords, keyword);
    if (isOn) keywords.insert(std::lower_bound(keywords.begin(), keywords.end(), keyword), std::string(keyword));
}

bool Material::HasKeyword(std::string_view keyword) const {
    return std::find(keywords.begin(), keywords.end(), keyword) != keywords.end();
}

std::shared_ptr<Material> Material::Copy(const Material& original) {
    auto copy = NewMaterial();
    copy->shader = original.shader;
    // Copies the lists but shares the textures they point to; setting a value on one material
    // leaves the other alone.
    copy->values = original.values;
    copy->keywords = original.keywords;
    return copy;
}

std::shared_ptr<Material> Material::Make(Ref<Shader> shader) {
    auto material = NewMaterial();
    material->shader = std::move(shader);
    return material;
}
