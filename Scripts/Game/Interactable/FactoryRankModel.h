#pragma once
#include "Engine/Scene/Component.h"

class Animator;

/// How a factory looks at one rank of its card, and how much room it has.
class FactoryRankModel : public Component {
public:
    /// For so many recipes' worth of everything.
    int MaxOutputs() const { return _maxOutputs; }
    /// Moves while somebody works; may be empty.
    const Ref<::Animator>& Animator() const { return _animator; }

    FIELDS(Component, _maxOutputs, _animator)

private:
    int _maxOutputs = 100;
    Ref<::Animator> _animator;
};
