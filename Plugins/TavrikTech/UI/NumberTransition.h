#pragma once
#include "Engine/Core/Curve.h"
#include "Engine/Scene/Component.h"

class Text;

/// Lets the number in the text beside it count up or down to a new one.
class NumberTransition : public Component {
public:
    Curve Speed{{{0, 0}, {0.5f, 1}}};    // seconds to the part of the way

    /// Goes on from what is shown at this moment. Does nothing while switched off.
    void Change(float value);

    FIELDS(Component, Speed)
    OPERATIONS(Change)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Sequence CountSequence(float end);

    Ref<Text> _text;
    float _number = 0;    // with its fraction, which the text leaves out
    SequenceHandle _counting;
};
