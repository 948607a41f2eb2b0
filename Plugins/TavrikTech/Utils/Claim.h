#pragma once
#include <functional>
#include <memory>

#include "Engine/Core/Guard.h"
#include "Engine/System/Application.h"

/// Keeps something claimed for as long as it, or a copy of it, exists: a local in a sequence, or a member of a screen.
using Hold = std::shared_ptr<const void>;

/// What several may want at once, such as a hidden HUD: it begins with the first hold and ends with the last.
///
///     Claim _hidden{*this, &GameUI::OnHidden};    // told whenever that changes
///     const Hold hold = _hidden.Take();
class Claim {
public:
    Claim() = default;
    template <class T>
    Claim(T& owner, void (T::*changed)(bool isHeld))
        : _changed([owner = Ref<T>(owner), changed](bool isHeld) {
              if (owner) (owner.Get()->*changed)(isHeld);
          }) {}
    Claim(const Claim&) = delete;

    bool IsHeld() const { return !_hold.expired(); }
    [[nodiscard]] Hold Take() {
        if (Hold hold = _hold.lock()) return hold;
        const Hold hold(this, [changed = _changed](const void*) {
            if (changed && !Application::IsQuitting()) {
                Guarded("letting go of a claim", nullptr, [&] { changed(false); });
            }
        });
        _hold = hold;
        if (_changed) _changed(true);
        return hold;
    }

private:
    std::weak_ptr<const void> _hold;
    std::function<void(bool)> _changed;
};
