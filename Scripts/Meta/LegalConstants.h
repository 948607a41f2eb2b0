#pragma once
#include "Engine/Scene/Content.h"

/// The pages that the settings screen opens. They come with the game, so that they can be read offline.
namespace LegalConstants {

inline std::string PrivacyPolicyUrl() { return Content::FilePath("Legal.html"); }
inline std::string TermsOfServiceUrl() { return PrivacyPolicyUrl(); }

}    // namespace LegalConstants
