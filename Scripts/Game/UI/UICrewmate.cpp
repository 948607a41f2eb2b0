#include "Scripts/Game/UI/UICrewmate.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"

COMPONENT(UICrewmate)

void UICrewmate::OnCreated() { _upgradeButton->clicked.Add(this, &UICrewmate::Refresh); }

/// Everybody is as fast and as strong as the others for now, so the numbers are the same for all.
void UICrewmate::Refresh() {
    constexpr const char* Strength = "100%\n<color=green>+20%";
    _nameText->SetText(_crewmateAI->sceneObject().Name());
    _levelText->SetText("1");
    _hungerImage->SetColor(Color::Mix(_hungerMinColor, _hungerMaxColor, std::clamp(TheCrew().Energy(), 0.0f, 1.0f)));
    _speedText->SetText(Strength);
    _capacityText->SetText(Strength);
    _upgradeButton->SetInteractable(true);
    _upgradeCostText->SetText("100");
}
