#pragma once
#include "Scripts/Meta/Ads.h"

/// Would have a film whenever there is a network, but shows none.
class DummyAds : public Ads {
public:
    bool CanShowRewardedVideo() const override;

    FIELDS(Ads)
};
