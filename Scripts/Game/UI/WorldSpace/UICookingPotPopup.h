#pragma once
#include "Scripts/Game/UI/CountingNumber.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

class CookingPotInteractable;
class Text;

/// How many meals a cooking pot has.
class UICookingPotPopup : public UIWorldspacePopup {
public:
    /// Once, when the pot's island is made.
    void Initialize(const CookingPotInteractable& target);
    void Refresh();

    FIELDS(UIWorldspacePopup, _text)

private:
    void Show(int count);

    Ref<Text> _text;

    Ref<const CookingPotInteractable> _target;
    CountingNumber _count{*this, &UICookingPotPopup::Show};
};
