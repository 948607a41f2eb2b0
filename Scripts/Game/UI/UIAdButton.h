#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"

class Button;
class Text;

/// Makes the button beside it offer a film for a reward. Whoever places it says what the reward is:
///
///     _film->Placement = "Second chest";
///     _film->OnAdShown = Handler<>(this, &Harbour::OpenSecondChest);
class UIAdButton : public Component {
public:
    std::string Placement;
    std::optional<Handler<>> OnAdShown, OnAdError;

    /// Shall the player be able to use it, provided there is a film?
    bool IsInteractable() const { return _isInteractable; }
    void SetIsInteractable(bool isInteractable);
    void Refresh();

    FIELDS(Component, _errorUI, _errorText)

protected:
    void OnActivated() override { Refresh(); }
    void Tick() override;

private:
    void TryInitialize();
    Sequence ShowSequence();

    Ref<SceneObject> _errorUI;    // tells why there is no film
    Ref<Text> _errorText;

    Ref<Button> _button;
    double _lastRefresh = -Math::Infinity;
    bool _isInteractable = true;
};
