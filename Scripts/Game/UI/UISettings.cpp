/*
 * Ties the toggles and links of the settings screen to the game's settings. Creation fetches the
 * settings and attaches the listeners once; from then on a toggle writes its change straight
 * through, and each activation copies the stored values back into the toggles.
 */
#include "Scripts/Game/UI/UISettings.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Settings.h"
#include "Scripts/Meta/LegalConstants.h"
#include "Scripts/VersionInfos.h"

COMPONENT(UISettings)

void UISettings::OnCreated() {
    _settings = Game::Instance().Settings();
    _audioToggle->changed.Add(this, [this](bool isOn) { _settings->SetSounds(isOn, true); });
    _hapticsToggle->changed.Add(this, [this](bool isOn) { _settings->SetHaptic(isOn); });
    for (std::size_t i = 0; i < _graphicsToggles.size(); ++i) {
        _graphicsToggles[i]->changed.Add(this, [this, type = Settings::GraphicsTypes(i)](bool isOn) {
            // A toggle that goes off reports too; only the one that goes on names the new choice.
            if (isOn) _settings->SetGraphics(type);
        });
    }
    _versionText->SetText("Version " + VersionInfos::Version());
    _termsOfServiceText->clicked.Add(this, [] { Application::Open(LegalConstants::TermsOfServiceUrl()); });
    _privacyPolicyText->clicked.Add(this, [] { Application::Open(LegalConstants::PrivacyPolicyUrl()); });
}

void UISettings::OnActivated() {
    _modal.emplace();
    _audioToggle->SetOn(_settings->UseSounds());
    _hapticsToggle->SetOn(_settings->UseHaptics());
    for (std::size_t i = 0; i < _graphicsToggles.size(); ++i) {
        // The flag serves as an index: false turns on toggle 0, true toggle 1.
        _graphicsToggles[i]->SetOn(i == std::size_t(_settings->UseHdGraphics()));
    }
}
