#include "support/SceneFiles.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/scene/SceneBuilder.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"

namespace tarnhold::support {
namespace {

// Also those in folders below it.
std::vector<std::string> namesIn(const std::filesystem::path& folder) {
    std::vector<std::string> names;
    if (!exists(folder)) return names;
    for (const std::filesystem::path& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.extension() == ".json") names.push_back(file.stem());
    std::ranges::sort(names);
    return names;
}

bool wantsParameters(const std::string& name) {
    try {
        engine::readSceneFile("templates/" + name + ".json");
        return false;
    } catch (const engine::SceneError& error) {
        return std::string_view(error.what()).ends_with("has no value");
    }
}

}  // namespace

std::vector<std::string> faultsOfSceneFiles(const std::string& package) {
    const engine::Folders before = engine::folders();
    engine::setFolders({before.persistent, before.cache, package});
    const auto check = [](auto&& load) {
        try {
            load();
        } catch (const engine::SceneError& error) {
            engine::reportSceneFault(error.what());
        }
    };
    // what the members of a record must be is known to its class alone
    for (const std::string& name : namesIn(package + "/assets"))
        check([&] { engine::readSceneFile("assets/" + name + ".json"); });
    // the shared ones and those with parameters are parts of others, and checked with those
    const auto shared = namesIn(package + "/templates/shared");
    for (const std::string& name : namesIn(package + "/templates"))
        if (!std::ranges::binary_search(shared, name) && !wantsParameters(name)) engine::findTemplate(name);
    // Lists of screens are checked through the main one, and so are the screens that they name.
    const auto scenes = namesIn(package + "/scenes");
    for (const std::string& name : scenes)
        if (!engine::findType(name)) check([&] { engine::readSceneList("scenes/" + name + ".json"); });
    if (std::ranges::binary_search(scenes, "main")) check([] { engine::loadScene("main"); });
    std::set<std::string_view> in_scene;
    for (const auto& component : engine::sceneTop().below<engine::Component>(engine::Inactive::count))
        in_scene.insert(component->type().name);
    for (const std::string& name : scenes)
        if (engine::findType(name) && !in_scene.contains(name))
            if (const auto screen = engine::makeScreen(name)) destroy(screen->node());
    engine::setFolders(before);
    return engine::sceneFaults();
}

}  // namespace tarnhold::support
