#pragma once
#include <array>

#include "Engine/Scene/Component.h"

// Marks do nothing by themselves. Tools look for them.

/// On files that a tool may bring up to date.
namespace AssetUpdatable {
inline constexpr std::string_view Label = "AssetUpdatable";
inline constexpr std::array LabelArray{Label};
}    // namespace AssetUpdatable

/// On classes of such files.
class IAssetUpdatable {};

/// On objects.
class TimeScaler : public Component {
    FIELDS(Component)
};
