#pragma once

/// What screens do to the game while they have the player's whole attention: the HUD goes, and the player stands still.
namespace Modal {

void Begin();
/// Does nothing while the game is taken down.
void End();

}    // namespace Modal
