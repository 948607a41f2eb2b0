#pragma once
#include "Engine/Scene/Component.h"

class Text;

/// A label with the version of the game, for builds that are not released.
class VersionInfos : public Component {
public:
    /// "1.4.2.57": the last part is the number of the build, which the build writes to Content/BuildInfos.
    static std::string Version();

    FIELDS(Component, _text)

protected:
    void OnStarted() override;

private:
    Ref<Text> _text;
};
