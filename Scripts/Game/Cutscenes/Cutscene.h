#pragma once

/// What scripted scenes share.
class Cutscene {
public:
    /// A quiet moment: the player is free to walk, and no screen and no other scene is open.
    static bool CanStart();
};
