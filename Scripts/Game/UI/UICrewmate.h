#pragma once
#include "Engine/Scene/Component.h"

class Button;
class CrewmateAI;
class Image;
class Text;

/// Tells how one of the crew is doing.
class UICrewmate : public Component {
public:
    /// Shows only with the next refresh.
    void SetCrewmateAI(const Ref<::CrewmateAI>& ai) { _crewmateAI = ai; }
    void Refresh();

    FIELDS(Component, _nameText, _levelText, _hungerImage, _hungerMinColor, _hungerMaxColor, _speedText, _capacityText,
           _upgradeButton, _upgradeCostText)

protected:
    void OnCreated() override;

private:
    Ref<Text> _nameText, _levelText;
    Ref<Image> _hungerImage;
    Color _hungerMinColor, _hungerMaxColor;    // without energy, and from the first stage on
    Ref<Text> _speedText, _capacityText;
    Ref<Button> _upgradeButton;
    Ref<Text> _upgradeCostText;

    Ref<::CrewmateAI> _crewmateAI;
};
