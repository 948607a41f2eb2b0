#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class Button;
class Settings;
class Text;
class Toggle;

/// Where the player changes the settings. Each change is in force at once.
class UISettings : public Component {
    FIELDS(Component, _audioToggle, _hapticsToggle, _graphicsToggles, _versionText, _termsOfServiceText,
           _privacyPolicyText)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override { _modal.reset(); }

private:
    Ref<Toggle> _audioToggle, _hapticsToggle;
    std::vector<Ref<Toggle>> _graphicsToggles;    // in the order of Settings::GraphicsTypes
    Ref<Text> _versionText;
    Ref<Button> _termsOfServiceText, _privacyPolicyText;

    Ref<Settings> _settings;
    std::optional<Modal> _modal;
};
