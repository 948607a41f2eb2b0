#include "Scripts/Game/UI/UIEnergyBar.h"

#include "Engine/Interface/Image.h"

COMPONENT(UIEnergyBar)

namespace {

struct Band {
    float upTo;
    Color color;
};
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
    _bar->SetOffsetMax({std::max((max - 2) * _initialWidth / 2, 0.0f), _bar->OffsetMax().y});
    const float width = _bar->Width();
    std::size_t count = 0;
    for (; float(count) < max - 1; ++count) {
        Rect& separator = GetSeparator(count);
        separator.SetAnchoredPosition({width * float(count + 1) / max, separator.AnchoredPosition().y});
    }
    HideSeparatorsFrom(count);
    Refresh();
}

void UIEnergyBar::Refresh() { _fillImage->SetFillAmount(_value / _max); }

Rect& UIEnergyBar::GetSeparator(std::size_t index) {
    while (_separators.size() <= index) {
        _separators.emplace_back(Instantiate(*_separatorTemplate, _separatorTemplate->sceneObject().Parent().Get()));
    }
    _separators[index]->sceneObject().SetActive(true);
    return *_separators[index];
}

void UIEnergyBar::HideSeparatorsFrom(std::size_t index) {
    for (; index < _separators.size(); ++index) _separators[index]->sceneObject().SetActive(false);
}
