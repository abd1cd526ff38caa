#include <gtest/gtest.h>

#include <filesystem>

#include "app/sound/SoundControl.h"
#include "engine/storage/Files.h"
#include "support/SceneFiles.h"
#include "support/SourceFolder.h"
#include "support/World.h"
#include "ui/Game.h"

namespace tarnhold {
namespace {

// A copy with one mistake, which must be found and be the only one.
TEST(SceneFiles, ThoseOfTheGameAreSound) {
    support::World world;
    SoundControl::Init();
    registerAllTypes();
    const support::LogLines log;
    const std::string copied = world.folder + "/data";
    std::filesystem::create_directories(copied);
    std::filesystem::copy(support::sourceFile("data"), copied, std::filesystem::copy_options::recursive);
    engine::files::write(copied + "/templates/planted/mistake.json", R"({ "Image": { "colour": "#ffffff" } })");
    EXPECT_EQ(support::faultsOfSceneFiles(copied),
              std::vector<std::string>{"templates/mistake.json: Image.colour: there is no such member of Image"});
}

}  // namespace
}  // namespace tarnhold
