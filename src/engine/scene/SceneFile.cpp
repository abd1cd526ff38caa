/*
 * Reads JSON files of the package and makes finished objects of them. readSceneFile() works in
 * three steps: readObject() parses, Models::joined() puts the file over what its "@like" members
 * name, and filledIn() replaces the parameters. Joined models stay in _known and are shared, so
 * these steps build new objects and leave the old ones as they are. What is wrong leaves as a
 * SceneError that begins with the file.
 */
#include "engine/scene/SceneFile.h"

#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

using Map = JsonValue::Map;
using List = JsonValue::List;

constexpr int longest_chain = 16;  // of files that take over from each other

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

template <class T>
JsonValue holding(T content) {
    JsonValue value;
    value.content = makeShared<T>(std::move(content));
    return value;
}

Shared<Map> readObject(const std::string& path) {
    const auto text = readPackageFileByName(path);
    if (!text) return {};
    const auto members = as<Map>(parse(path, *text));
    if (!members) throw SceneError(path + ": this is no object");
    return members;
}

// Objects are joined member by member, and nodes that no field names add up. All else is replaced.
Map putOver(Map below, const Map& above) {
    // below is a copy, so an object that _known shares with it does not change. {"a": {"x": 1,
    // "y": 2}} under {"a": {"y": 3}} gives {"a": {"x": 1, "y": 3}}.
    for (const auto& [name, value] : above) {
        const JsonValue there = below.get(name);
        if (as<Map>(there) && as<Map>(value)) {
            below.set(name, holding(putOver(*as<Map>(there), *as<Map>(value))));
        } else if ((name == "@under" || name == "@more") && as<List>(there) && as<List>(value)) {
            List both = *as<List>(there);
            for (const JsonValue& node : *as<List>(value)) both.push_back(node);
            below.set(name, holding(std::move(both)));
        } else {
            below.set(name, value);
        }
    }
    return below;
}

// What "@like" names is read and joined once, and never changed.
class Models {
public:
    JsonValue joined(const std::string& path, const JsonValue& value, int depth) {
        if (const auto members = as<Map>(value)) return holding(joined(path, *members, depth));
        const auto list = as<List>(value);
        if (!list) return value;
        List elements;
        for (const JsonValue& element : *list) elements.push_back(joined(path, element, depth));
        return holding(std::move(elements));
    }

    Map joined(const std::string& path, const Map& members, int depth) {
        // own is put over base at the end, so it does not matter where "@like" stands among the
        // members. Of several models, a later one wins over those before it.
        Map base, own;
        for (const auto& [name, value] : members) {
            if (name != "@like")
                own.set(name, joined(path, value, depth));
            else if (const auto several = as<List>(value))
                for (const JsonValue& one : *several) base = putOver(std::move(base), model(path, one, depth));
            else
                base = model(path, value, depth);
        }
        return putOver(std::move(base), own);
    }

private:
    const Map& model(const std::string& path, const JsonValue& like, int depth) {
        const auto* name = std::get_if<std::string>(&like.content);
        if (!name) throw SceneError(path + ": @like: this is no name of a file");
        if (const auto known = _known.find(*name); known != _known.end()) return known->second;
        // A model enters _known after it is joined, so a file that takes over from itself is not
        // found there and comes back one deeper each time. Depths 0 to 16 pass, and 17 throws.
        if (depth > longest_chain) throw SceneError(path + ": @like: the files take over from each other without end");
        const bool is_style = name->starts_with('.');
        // ".title" is the member "title" of styles.json, while "parts/box" is the file
        // parts/box.json.
        const std::string file = is_style ? "styles.json" : *name + ".json";
        const auto members = is_style ? style(name->substr(1)) : readObject(file);
        if (!members) throw SceneError(path + ": @like: there is no " + (is_style ? "style " + *name : "file " + file));
        Map whole = joined(file, *members, depth + 1);
        // Later insertions into a std::map do not move this entry, so the returned reference stays
        // good.
        return _known[*name] = std::move(whole);
    }

    Shared<Map> style(const std::string& name) {
        if (!_styles) _styles = readObject("styles.json");
        return _styles ? as<Map>(_styles->get(name)) : nullptr;
    }

    std::map<std::string, Map> _known;
    Shared<Map> _styles;
};

// An object and those around it: the nearest member "$title" gives each "$title" below it its value.
struct Parameters {
    const Map& members;
    const Parameters* around;
};

bool isParameter(const JsonValue& value) {
    const auto* text = std::get_if<std::string>(&value.content);
    // "$title" is a parameter; "$", "$5" and "$Title" are plain text.
    return text && text->size() > 1 && text->front() == '$' && (*text)[1] >= 'a' && (*text)[1] <= 'z';
}

bool isNull(const JsonValue& value) {
    return std::holds_alternative<std::monostate>(value.content);
}

// A member whose parameter is null is left out; an object whose "@if" is null is null, and left out of a list.
JsonValue filledIn(const std::string& path, const JsonValue& value, const Parameters* around) {
    if (isParameter(value)) {
        const auto& name = std::get<std::string>(value.content);
        // The value found is filled in with the objects around its giver, without the giver
        // itself. So "$title": "$title" hands on the value from further out instead of finding
        // itself without end.
        for (const Parameters* at = around; at; at = at->around)
            if (const JsonValue* given = at->members.find(name)) return filledIn(path, *given, at->around);
        throw SceneError(path + ": " + name + " has no value");
    }
    if (const auto list = as<List>(value)) {
        List elements;
        for (const JsonValue& element : *list)
            if (JsonValue filled = filledIn(path, element, around); !isNull(filled) || isNull(element))
                elements.push_back(std::move(filled));
        return holding(std::move(elements));
    }
    const auto members = as<Map>(value);
    if (!members) return value;
    const Parameters here{*members, around};
    // The object's own parameters count for its condition. It takes null to drop the object; false
    // or 0 keeps it.
    if (const JsonValue* condition = members->find("@if"); condition && isNull(filledIn(path, *condition, &here)))
        return {};
    Map filled;
    for (const auto& [name, member] : *members) {
        // These members have served their purpose here, and the builder would not know them.
        if (name.starts_with('$') || name == "@if") continue;
        if (JsonValue made = filledIn(path, member, &here); !isNull(made) || !isParameter(member))
            filled.set(name, std::move(made));
    }
    return holding(std::move(filled));
}

}  // namespace

Shared<Map> readSceneFile(const std::string& path) {
    const auto members = readObject(path);
    if (!members) return {};
    // Joining comes before filling in, so a file can give the value for a "$title" that its model
    // uses. A file whose own "@if" is null comes back as none.
    return as<Map>(filledIn(path, holding(ofPackage<Models>().joined(path, *members, 0)), nullptr));
}

// The entries come as they were parsed; "@like" and parameters are not worked on here.
Shared<List> readSceneList(const std::string& path) {
    const auto text = readPackageFileByName(path);
    if (!text) return {};
    const auto list = as<List>(parse(path, *text));
    if (!list) throw SceneError(path + ": this is no list");
    return list;
}

}  // namespace tarnhold::engine
