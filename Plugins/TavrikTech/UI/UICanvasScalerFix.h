#pragma once
#include "Engine/Scene/Component.h"

/// Lets a canvas keep its reference's width on tall phones, and its height on all other screens.
class UICanvasScalerFix : public Component {
public:
    static constexpr float ScreenRatioThreshold = 1.7877778f;    // of height to width: taller than 16:9
    static bool IsScreenTall();

    FIELDS(Component)

protected:
    void OnCreated() override;

private:
    void Fix();
};
