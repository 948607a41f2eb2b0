#pragma once
#include <memory>
#include <unordered_map>

/// One Value<T> for each type T that was asked for: `ByType<Ref> screens; screens.Of<Shop>() = …`
template <template <class> class Value>
class ByType {
public:
    template <class T>
    Value<T>& Of() {
        std::shared_ptr<void>& value = _values[&Key<T>];
        if (!value) value = std::make_shared<Value<T>>();
        return *static_cast<Value<T>*>(value.get());
    }

private:
    template <class T>
    static constexpr char Key = 0;    // its address tells the types apart, known in full or not

    std::unordered_map<const void*, std::shared_ptr<void>> _values;
};
