/*
 * Shows energy that is counted in stages. The fill is the value's share of the maximum, while the
 * colour depends on the value alone; a new maximum also sets the width and the separators.
 */
#include "Scripts/Game/UI/UIEnergyBar.h"

#include "Engine/Interface/Image.h"
#include "Engine/Interface/Rect.h"

COMPONENT(UIEnergyBar)

namespace {

struct Band {
    float upTo;
    Color color;
};
// Sorted by limit, since the first match wins: 0.25 is still in the first band, 1.5 in the third.
constexpr Band Bands[]{
    {0.25f, {1, 0.58f, 0, 1}}, {1, {0.38f, 1, 0, 1}}, {2, {0, 1, 0.69f, 1}}, {Math::Infinity, {0, 0.77f, 1, 1}}};

}    // namespace

void UIEnergyBar::OnCreated() {
    _initialWidth = _bar->Width();
    _separatorTemplate->sceneObject().SetActive(false);
    SetValue(_value);
}

void UIEnergyBar::SetValue(float value) {
    _value = value;
    const auto band = std::find_if(std::begin(Bands), std::end(Bands), [&](const Band& b) { return value <= b.upTo; });
    _fillImage->SetColor(band->color);
    _glowCircleImage->SetColor(band->color);
    Refresh();
}

void UIEnergyBar::SetMax(float max) {
    _max = max;
    // With a first width of 200, a maximum of 3 adds 100; up to 2 nothing is added.
    _bar->SetOffsetMax({std::max((max - 2) * _initialWidth / 2, 0.0f), _bar->OffsetMax().y});
    const float width = _bar->Width();
    std::size_t count = 0;
    // One fewer than there are stages: a maximum of 3 puts them at one and two thirds of the
    // width.
    for (; float(count) < max - 1; ++count) {
        Rect& separator = _separators.Show(count, _separatorTemplate);
        separator.SetAnchoredPosition({width * float(count + 1) / max, separator.AnchoredPosition().y});
    }
    _separators.HideFrom(count);
    Refresh();
}

void UIEnergyBar::Refresh() { _fillImage->SetFillAmount(_value / _max); }
