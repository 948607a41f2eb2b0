#pragma once
#include "Engine/Scene/Component.h"

/// What a screen shows, without the dark behind it: rises into its place whenever the screen opens.
class UISheet : public Component {
public:
    /// For screens whose objects stay active while they are closed.
    void Rise();

    FIELDS(Component)

protected:
    void OnCreated() override;
    void OnActivated() override { Rise(); }

private:
    float _place = 0;
};
