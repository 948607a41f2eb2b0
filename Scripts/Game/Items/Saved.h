#pragma once
#include <memory>
#include <stdexcept>

/// The saved record that a component works in, shared with the profile. Asking for it before it has been loaded throws
/// std::logic_error, and so ends that one call.
template <class TProfile>
class Saved {
public:
    Saved() = default;
    Saved(std::shared_ptr<TProfile> profile) : _profile(std::move(profile)) {}

    explicit operator bool() const { return bool(_profile); }
    TProfile& operator*() const {
        if (!_profile) throw std::logic_error("No saved record has been loaded here yet");
        return *_profile;
    }
    TProfile* operator->() const { return &**this; }
    operator const std::shared_ptr<TProfile>&() const { return _profile; }

private:
    std::shared_ptr<TProfile> _profile;
};
