#include "support/SceneFiles.h"

#include "engine/scene/SceneBuilder.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"

namespace tarnhold::support {
namespace {

std::vector<std::string> namesIn(const std::string& folder) {
    std::vector<std::string> names = engine::files::list(folder, "*.json");
    for (std::string& name : names) name.resize(name.size() - std::string_view(".json").size());
    return names;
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
    for (const std::string& name : namesIn(package + "/templates")) engine::findTemplate(name);
    for (const std::string& name : namesIn(package + "/scenes")) {
        if (engine::findType(name)) {
            const auto screen = engine::makeScreen(name);
            if (screen) destroy(screen->node());
        } else {
            check([&] { engine::loadScene(name); });  // a list of screens
        }
    }
    engine::setFolders(before);
    return engine::sceneFaults();
}

}  // namespace tarnhold::support
