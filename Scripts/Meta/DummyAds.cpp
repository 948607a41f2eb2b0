#include "Scripts/Meta/DummyAds.h"

#include "Engine/System/Network.h"

COMPONENT(DummyAds)

bool DummyAds::CanShowRewardedVideo() const { return Network::IsReachable(); }
