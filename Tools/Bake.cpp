// Makes the shapes of all models, lands and walkable grounds, so that players need not wait for them. The build runs it
// whenever content or code changes; what is still true to its source stays as it is.
#include <unistd.h>

#include <filesystem>
#include <iostream>
#include <string>

#include "Engine/Graphics/Models/Model.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Engine/World.h"
#include "Scripts/Game/GameProfile.h"

namespace {

void BakeModels() {
    std::vector<ModelOrder> carried;
    for (const char* folder : {"Models/Items", "Models/Meals"}) {
        for (const std::string& path : Content::FilesIn(folder)) carried.push_back({path});
    }
    ModelShapes::Prepare(carried);
    for (const std::string& path : Content::All()) {
        if (const auto* root = dynamic_cast<SceneObject*>(&Content::Find(path))) Model::PrepareAll(*root);
    }
}

/// Its land and ground, by the game of somebody who is there.
void BakeIsland(const std::string& name) {
    Files::Write(Application::DataFolder() + "/" + GameProfile::FileName,
                 R"({ "CurrentLevel": { "_dataId": "LEVEL.)" + name + R"(" } })");
    Instantiate(Content::Load<SceneObject>("Start"));
}

void BakeAll(const std::string& folder, const std::string& saves) {
    std::vector<std::string> islands;
    {
        World world({.dataFolder = saves});
        Application::SetCacheFolder(folder);
        BakeModels();
        islands = Content::FilesIn("Islands");
    }
    for (const std::string& island : islands) {
        World world({.dataFolder = saves});
        Application::SetCacheFolder(folder);
        BakeIsland(std::filesystem::path(island).filename());
        world.Run(0.5);
    }
}

}    // namespace

/// Called with the folder to fill.
int main(int, char** arguments) {
    const std::string saves = "BakeSaves-" + std::to_string(getpid());    // another build may be baking, too
    int result = 0;
    try {
        BakeAll(arguments[1], saves);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        result = 1;
    }
    std::filesystem::remove_all(saves);
    return result;
}
