#pragma once
#include "Engine/Core/Object.h"

/// A reference that remembers whether something was there when it was made, whatever has become of it since.
template <class T>
class Nullable {
public:
    Nullable() = default;
    Nullable(Ref<T> value) : _value(std::move(value)), _hasValue(_value) {}
    Nullable(T& value) : Nullable(Ref<T>(value)) {}

    bool HasValue() const { return _hasValue; }
    const Ref<T>& Value() const { return _value; }
    operator const Ref<T>&() const { return _value; }

private:
    Ref<T> _value;
    bool _hasValue = false;
};
