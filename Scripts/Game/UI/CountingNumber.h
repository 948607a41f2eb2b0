#pragma once
#include "Engine/Time/Tween.h"

/// A number on the interface that counts up or down to its new value, also while nobody sees it.
///
///     CountingNumber _count{*this, &UIItem::Show};    // shows each number in between
///     _count.CountTo(12, 0.5f);
class CountingNumber {
public:
    template <class T>
    CountingNumber(T& owner, void (T::*show)(int displayed))
        : _owner(owner), _show([&owner, show](int displayed) { (owner.*show)(displayed); }) {}

    int Value() const { return _value; }
    /// What one sees at the moment.
    int Displayed() const { return _displayed; }
    bool IsCounting() const { return _counting.IsRunning(); }

    void JumpTo(int value);
    /// Goes on from what is seen. If it is counting already, it waits no more,
    /// and a duration below 0 keeps the old one.
    void CountTo(int value, float duration, float delay = 0);

private:
    void Show(int displayed);

    const Object& _owner;
    std::function<void(int)> _show;
    int _value = 0, _displayed = 0;
    Tween _counting;
};
