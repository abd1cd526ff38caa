/*
 * Builds the AI files of the bots from their JSON sources and serves them in two forms: plain text
 * by package path, and encoded with the key by remote path. The constructor does all the work,
 * graphs and configurations first, then the roster that refers to them. After that the methods
 * only look up profiles and describe a profile's files for a battle. A broken source, a doubled
 * name or a missing file thus shows at construction, not in a match.
 */
#include "bots/BotFiles.h"

#include "bots/GraphSource.h"
#include "core/text/Format.h"
#include "match/ai/graph/AIDataFile.h"
#include "match/ai/graph/JSONSerializer.h"
#include "packer/SourceFiles.h"
#include "packer/TableSource.h"

namespace tarnhold::bots {
namespace {

namespace fs = std::filesystem;

// An error from the compiler is thrown again with the path in front, so that the message tells
// which graph is meant.
std::string graphText(const fs::path& file) {
    const JsonObject source(packer::readSourceObject(file));
    try {
        return JSONSerializer::ToJsonStorageData(compileGraph(source));
    } catch (const Error& error) {
        throw packer::SourceError(file.string() + ": " + error.what());
    }
}

// Numbers by name, over those of the configuration that "like" names; that one stands on no other.
std::string configText(const fs::path& file) {
    const JsonObject own(packer::readSourceObject(file));
    const std::string like = own.getString("like");
    // The named configuration is looked for in the same folder.
    JsonObject values =
        like.empty() ? JsonObject() : JsonObject(packer::readSourceObject(file.parent_path() / (like + ".json")));
    // Own numbers replace those taken over: with a=1 and b=2 there and b=3 here, the result is a=1
    // and b=3. The key "like" is held back because every value left is read as a number below.
    for (const auto& [key, value] : *own.getMap())
        if (key != "like") values.put(key, value);
    StorageConfigData config;
    for (const auto& [key, value] : *values.getMap()) config.AddData(key, numberText(values.getFloat(key)), "");
    return JSONSerializer::ToJsonConfigData(config);
}

}  // namespace

BotFiles::BotFiles(const std::string& data_folder, const std::string& key) {
    const fs::path folder = fs::path(data_folder) / "ai";
    for (const fs::path& file : packer::sourceFilesIn(folder / "graphs", ".json"))
        add(file.stem(), LocalAIData::graph_folder, graphText(file), key);
    for (const fs::path& file : packer::sourceFilesIn(folder / "configs", ".json"))
        add(file.stem(), LocalAIData::config_folder, configText(file), key);
    readRecord(JsonObject(packer::readSourceObject(folder / "bots.json")), _roster);
    // The result is dropped; the call matters because fileNamed throws for a name that no file
    // has.
    for (const Profile& listed : _roster.profiles) configOf(listed);  // all its files are there
}

// Graphs and configurations share one set of names, although they lie in different folders: the
// remote path is made from the name without the folder, and profiles refer to files by name alone.
void BotFiles::add(const std::string& name, const std::string& package_folder, const std::string& text,
                   const std::string& key) {
    if (!_texts.emplace(name, text).second) throw packer::SourceError("two AI files are named " + name);
    _packaged[package_folder + name + ".json"] = text;
    _delivered[BattleAIDataFile{name, 0, {}}.getRemotePath()] = AIDataFile::encode(text, key);
}

// The reference points into the roster and is valid as long as this object lives.
const Profile& BotFiles::profile(const std::string& name) const {
    const auto found = std::ranges::find(_roster.profiles, name, &Profile::name);
    if (found == _roster.profiles.end()) throw KeyError("There is no bot \"" + name + "\".");
    return *found;
}

// Picks the profile with the highest from_league that the league has reached. With 1, 5 and 10
// listed, league 7 sees 1, 5 and 0 and takes the second. Among equals the first listed wins, also
// when none is reached and all count as 0.
const Profile& BotFiles::profileOfLeague(int league) const {
    return *std::ranges::max_element(_roster.profiles, {}, [&](const Profile& listed) {
        return listed.from_league <= league ? listed.from_league : 0;
    });
}

// Graphs and configurations keep the order in which the profile lists them.
Shared<BattleAIConfig> BotFiles::configOf(const Profile& profile) const {
    const auto config = makeShared<BattleAIConfig>();
    config->goal = profile.goal;
    config->start_config_file_index = 1;
    for (const std::string& name : profile.graphs) config->logic_list.push_back(fileNamed(name));
    for (const std::string& name : profile.configs) config->param_list.push_back(fileNamed(name));
    return config;
}

Shared<BattleAIDataFile> BotFiles::fileNamed(const std::string& name) const {
    if (!_texts.contains(name)) throw packer::SourceError("there is no AI file " + name);
    const auto file = makeShared<BattleAIDataFile>();
    file->file_name = name;
    // The checksum covers the encoded bytes, as they are delivered, not the plain text.
    file->crc = AIDataFile::checksum(_delivered.at(file->getRemotePath()));
    return file;
}

}  // namespace tarnhold::bots
