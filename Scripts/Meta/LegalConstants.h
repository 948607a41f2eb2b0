#pragma once

/// The pages that the settings screen opens.
namespace LegalConstants {

constexpr const char* PrivacyPolicyUrl = "https://tidewright.example/privacy";
constexpr const char* TermsOfServiceUrl = PrivacyPolicyUrl;

}    // namespace LegalConstants
