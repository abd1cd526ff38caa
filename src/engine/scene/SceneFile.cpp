#include "engine/scene/SceneFile.h"

#include "engine/storage/Package.h"

namespace tarnhold::engine {
namespace {

using Map = JsonValue::Map;
using List = JsonValue::List;

constexpr int longest_chain = 10;  // of files that take over from each other

JsonValue parse(const std::string& path, std::string_view text) {
    try {
        return readCommentedJson(text);
    } catch (const FormatError& error) {
        throw SceneError(path + ": " + error.what());
    }
}

template <class T>
Shared<T> as(const JsonValue& value) {
    const auto* held = std::get_if<Shared<T>>(&value.content);
    return held ? *held : Shared<T>();
}

// Objects are joined member by member, all else is replaced.
void putOver(Map& below, const Map& above) {
    for (const auto& [name, value] : above) {
        const JsonValue* there = below.find(name);
        const auto lower = there ? as<Map>(*there) : nullptr, upper = as<Map>(value);
        if (lower && upper)
            putOver(*lower, *upper);
        else
            below.set(name, value);
    }
}

void takeOver(const std::string& path, const Shared<Map>& members, int depth) {
    if (depth > longest_chain) throw SceneError(path + ": @like: the files take over from each other without end");
    for (auto& [name, value] : *members) {
        if (const auto below = as<Map>(value)) takeOver(path, below, depth);
        if (const auto list = as<List>(value))
            for (const JsonValue& element : *list)
                if (const auto below = as<Map>(element)) takeOver(path, below, depth);
    }
    const JsonValue* like = members->find("@like");
    if (!like) return;
    const auto* name = std::get_if<std::string>(&like->content);
    if (!name) throw SceneError(path + ": @like: this is no name of a file");
    const std::string other = *name + ".json";
    const auto text = readPackageFile(other);
    if (!text) throw SceneError(path + ": @like: there is no file " + other);
    const auto base = as<Map>(parse(other, *text));
    if (!base) throw SceneError(other + ": this is no object");
    takeOver(other, base, depth + 1);
    members->remove("@like");
    putOver(*base, *members);
    *members = *base;
}

}  // namespace

Shared<Map> readSceneFile(const std::string& path) {
    const auto text = readPackageFile(path);
    if (!text) return {};
    const auto members = as<Map>(parse(path, *text));
    if (!members) throw SceneError(path + ": this is no object");
    takeOver(path, members, 0);
    return members;
}

Shared<List> readSceneList(const std::string& path) {
    const auto text = readPackageFile(path);
    if (!text) return {};
    const auto list = as<List>(parse(path, *text));
    if (!list) throw SceneError(path + ": this is no list");
    return list;
}

}  // namespace tarnhold::engine
