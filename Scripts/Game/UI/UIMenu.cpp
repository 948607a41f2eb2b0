/*
 * Holds a Modal from activation to deactivation and raises the child sheet, if there is one.
 */
#include "Scripts/Game/UI/UIMenu.h"

#include "Scripts/Game/UI/UISheet.h"

COMPONENT(UIMenu)

void UIMenu::OnActivated() {
    UICanvas::OnActivated();
    _modal.emplace();
    if (const auto sheet = GetInChildren<UISheet>()) sheet->Rise();
}

void UIMenu::OnDeactivated() {
    UICanvas::OnDeactivated();
    _modal.reset();
}
