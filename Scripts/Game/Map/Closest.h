#pragma once
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

/// Of all that it is offered, the nearest to a place; among equals the last.
template <class T>
class Closest {
public:
    explicit Closest(Vector3 place) : _place(place) {}

    void Offer(const Ref<T>& piece) {
        const float distance = Vector3Utils::SqrDistance(piece->sceneObject().Position(), _place);
        if (distance > _nearest) return;
        _nearest = distance;
        _found = piece;
    }
    /// Empty if there was nothing.
    const Ref<T>& Found() const { return _found; }

private:
    Vector3 _place;
    float _nearest = std::numeric_limits<float>::max();
    Ref<T> _found;
};
