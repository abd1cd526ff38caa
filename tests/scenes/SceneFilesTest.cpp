/*
 * Tests the JSON below data/ as it lies in the source folder. One test hands a copy with a planted
 * mistake to the checker, which must report that alone; the other gathers names from the JSON and
 * looks up the string literals in calls of src/ui among them. The files are read when the tests
 * run, and forEachMatch feeds the second test with its matches.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <regex>
#include <set>
#include <sstream>

#include "app/sound/SoundControl.h"
#include "engine/storage/Files.h"
#include "support/SceneFiles.h"
#include "support/SourceFolder.h"
#include "support/World.h"
#include "ui/Game.h"

namespace tarnhold {
namespace {

// What the pattern's group finds in the files below a folder.
void forEachMatch(const std::string& folder, const std::string& extension, const std::regex& pattern,
                  const std::function<void(const std::string& file, const std::string& found)>& take) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(support::sourceFile(folder))) {
        // extension() keeps the dot, so callers pass ".json" and not "json".
        if (file.path().extension() != extension) continue;
        std::stringstream text;
        text << std::ifstream(file.path()).rdbuf();
        // The matches point into this string, so it needs a name and must outlive the loop.
        const std::string content = text.str();
        for (std::sregex_iterator at(content.begin(), content.end(), pattern), end; at != end; ++at)
            take(file.path().filename(), (*at)[1]);
    }
}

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
    // Comparing the whole list fails both a checker that misses the mistake and one that finds a
    // fault in the game's own data.
    EXPECT_EQ(support::faultsOfSceneFiles(copied),
              std::vector<std::string>{"templates/mistake.json: Image.colour: there is no such member of Image"});
}

// An animator without the clip would wait for its time and move nothing.
TEST(SceneFiles, HaveTheClipsThatScreensPlay) {
    std::set<std::string> named;
    for (const char* const folder : {"data/scenes", "data/templates"})
        forEachMatch(folder, ".json", std::regex(R"re("(\w+)":\s*\{)re"),
                     [&](const std::string&, const std::string& name) { named.insert(name); });
    int played = 0;
    // The group runs from the opening bracket to the first ; or {, so play(on ? "open" : "shut")
    // yields both names.
    const std::regex call(R"re(\b(?:fire|play|setTrigger|AnimationPlay|AnimationSimplePlay)(\([^;{]*))re");
    forEachMatch("src/ui", ".cpp", call, [&](const std::string& file, const std::string& arguments) {
        const std::regex literal(R"re("(\w+)")re");
        for (std::sregex_iterator at(arguments.begin(), arguments.end(), literal), end; at != end; ++at, ++played)
            EXPECT_TRUE(named.contains((*at)[1])) << file << " plays " << (*at)[1];
    });
    // Without a lower bound, a pattern that matches nothing would let the test pass.
    EXPECT_GT(played, 100);
}

}  // namespace
}  // namespace tarnhold
