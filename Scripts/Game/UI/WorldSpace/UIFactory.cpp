/*
 * Shows the recipe, stock and progress of the IUIFactoryTarget found among its parents. Initialize
 * sets the icons once and lets Refresh work, which then updates the bar and the numbers. While the
 * popup is active, the recipe's items are registered with the player's counters in UIItems, and
 * deactivation takes the same registrations back.
 */
#include "Scripts/Game/UI/WorldSpace/UIFactory.h"

#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Plugins/TavrikTech/Utils/RichTextBuilder.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Scripts/Game/UI/WorldSpace/IUIFactoryTarget.h"

COMPONENT(UIFactory)
COMPONENT(UIForgePopup)

namespace {

constexpr Color ErrorTextColor{1, 0, 0, 1};

}    // namespace

void UIFactory::OnCreated() {
    // Activation and deactivation both read the target, so it has to be found before either of
    // them runs.
    _target = GetInParents<IUIFactoryTarget>(true);
    UIWorldspacePopup::OnCreated();
    // The inputs use this colour too. At least one output text must exist, since at() throws on an
    // empty list.
    _defaultTextColor = _outputTexts.at(0)->Color();
}

void UIFactory::Initialize() {
    const auto showIcons = [](const auto& items, const auto& images) {
        // A recipe with more items than images throws here, while surplus images are left
        // untouched.
        for (std::size_t i = 0; i < items.size(); ++i) images.at(i)->SetSprite(items[i].Data()->Icon());
    };
    showIcons(_target->CraftIn(), _inputImages);
    showIcons(_target->CraftOut(), _outputImages);
    _initialized = true;
}

void UIFactory::Refresh() {
    // Activation calls this too, possibly before Initialize; then the numbers wait for a later
    // call.
    if (!IsEnabled() || !_initialized) return;
    _progressBar->SetFillAmount(_target->Progress());

    // This is decided for the whole recipe, so one missing ingredient turns the stock numbers of
    // all inputs red. The amounts behind the slash keep the text's own colour.
    const Color in = _target->CanMakeOneRecipe() ? _defaultTextColor : ErrorTextColor;
    for (std::size_t i = 0; i < _target->CraftIn().size(); ++i) {
        const DataCount<ItemData>& item = _target->CraftIn()[i];
        RichTextBuilder text;
        text.Color(Int32Extender::ToShortString(_target->ItemsIn().GetDataCount(item.Data())), in);
        text.Append(" / ").Append(Int32Extender::ToShortString(item.Count()));
        _inputTexts.at(i)->SetText(text.ToString());
    }
    const Color out = _target->OutFull() ? ErrorTextColor : _defaultTextColor;
    for (std::size_t i = 0; i < _target->CraftOut().size(); ++i) {
        const int count = _target->ItemsOut().GetDataCount(_target->CraftOut()[i].Data());
        _outputTexts.at(i)->SetText(RichTextBuilder().Color(Int32Extender::ToShortString(count), out).ToString());
    }
}

void UIFactory::OnActivated() {
    UIWorldspacePopup::OnActivated();
    UIItems& counters = *GameUI::Instance().Items();
    for (const auto& item : _target->CraftIn()) counters.RegisterShow(item.Data());
    for (const auto& item : _target->CraftOut()) counters.RegisterShow(item.Data());
    Refresh();
}

void UIFactory::OnDeactivated() {
    UIWorldspacePopup::OnDeactivated();
    // GameUI may already be gone when the scene is torn down.
    if (!GameUI::HasInstance()) return;
    UIItems& counters = *GameUI::Instance().Items();
    // The recipe is read again here, so it must still hold the items registered on activation, or
    // their counters would stay up.
    for (const auto& item : _target->CraftIn()) counters.UnregisterShow(item.Data());
    for (const auto& item : _target->CraftOut()) counters.UnregisterShow(item.Data());
}
