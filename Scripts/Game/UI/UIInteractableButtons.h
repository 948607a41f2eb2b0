#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"

class Button;
class Image;
class Sprite;
class Text;

/// What the player can do here and now: a button with an action, and beside it one for a film that earns something.
/// Whoever offers an action takes it back by the same name:
///
///     buttons.SetNormalButton(_icon, "LEAVE ISLAND", {this, &ShipInteractable::LeaveIsland});
///     buttons.ResetNormalButton({this, &ShipInteractable::LeaveIsland});
///
/// All share the one button. The last offer is seen, but a click does everything that has not been taken back.
class UIInteractableButtons : public Component {
public:
    using Action = Handler<>;

    void SetNormalButton(const Ref<Sprite>& icon, const std::string& text, const Action& onClick);
    void ResetNormalButton(const Action& onClick);
    void SetAdsButton(const Ref<Sprite>& icon, const std::string& text, const Action& onClick);
    void ResetAdsButton(const Action& onClick);
    /// Takes nothing back.
    void Hide();

    FIELDS(Component, _normalButton, _normalButtonImage, _normalButtonText, _adsButton, _adsButtonImage,
           _adsButtonBorderImage, _adsButtonIconImage, _adsButtonText, _adsNotAvailableUI, _adsNotAvailableText)

protected:
    void Tick() override;

private:
    Ref<Button> _normalButton;
    Ref<Image> _normalButtonImage;
    Ref<Text> _normalButtonText;

    Ref<Button> _adsButton;
    Ref<Image> _adsButtonImage, _adsButtonBorderImage, _adsButtonIconImage;
    Ref<Text> _adsButtonText;
    Ref<SceneObject> _adsNotAvailableUI;    // tells why there is no film
    Ref<Text> _adsNotAvailableText;

    double _lastRefresh = -Math::Infinity;
};
