/*
 * Joins the application's version and the build number into one text, which the label shows in
 * debug builds; in others the label switches its object off.
 */
#include "Scripts/VersionInfos.h"

#include "Engine/Core/Log.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/System/Application.h"

COMPONENT(VersionInfos)

namespace {

struct BuildInfos {
    std::string Number;
    FIELDS(Record, Number)
};

// Filled by the first call of Version and kept for the world, even if the build number was
// unknown.
PerWorld<std::string> version;

// Never throws for a bad file: version 1.4.2 then reads "1.4.2.?".
std::string BuildNumber() {
    BuildInfos infos;
    try {
        ReadRecord(infos, ContentFiles::Text("BuildInfos"));
    } catch (const std::exception&) {
        Log::Warning("BuildInfos.json not found or invalid, silently fails");
        return "?";
    }
    return infos.Number;
}

}    // namespace

std::string VersionInfos::Version() {
    if (version->empty()) *version = Application::Version() + "." + BuildNumber();
    return *version;
}

void VersionInfos::OnStarted() {
    _text->SetText("v" + Version());
    if (!Application::IsDebugBuild()) sceneObject().SetActive(false);
}
