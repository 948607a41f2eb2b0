#pragma once
#include "Engine/Scene/Component.h"

/// Settings that come from outside the game. It waits for them, and applies them once.
class RemoteConfig : public Component {
public:
    static constexpr const char* LogPrefix = "REMOTE CONFIG ► ";

    /// Can values be read?
    virtual bool IsReady() const = 0;

    FIELDS(Component)

protected:
    virtual bool GetValue(std::string_view key, bool otherwise) const = 0;
    virtual std::string GetValue(std::string_view key, const std::string& otherwise) const = 0;

    void OnStarted() override;

private:
    Sequence ApplySequence();
    void ApplyConfig();
};

/// Takes them from a list in its content file.
class DummyRemoteConfig : public RemoteConfig {
public:
    struct KeyValuePair {
        std::string Key, Value;
        FIELDS(Record, Key, Value)
    };

    bool IsReady() const override { return true; }

    FIELDS(RemoteConfig, _testConfig)

protected:
    bool GetValue(std::string_view key, bool otherwise) const override;
    std::string GetValue(std::string_view key, const std::string& otherwise) const override;

private:
    const std::string* Find(std::string_view key) const;

    std::vector<KeyValuePair> _testConfig;
};
