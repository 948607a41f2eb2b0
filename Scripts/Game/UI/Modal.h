#pragma once
#include "Plugins/TavrikTech/Utils/Claim.h"

/// What screens and scenes hold while they have the player's whole attention: the HUD and the boards in the world are
/// gone, and the player stands still.
class Modal {
public:
    Modal();

private:
    Hold _hud, _boards, _still;
};
