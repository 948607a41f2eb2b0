#pragma once
#include <vector>

#include "Engine/Scene/Component.h"

class Renderer;

/// Lets the camera rig beside it follow the player, and opens a soft window in what hides the player from it.
class GameCamera : public Component {
protected:
    void OnStarted() override;
    void LateTick() override;

private:
    struct Veil {
        Ref<Renderer> renderer;
        float openness;
    };

    void FindVeils();
    bool Hides(const Renderer& renderer) const;
    static void Paint(Renderer& renderer, float openness);

    std::vector<Veil> _veils;    // what has a window now

    FIELDS(Component)
};
