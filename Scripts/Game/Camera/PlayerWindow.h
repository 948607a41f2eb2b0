#pragma once
#include <vector>

#include "Engine/Scene/Component.h"

class Renderer;

/// Opens a soft window in what hides the player from the camera rig beside it.
class PlayerWindow : public Component {
protected:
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
