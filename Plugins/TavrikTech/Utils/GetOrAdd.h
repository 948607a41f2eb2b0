#pragma once
#include "Engine/Scene/Component.h"

/// Finds a component once, and adds it if there is none:
///
///     GetOrAdd<Stamina> _stamina;
///     Stamina& GetStamina() { return *_stamina.Get(sceneObject()); }
template <class T, class TDefault = T>
class GetOrAdd {
public:
    const Ref<T>& Get(SceneObject& object) {
        if (!HasValue()) {
            _value = object.Get<T>();
            if (!HasValue()) _value = object.Add<TDefault>();
        }
        return _value;
    }
    bool HasValue() const { return _value.IsSet(); }

private:
    Ref<T> _value;
};

/// Looks once, on the object and then below it, also if nothing is found.
template <class T>
class GetInChildren {
public:
    const Ref<T>& Get(const SceneObject& object) {
        if (!std::exchange(_hasValue, true)) _value = object.GetInChildren<T>();
        return _value;
    }
    bool HasValue() const { return _hasValue; }

private:
    Ref<T> _value;
    bool _hasValue = false;
};
