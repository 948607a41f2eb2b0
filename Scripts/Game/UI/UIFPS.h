#pragma once
#include "Engine/Scene/Component.h"

class Text;

/// The label beside it shows how many frames a second the game makes. Players do not see it.
class UIFPS : public Component {
public:
    float UpdateInterval = 0.5f;    // seconds of game time

    FIELDS(Component, UpdateInterval)

protected:
    void OnStarted() override;
    void Tick() override;

private:
    void Show(float rate);

    float _accum = 0;
    int _frames = 0;
    float _timeleft = 0;
    Ref<Text> _fpsText;
};
