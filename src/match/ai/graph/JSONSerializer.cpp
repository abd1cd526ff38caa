/*
 * Converts graphs, configurations and node lists between memory and JSON. Private file structs
 * give each text its shape: byValue copies shared records into them for writing, and byLink wraps
 * the parsed values in shared pointers again. The file methods put read or write around these
 * conversions.
 */
#include "match/ai/graph/JSONSerializer.h"

#include <filesystem>
#include <fstream>

namespace tarnhold {
namespace {

// The member names are the JSON's keys. After a renaming, older files would still load, but with
// that list empty.
struct GraphFile {
    std::vector<AINode> node_array;
    std::vector<AIConnectionPoint> point_array;
    std::vector<AIConnection> line_array;
    FIELDS(GraphFile, node_array, point_array, line_array)
};
struct ConfigFile {
    std::vector<strData> config_array;
    FIELDS(ConfigFile, config_array)
};
struct NodeListFile {
    std::vector<AINode> items;
    FIELDS(NodeListFile, items)
};

// Each pointer is dereferenced, so the list must hold no null.
template <class T>
std::vector<T> byValue(const std::vector<Shared<T>>& records) {
    std::vector<T> values;
    for (const auto& record : records) values.push_back(*record);
    return values;
}

template <class T>
std::vector<Shared<T>> byLink(std::vector<T> values) {
    std::vector<Shared<T>> records;
    // Each value is moved into a record of its own, so a freshly loaded graph shares nothing with
    // another.
    for (T& value : values) records.push_back(makeShared<T>(std::move(value)));
    return records;
}

}  // namespace

std::string JSONSerializer::ToJsonStorageData(const StorageData& data) {
    return textOf(GraphFile{byValue(data.nodes), byValue(data.connection_points), byValue(data.connection_lines)});
}

StorageData JSONSerializer::FromJsonStorageData(std::string_view json) {
    auto file = recordOf<GraphFile>(json);
    return {byLink(std::move(file.node_array)), byLink(std::move(file.point_array)),
            byLink(std::move(file.line_array))};
}

std::string JSONSerializer::ToJsonConfigData(const StorageConfigData& data) {
    return textOf(ConfigFile{data.list_data});
}

StorageConfigData JSONSerializer::FromJsonConfigData(std::string_view json) {
    return {recordOf<ConfigFile>(json).config_array};
}

std::string JSONSerializer::ToJsonAINodeList(const Nodes& list) {
    return textOf(NodeListFile{byValue(list)});
}

JSONSerializer::Nodes JSONSerializer::FromJsonAINodeList(std::string_view json) {
    return byLink(recordOf<NodeListFile>(json).items);
}

// ---- files

bool JSONSerializer::PathExists(const std::string& path) {
    // With an error code the check doesn't throw: a path that can't be examined counts as missing,
    // as does a folder.
    std::error_code unreadable;
    return std::filesystem::is_regular_file(path, unreadable);
}

// No value means no file. A file that can't be read or parsed throws instead.
std::optional<StorageData> JSONSerializer::LoadStorageData(const std::string& path) {
    return load(path, FromJsonStorageData);
}

std::optional<StorageConfigData> JSONSerializer::LoadConfigData(const std::string& path) {
    return load(path, FromJsonConfigData);
}

void JSONSerializer::SaveStorageData(const std::string& path, const StorageData& data) {
    write(path, ToJsonStorageData(data));
}

void JSONSerializer::SaveConfigData(const std::string& path, const StorageConfigData& data) {
    write(path, ToJsonConfigData(data));
}

void JSONSerializer::DeleteFile(const std::string& name) const {
    // A missing file is no error here, but a failed removal throws.
    std::filesystem::remove(PathForFilename(name));
}

std::string JSONSerializer::read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Error("can't read " + path);
    return {std::istreambuf_iterator<char>(file), {}};
}

void JSONSerializer::write(const std::string& path, const std::string& text) {
    // Opening empties an existing file, so a failed write doesn't leave the old content. The flush
    // brings buffered errors, such as a full disk, into this check; the destructor would swallow
    // them.
    if (!(std::ofstream(path, std::ios::binary) << text << std::flush)) throw Error("can't write " + path);
}

}  // namespace tarnhold
