#pragma once
#include <optional>

/// The base of all changing statics: a new world starts them anew.
class PerWorldBase {
public:
    /// Forgets every value, the latest used first. Only World calls this.
    static void ResetAll();

protected:
    void Used();
    virtual void Reset() = 0;
    ~PerWorldBase() = default;

private:
    PerWorldBase* _next = nullptr;
    bool _isUsed = false;
};

/// A static that belongs to one run of the game: `static inline PerWorld<int> Count;` reads `*Count`.
template <class T>
class PerWorld final : PerWorldBase {
public:
    T& operator*() {
        if (!_value) {
            _value.emplace();
            Used();
        }
        return *_value;
    }
    T* operator->() { return &**this; }

private:
    void Reset() override { _value.reset(); }
    std::optional<T> _value;
};
