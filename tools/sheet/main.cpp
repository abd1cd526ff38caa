/*
 * Turns the command line into one PNG, either of a scene file or of a sheet of named pictures.
 * main sets up logging and folders, then paint prepares the engine and chooses between paintScene
 * and paintSheet, with picturesOf expanding the words into names. The exit code follows from the
 * log: a line at error level makes it 1.
 */
#include <fnmatch.h>

#include <atomic>
#include <cstdio>
#include <filesystem>

#include "core/base/Log.h"
#include "engine/RegisterTypes.h"
#include "engine/drawings/Drawing.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/PackageIndex.h"
#include "engine/storage/Store.h"
#include "sheet/Sheet.h"

namespace {

using namespace tarnhold;

constexpr const char* usage = R"(usage: sheet [--data FOLDER] [--size PIXELS] OUT.png WHAT...
WHAT is a picture (chest:gold), a pattern of names ('icon_*'), a folder of pictures (units/),
or one scene file made of the engine's widgets (try.json).
)";

// Tells a folder by its final slash and a pattern by "*" or "?". Another word is returned as it
// is, without a look at whether such a picture exists.
std::vector<std::string> picturesOf(const std::string& what) {
    std::vector<std::string> found;
    if (what.ends_with('/')) {
        // "units/" keeps the entries below "pictures/units/", and a file ending in "knight.svg"
        // gives the name "knight".
        for (const auto& [file, path] : engine::packageFilesIn("pictures"))
            if (path.starts_with("pictures/" + what) && file.ends_with(".svg"))
                found.push_back(std::filesystem::path(file).stem());
        return found;
    }
    if (what.find_first_of("*?") == what.npos) return {what};
    for (const auto& names : {engine::drawingNames(), engine::aliasNames()})
        for (const std::string& name : names)
            if (fnmatch(what.c_str(), name.c_str(), 0) == 0) found.push_back(name);
    return found;
}

// The scene is built for a screen of 540 by 960, which is set beforehand. A root without a size of
// its own gets least_canvas.
void paintScene(engine::Loop& loop, const std::string& source, const std::string& file) {
    const auto members = engine::readSceneFile(std::filesystem::absolute(source));
    if (!members) throw Error("There is no file " + source);
    engine::setScreenSize(540, 960);
    const auto node = engine::buildTemplate(source, *members, {});
    if (node->size() == Float2()) node->setSize(engine::least_canvas);
    node->setActive(true);
    // One pass of the loop, with no time going by, comes between activating the scene and taking
    // its picture.
    loop.step(0);
    engine::savePicture(file);
}

// The first word is the output and the rest say what to paint. The store and the types are in
// place before the loop begins, and the loop lives until the painting is done, as paintSheet needs
// it running.
void paint(const std::vector<std::string>& words, int pixels) {
    engine::setStore(std::make_unique<engine::Store>(""));
    engine::registerTypes();
    engine::Loop loop;
    // Only the first WHAT is tested, and a scene file is painted alone.
    if (words[1].ends_with(".json")) return paintScene(loop, words[1], words[0]);
    std::vector<std::string> names;
    for (const std::string& what : std::span(words).subspan(1))
        for (std::string& name : picturesOf(what)) names.push_back(std::move(name));
    sheet::paintSheet(names, words[0], pixels);
}

}  // namespace

// Paints drawings or a scene file into a PNG, without a display. Ends with 1 after a mistake in them.
int main(int count, char** arguments) {
    std::string data = "data";
    int pixels = 96;
    std::vector<std::string> words;
    for (int i = 1; i < count; ++i) {
        const std::string word = arguments[i];
        if (word == "--data" && i + 1 < count)
            data = arguments[++i];
        else if (word == "--size" && i + 1 < count)
            pixels = std::atoi(arguments[++i]);
        else
            words.push_back(word);
    }
    // atoi gives 0 for a text that is no number, so "--size big" ends here too.
    if (words.size() < 2 || pixels < 1) {
        std::fputs(usage, stderr);
        return 2;
    }
    // Static, so that the sink can use it without a capture, and atomic, so that log lines from
    // several threads may set it.
    static std::atomic<bool> failed = false;
    setLogSink([](LogLevel level, std::string_view text) {
        if (level == LogLevel::error) failed = true;
        std::fprintf(stderr, "%s\n", std::string(text).c_str());
    });
    engine::setFolders({"", "", std::filesystem::absolute(data)});
    guarded("sheet", [&] { paint(words, pixels); });
    return failed ? 1 : 0;
}
