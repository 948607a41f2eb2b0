#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Core/Log.h"

namespace AnalyticsEventUtils {

/// Calls what sends an event, and logs how it went. The call returns an ENUM in which 0 is success.
template <class AnalyticsEventCall>
void Send(AnalyticsEventCall eventCall, std::string_view eventName) {
    const auto result = eventCall();
    const std::string failure = int(result) == 0 ? "" : " FAILED (" + std::string(EnumName(result)) + ")";
    Log::Info("ANALYTICS" + failure + " ► " + std::string(eventName));
}

}    // namespace AnalyticsEventUtils
