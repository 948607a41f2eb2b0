#pragma once
#include "Engine/Scene/Component.h"

class Renderer;

/// Shows and hides a character's model, at once or with a short fade. Sits on the model.
class CharacterFX : public Component {
public:
    static constexpr float FadeAnimationDuration = 0.15f;

    /// Also while it still fades there.
    bool IsVisible() const { return _isVisible; }
    void SetIsVisible(bool isVisible);
    /// The handle ends with the fade; if there is nothing to fade, it is that of the one before.
    SequenceHandle FadeVisible(bool isVisible);

    FIELDS(Component)

protected:
    void OnCreated() override;

private:
    Sequence FadeSequence(bool isVisible);
    void Paint(bool isOpaque, float alpha);

    std::vector<Ref<Renderer>> _renderers;
    bool _isVisible = true;
    SequenceHandle _fade;
};
