#pragma once

/// A component that decides where the navigator beside it goes. It is disabled while a link carries the body.
class INavigatorDriver {
protected:
    ~INavigatorDriver() = default;
};
