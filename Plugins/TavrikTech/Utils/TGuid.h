#pragma once
#include <array>
#include <map>

#include "Engine/Scene/Component.h"

/// An identity that never changes, written in content files and saved records: it pairs an object with its record.
class TGuid : public Record {
public:
    using Value = std::array<std::uint64_t, 2>;

    /// Case, hyphens and enclosing braces make no difference. Zero for what is no GUID.
    Value Guid() const;
    const std::string& ToString() const { return _value; }

    /// Gives every source its saved profile, or a new one, and returns them in the order of the sources. Profiles
    /// without a source are left out; the first of several equal ones counts.
    template <class Sources, class TProfile, class LoadAction>
    static std::vector<std::shared_ptr<TProfile>> LoadProfile(const Sources& sources,
                                                              const std::vector<std::shared_ptr<TProfile>>& profiles,
                                                              LoadAction loadAction) {
        std::map<Value, std::shared_ptr<TProfile>> saved;
        for (const auto& profile : profiles) saved.emplace(profile->TGuid.Guid(), profile);

        std::vector<std::shared_ptr<TProfile>> loaded;
        for (const auto& source : sources) {
            const auto found = saved.find(source->TGuid().Guid());
            auto profile = found != saved.end() ? found->second : std::make_shared<TProfile>();
            if (found == saved.end()) profile->TGuid = source->TGuid();
            loadAction(*source, profile);
            loaded.push_back(std::move(profile));
        }
        return loaded;
    }

    FIELDS(Record, _value)

private:
    std::string _value;
};

class ITGuidProvider {
public:
    virtual const ::TGuid& TGuid() const = 0;

protected:
    ~ITGuidProvider() = default;
};

/// The base of records that belong to one object.
struct TGuidObject : Record {
    ::TGuid TGuid;
    FIELDS(Record, TGuid)
};

/// The base of components that have such a record.
class TGuidComponent : public Component, public ITGuidProvider {
public:
    const ::TGuid& TGuid() const override { return _tGuid; }

    FIELDS(Component, _tGuid)

private:
    ::TGuid _tGuid;
};
