#pragma once
#include "Engine/Scene/Component.h"

/// Keeps what stands at the upper or lower edge of the screen clear of notches and system bars. It looks once.
class UIScreenSafeLayout : public Component {
public:
    static constexpr float DefaultSafeMargin = 80;    // pixels of 1080 across, on tall screens that tell of none

protected:
    void OnCreated() override { UpdateRect(); }

private:
    void UpdateRect();
    /// In units of the canvas.
    void ApplySafeMargins(float bottom, float top);

    FIELDS(Component)
};
