#pragma once
#include "Plugins/TavrikTech/Utils/Singleton.h"

/// Films that players may watch for a reward. The mould [ADS] says which service has them.
class Ads : public Singleton<Ads> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"ADS", true};

    virtual bool CanShowRewardedVideo() const = 0;

    FIELDS(Singleton<Ads>)
};
