/*
 * Holds just the component entry of Ads; derived services do the work.
 */
#include "Scripts/Meta/Ads.h"

COMPONENT(Ads)
