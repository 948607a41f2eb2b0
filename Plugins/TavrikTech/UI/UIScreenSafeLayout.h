#pragma once
#include "Engine/Scene/Component.h"

/// Keeps what stands at the upper or lower edge of the screen clear of notches and system bars. When the
/// screen changes its shape, it makes up for the difference.
class UIScreenSafeLayout : public Component {
public:
    /// In pixels, on tall screens that tell of none; less on those with fewer than 1080 across.
    static constexpr float DefaultSafeMargin = 80;

    FIELDS(Component)

protected:
    void OnCreated() override;

private:
    void UpdateRect();
    /// How much wider they get, in units of the canvas.
    void ApplySafeMargins(float bottom, float top);

    float _bottom = 0, _top = 0;
};
