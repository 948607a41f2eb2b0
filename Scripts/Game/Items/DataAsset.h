#pragma once
#include "Engine/Scene/Asset.h"

/// What has an id that saved games know it by. All kinds share the ids, so each begins with the name of its kind.
class IData {
public:
    virtual std::string Id() const = 0;

protected:
    ~IData() = default;
};

/// An item, a card, a meal or a crewmate: authored, and never changed by the game.
class DataAsset : public Asset, public IData {
public:
    /// "ITEM.Wood": the name of its kind, then its own or the one that overrides it.
    std::string Id() const final { return std::string(Kind()) + (_overrideId.empty() ? Name() : _overrideId); }

    FIELDS(Asset, _overrideId)

protected:
    virtual std::string_view Kind() const = 0;

    std::string _overrideId;
};
