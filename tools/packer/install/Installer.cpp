/*
 * Builds the game's package and the content folder from the data folder. Slow steps leave their
 * results in the output folder and are skipped while their sources keep their times; bundles are
 * read and hashed on every run. install then collects bundles, plain data files, tables, sounds
 * and bot files in one map of paths and bytes, and mirror makes the package folder equal to it.
 * The tables and sounds must therefore be written before they are collected. Versions come from
 * hashes of the content, so equal input keeps its file names.
 */
#include "packer/install/Installer.h"

#include <filesystem>
#include <set>

#include "bots/BotFiles.h"
#include "core/text/Format.h"
#include "engine/archive/ArchiveCache.h"
#include "engine/storage/Files.h"
#include "packer/Package.h"
#include "packer/SourceFiles.h"
#include "packer/TableSource.h"
#include "packer/install/CardClips.h"
#include "packer/install/SoundFiles.h"
#include "packer/pictures/PictureCheck.h"

namespace tarnhold::packer {
namespace {

namespace fs = std::filesystem;

// What doesn't ship as it is written.
const std::set<std::string> not_copied{"ai",     "bundles", "bundles.json", "pushed",
                                       "server", "sounds",  "tables",       "system_ui_string.json"};

// From 1 up.
int versionOf(const engine::Hash128& hash) {
    // The cast comes before the remainder so that a negative hash can't lead to 0 or less: -1
    // counts as 4294967295 and gives 294967300. The highest result is 999999999, which fits an
    // int.
    return static_cast<int>(static_cast<std::uint32_t>(hash31(hash.text())) % 999'999'999 + 1);
}

// Name, kind and size stand before the bytes, so the hash also changes when bytes move from one
// asset to its neighbour. The order of the assets counts, while key and shipping don't.
engine::Hash128 hashOf(const engine::ArchiveContent& content) {
    std::string all;
    for (const auto& [name, kind, bytes] : content)
        (all += formatText("{0},{1},{2},", name, static_cast<int>(kind), bytes.size())) += bytes;
    return engine::Hash128::of(all);
}

// Two lists of equal length, where the pack of a sprite is at the sprite's own index: a pack "ui"
// with "ok" and "no" adds "ok", "no" to one and "ui", "ui" to the other. The key is in lower case
// because readBundles makes it so. Without that bundle both lists are empty.
std::string spritePackMap(const std::map<std::string, BundleSource>& bundles) {
    JsonArray sprites, packs;
    if (const auto found = bundles.find("atlastexture"); found != bundles.end()) {
        for (const engine::ArchiveEntry& pack : found->second.content) {
            if (pack.kind != engine::AssetKind::atlas) continue;
            const JsonArray names = JsonObject(pack.bytes).getJsonArray("sprites");
            for (const JsonValue& sprite : *names.getList()) {
                sprites.add(sprite);
                packs.add(pack.name);
            }
        }
    }
    JsonObject map;
    map.put("sprite_names", sprites);
    map.put("pack_names", packs);
    return map.encode();
}

// Games and servers that run meanwhile read the old file or the new one, never a half.
void put(const std::string& path, std::string_view bytes) {
    // The new file lies beside the old one because a rename replaces in one step only within a
    // file system.
    engine::files::write(path + ".new", bytes);
    fs::rename(path + ".new", path);
}

// A link to the running program. Its time is that of the program file, so a step that lists it
// runs again after a new build.
const fs::path this_program = "/proc/self/exe";

// Runs a slow step only when what it depends on has changed since it last succeeded.
void whenChanged(const std::string& stamp_file, std::initializer_list<fs::path> sources,
                 const std::function<void()>& step) {
    // One line of path and time for each file, so a file that is added, removed, renamed or
    // touched changes the stamp. The content isn't compared.
    std::string stamp;
    const auto add = [&](const fs::path& file) {
        stamp += formatText("{0} {1}\n", file.string(), fs::last_write_time(file).time_since_epoch().count());
    };
    for (const fs::path& source : sources) {
        if (fs::is_regular_file(source)) add(source);
        for (const fs::path& file : sourceFilesIn(source)) add(file);
    }
    // The stamp was taken before the step, so a source that is edited while the step runs differs
    // from it next time.
    if (engine::files::read(stamp_file) == stamp) return;
    // If the step throws, no stamp is left and it runs again. With the old stamp still there,
    // putting the sources back as they were would pass half-made results off as finished.
    engine::files::remove(stamp_file);
    step();
    engine::files::write(stamp_file, stamp);
}

// Only the first part of a path is compared with the exceptions, so "ai" leaves out all that is
// below ai/. A file replaces an entry that has the same path.
void addFolder(Files& files, const fs::path& folder, const std::set<std::string>& without = {}) {
    for (const fs::path& file : sourceFilesIn(folder))
        if (const fs::path path = file.lexically_relative(folder); !without.contains(*path.begin()))
            files[path] = readSourceText(file);
}

// The folder holds these files afterwards, and no others.
void mirror(const Files& files, const fs::path& folder) {
    for (const fs::path& file : sourceFilesIn(folder))
        if (!files.contains(file.lexically_relative(folder))) fs::remove(file);
    // Files with equal bytes aren't written, so they keep their times.
    for (const auto& [path, bytes] : files)
        if (engine::files::read(folder / path) != bytes) put(folder / path, bytes);
}

// The texts are written down as a dictionary's file whose right side is still to do.
void tellLacking(const Dictionary& dictionary, const std::string& folder) {
    const std::string file = folder + "lacking." + dictionary.language() + ".json";
    // Goes first, so that a language which has become complete doesn't keep an old list.
    engine::files::remove(file);
    if (dictionary.lacking().empty()) return;
    std::string lines;
    for (const std::string& text : dictionary.lacking()) {
        JsonObject entry;
        entry.put(text, "");
        // Encoding an object with one member takes care of quotes and escapes. Without its outer
        // braces, {"Play":""} leaves "Play":"", which joins the other lines.
        const std::string json = entry.encode();
        lines += (lines.empty() ? "  " : ",\n  ") + json.substr(1, json.size() - 2);
    }
    engine::files::write(file, "{\n" + lines + "\n}\n");
    std::printf("%s isn't offered: it lacks %zu texts, such as \"%s\". They are in %s\n", dictionary.language().c_str(),
                dictionary.lacking().size(), dictionary.lacking().front().c_str(), file.c_str());
}

}  // namespace

Files publish(const std::map<std::string, BundleSource>& bundles, const std::string& content_folder) {
    const std::string assets = content_folder + "/assets/";
    // The path contains a version made from the content, so a file that exists already is the
    // right one and make isn't called.
    const auto offer = [&](const std::string& path, const std::function<std::string()>& make) {
        if (!engine::files::exists(assets + path)) put(assets + path, make());
    };
    Files package{{"skipassets_android.txt", ""}, {"preloadasset.txt", ""}};
    std::string catalogue;
    for (const auto& [key, bundle] : bundles) {
        const engine::Hash128 hash = hashOf(bundle.content);
        const std::string file = key + ".bundle", path = formatText("{0}/{1}", versionOf(hash), file);
        offer(path, [&] { return engine::packArchive(bundle.content, key); });
        // The map is sorted by key, so the same bundles give the same catalogue and thus the same
        // version.
        catalogue += formatText("{0},{1},1,{2},0\n", versionOf(hash), file, hash.text());
        // A download is only named in the package. The others are read back from the content
        // folder, so player and server have the same bytes.
        if (bundle.shipping.download)
            package["skipassets_android.txt"] += key + "\n";
        else
            package["Android/" + file] = readSourceText(assets + path);
        std::string& preloaded = package["preloadasset.txt"];  // its lines are counted for the progress bar
        // The break goes before each key but the first; one at the end could count as another
        // line.
        if (bundle.shipping.preload) preloaded += (preloaded.empty() ? "" : "\n") + key + ",false";
    }
    const std::string version = std::to_string(versionOf(engine::Hash128::of(catalogue)));
    offer(version + ".av", [&] { return catalogue; });
    // Written after the bundles and the catalogue, so whoever follows it finds them in place.
    put(assets + "latest", version + ".av");
    package["Android/" + version + ".av"] = catalogue;
    package["Android.txt"] = "0," + version;  // the tables come from the game server
    package["assets/SpritePackMap.json"] = spritePackMap(bundles);
    return package;
}

void install(const std::string& data_folder, const std::string& out_folder) {
    const fs::path data = data_folder;
    const std::string kept = out_folder + "/packed/";
    whenChanged(kept + "tables.stamp", {this_program, data / "tables", data / "texts", data / "system_ui_string.json"},
                [&] {
                    const TableSource source(data_folder + "/tables");
                    write(pack(source), kept + "tables");
                    // The name of the list is appended to kept as it is, which is why kept ends
                    // with a slash.
                    for (const Dictionary& dictionary : source.dictionaries()) tellLacking(dictionary, kept);
                });
    whenChanged(kept + "clips.stamp", {this_program, data / "tables"}, [&] {
        mirror(makeCardClips(TableSource(data_folder + "/tables")), out_folder + "/content/card_preview");
    });
    // They take long, and nearly every change of the game makes another program of this one.
    const fs::path packer = data.parent_path() / "tools/packer";
    // The sources of the sound code stand here instead of this_program. A change to code outside
    // these paths doesn't render the sounds again.
    whenChanged(kept + "sounds.stamp", {data / "sounds", packer / "sound", packer / "install/SoundFiles.cpp"}, [&] {
        // Otherwise the sound of a deleted recipe would stay and be packed.
        fs::remove_all(kept + "sounds");
        renderSounds(data_folder, kept + "sounds");
    });

    Files package = publish(readBundles(data_folder), out_folder + "/content");
    // Where paths are equal, addFolder replaces what is there, while merge keeps the earlier
    // entry. So the order of these calls decides.
    addFolder(package, data, not_copied);
    addFolder(package, kept + "tables");
    addFolder(package, kept + "sounds");
    package.merge(Files(bots::BotFiles(data_folder).packaged()));
    // The package folder is touched only now, so an error in an earlier step leaves the last
    // package as it was.
    mirror(package, out_folder + "/package");

    // Comes last: if the check throws, the package is already complete, and the missing stamp
    // makes the check run again next time.
    whenChanged(kept + "pictures.stamp", {this_program, data / "pictures", data / "palette.json", data / "tables"},
                [&] { checkPictures(data_folder, TableSource(data_folder + "/tables")); });
}

}  // namespace tarnhold::packer
