/*
 * Offers one path for each direction: textOf turns a record with FIELDS into text, and recordOf
 * parses text into a fresh record. The static methods work on texts or full paths, while an
 * instance adds its folder to names. Both kinds of loading go through load, which tells a missing
 * file from a broken one.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/codec/JsonRecord.h"
#include "match/ai/graph/StorageData.h"

namespace tarnhold {

// Graphs and configurations as JSON texts and files. A text that doesn't parse is an error; a missing member keeps its
// default, and a missing file gives none.
class JSONSerializer {
public:
    using Nodes = std::vector<Shared<AINode>>;

    static std::string ToJsonStorageData(const StorageData& data);
    static StorageData FromJsonStorageData(std::string_view json);
    static std::string ToJsonConfigData(const StorageConfigData& data);
    static StorageConfigData FromJsonConfigData(std::string_view json);
    static std::string ToJsonAINodeList(const Nodes& list);
    static Nodes FromJsonAINodeList(std::string_view json);

    // Of texts, integers or floats: {"array": [...]} and {"items": [{"key": ..., "value": ...}]}.
    template <class T>
    static std::string ToJsonArray(const std::vector<T>& array) {
        return textOf(Array<T>{array});
    }
    template <class T>
    static std::vector<T> FromJsonArray(std::string_view json) {
        return recordOf<Array<T>>(json).array;
    }
    // The entries become an array of pairs, whose order JSON keeps, so FromJsonDictionary adds
    // them back in the order in which they were written.
    template <class T>
    static std::string ToJsonDictionary(const OrderedMap<std::string, T>& dictionary) {
        Dictionary<T> shape;
        for (const auto& [key, value] : dictionary) shape.items.push_back({key, value});
        return textOf(shape);
    }
    template <class T>
    static OrderedMap<std::string, T> FromJsonDictionary(std::string_view json) {
        OrderedMap<std::string, T> dictionary;
        for (const Item<T>& item : recordOf<Dictionary<T>>(json).items) dictionary.add(item.key, item.value);
        return dictionary;
    }

    // By full paths.
    static bool PathExists(const std::string& path);
    static std::optional<StorageData> LoadStorageData(const std::string& path);
    static std::optional<StorageConfigData> LoadConfigData(const std::string& path);
    static void SaveStorageData(const std::string& path, const StorageData& data);
    static void SaveConfigData(const std::string& path, const StorageConfigData& data);

    // By names, which are appended to the folder's path as they are.
    explicit JSONSerializer(std::string data_folder) : _data_folder(std::move(data_folder)) {}
    // No separator is put in: "saves/" and "a.json" give "saves/a.json", but "saves" gives
    // "savesa.json".
    std::string PathForFilename(const std::string& name) const { return _data_folder + name; }
    bool FileExists(const std::string& name) const { return PathExists(PathForFilename(name)); }
    void DeleteFile(const std::string& name) const;
    // A call without a template argument lands here, since Record can't be deduced from a name.
    // Other records need Load<Record>(name).
    std::optional<Nodes> Load(const std::string& name) const { return load(PathForFilename(name), FromJsonAINodeList); }
    void Save(const std::string& name, const Nodes& list) const {
        write(PathForFilename(name), ToJsonAINodeList(list));
    }
    template <class Record>
    std::optional<Record> Load(const std::string& name) const {
        return load(PathForFilename(name), recordOf<Record>);
    }
    // For a node list the plain overload above wins over this template, so its records go through
    // ToJsonAINodeList.
    template <class Record>
    void Save(const std::string& name, const Record& data) const {
        write(PathForFilename(name), textOf(data));
    }

private:
    template <class T>
    struct Array {
        std::vector<T> array;
        FIELDS(Array, array)
    };
    template <class T>
    struct Item {
        std::string key;
        // The braces make a number 0 when an item has no value; without them it would be
        // indeterminate.
        T value{};
        FIELDS(Item, key, value)
    };
    template <class T>
    struct Dictionary {
        std::vector<Item<T>> items;
        FIELDS(Dictionary, items)
    };

    template <class Record>
    static std::string textOf(const Record& record) {
        return writeRecord(record).encode();
    }
    template <class Record>
    static Record recordOf(std::string_view json) {
        const JsonObject object(json);
        // A valid JSON array at the top level is refused too, as the records are read by member
        // names.
        if (!object) throw FormatError("the text is no JSON object");
        // Record needs a default constructor, and its initial values are what missing members
        // keep.
        Record record;
        readRecord(object, record);
        return record;
    }
    // T follows from the parser that is passed: FromJsonConfigData makes this an optional
    // StorageConfigData. The text that read returns lives just until parse is done, so a parser
    // must not return views into it.
    template <class T>
    static std::optional<T> load(const std::string& path, T (*parse)(std::string_view)) {
        return PathExists(path) ? std::optional(parse(read(path))) : std::nullopt;
    }
    static std::string read(const std::string& path);
    static void write(const std::string& path, const std::string& text);

    std::string _data_folder;
};

}  // namespace tarnhold
