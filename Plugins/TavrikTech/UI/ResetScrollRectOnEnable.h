#pragma once
#include <optional>

#include "Engine/Scene/Component.h"

/// Brings the scroll view beside it back to where it first stood, whenever it is shown again.
class ResetScrollRectOnEnable : public Component {
    FIELDS(Component)

protected:
    void OnActivated() override { _reset.Start(ResetScrollPosition(), this); }
    void OnDeactivated() override;

private:
    Sequence ResetScrollPosition();

    std::optional<Vector2> _defaultScrollPosition;
    SequenceHandle _reset;
};
