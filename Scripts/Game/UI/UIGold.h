#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/CountingNumber.h"

class Button;
class Text;

/// The player's gold, which counts up and down to each new sum.
class UIGold : public Component {
public:
    void Refresh(int count, bool isInstant);

    /// Leads to the shop; only at home.
    bool DisplayPlusButton() const { return _plusImage->IsActiveSelf(); }
    void SetDisplayPlusButton(bool isDisplayed);

    FIELDS(Component, _countText, _plusImage, _plusButton)

private:
    void Show(int count);

    Ref<Text> _countText;
    Ref<SceneObject> _plusImage;
    Ref<Button> _plusButton;

    CountingNumber _count{*this, &UIGold::Show};
};
