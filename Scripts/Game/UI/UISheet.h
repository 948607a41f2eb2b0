#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Tween.h"

/// What a screen shows, without the dark behind it: rises into its place whenever the screen opens.
class UISheet : public Component {
public:
    /// For screens whose objects stay active while they are closed.
    void Rise();

    FIELDS(Component)

protected:
    void OnActivated() override { Rise(); }

private:
    Tween _rising;
    float _place = 0;    // where that ends
};
