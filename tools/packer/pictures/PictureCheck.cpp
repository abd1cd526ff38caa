/*
 * Gathers the names of all pictures of a data folder, then checks that every name used for one is
 * among them and that each SVG keeps to what gets drawn. A small scanner turns an SVG's text into
 * a flat list of elements, which faultsOfSvg judges. PictureNames collects names and faults: its
 * constructor has to know all drawings and aliases before the tables are held against it. Faults
 * are gathered as texts rather than thrown, so that checkPictures can show them all at once.
 */
#include "packer/pictures/PictureCheck.h"

#include <algorithm>
#include <map>
#include <set>

#include "packer/SourceFiles.h"
#include "packer/TableSource.h"

namespace tarnhold::packer {
namespace {

using Words = std::set<std::string, std::less<>>;

const Words drawn_elements{"svg",  "g",        "defs",    "path",           "rect",           "circle", "ellipse",
                           "line", "polyline", "polygon", "linearGradient", "radialGradient", "stop"};
// The name alone decides: even filter="none" is reported.
const Words dropped_attributes{"clip-path",   "mask",          "filter",       "class",      "style",
                               "paint-order", "vector-effect", "marker-start", "marker-mid", "marker-end"};
const Words paint_attributes{"fill", "stroke", "stop-color"};
// Only these columns are looked at. A new column that names pictures has to be added here, or its
// values go unchecked.
const Words picture_columns{"icon",      "image",      "skill_icon", "portrait_main",   "portrait_battle",
                            "minimap",   "grade_icon", "boss_image", "icon_coin",       "icon_title",
                            "icon_card", "icon_image", "rune_icon",  "custom_thumbnail"};

// A start tag. Nesting isn't kept, so no check can ask for the element around it.
struct Element {
    std::string name;
    std::map<std::string, std::string> attributes;
};

std::vector<Element> elementsOfSvg(const std::string& svg) {
    constexpr const char* blanks = " \t\r\n";
    std::vector<Element> elements;
    for (std::size_t at = svg.find('<'); at != svg.npos; at = svg.find('<', at)) {
        // A comment runs to its "-->", so that tags inside it aren't taken for elements. Without
        // an end, find answers npos, which also ends the loop.
        const std::size_t end = svg.find(svg.compare(at, 4, "<!--") == 0 ? "-->" : ">", at);
        const std::string tag = svg.substr(at + 1, end - at - 1);
        at = end;
        if (tag.find_first_of("/!?") == 0) continue;
        std::size_t next = tag.find_first_of(" \t\r\n/");
        Element& element = elements.emplace_back(Element{tag.substr(0, next), {}});
        // Reads name="value" pairs. For the tag rect width="5", next is 4, equals 10 and the
        // closing quote 13, so the value is the one character at 12, and the search goes on at 14.
        // The quote is whatever character follows the equals sign, so single quotes work too.
        for (std::size_t equals; (equals = tag.find('=', next)) != tag.npos && equals + 1 < tag.size();) {
            const std::size_t name = tag.find_first_not_of(blanks, next), close = tag.find(tag[equals + 1], equals + 2);
            element.attributes[tag.substr(name, equals - name)] = tag.substr(equals + 2, close - equals - 2);
            next = close == tag.npos ? close : close + 1;
        }
    }
    return elements;
}

bool isPaint(const std::string& value, const Words& ids) {
    // Cuts the five characters before the id and the bracket after it: "url(#sky)" has nine, so
    // three are left, "sky".
    if (value.starts_with("url(#")) return ids.contains(value.substr(5, value.size() - 6));
    // "#fff" and "#a0b1c2" pass; colour names such as "red" don't.
    const bool digits = value.starts_with('#') && value.find_first_not_of("0123456789abcdefABCDEF", 1) == value.npos;
    return value == "none" || (digits && (value.size() == 4 || value.size() == 7));
}

// The pictures of a data folder, and what is wrong with them.
class PictureNames {
public:
    std::vector<std::string> faults;

    explicit PictureNames(const std::string& data_folder) : _palette(readSourceObject(data_folder + "/palette.json")) {
        const std::string folder = data_folder + "/pictures";
        for (const auto& file : sourceFilesIn(folder, ".png")) add(file, file.stem());
        for (const auto& file : sourceFilesIn(folder, ".svg")) {
            add(file, file.stem());
            for (const std::string& fault : faultsOfSvg(readSourceText(file)))
                faults.push_back(file.string() + ": " + fault);
        }
        // Aliases are checked in a second pass, since one may name another that stands further on
        // or in a later file.
        std::map<std::string, Shared<JsonValue::Map>> alias_files;
        for (const auto& file : sourceFilesIn(folder, ".json"))
            for (const auto& [name, alias] : *(alias_files[file] = readSourceObject(file))) add(file, name);
        for (const auto& [file, aliases] : alias_files)
            for (const auto& [name, alias] : *aliases) needAllIn(file + ": " + name, alias);
    }

    // A text, or each text of an object.
    void needAllIn(const std::string& where, const JsonValue& value) {
        if (const auto* members = std::get_if<Shared<JsonValue::Map>>(&value.content))
            for (const auto& [name, member] : **members) needAllIn(where, member);
        // Numbers, null and lists pass without a fault, and an empty text asks for no picture.
        const auto* name = std::get_if<std::string>(&value.content);
        if (name && !name->empty() && !has(*name)) faults.push_back(where + ": there is no picture " + *name);
    }

private:
    void add(const std::string& file, const std::string& name) {
        // The name stays known after a clash, so its users aren't reported as well.
        if (!_names.insert(name).second) faults.push_back(file + ": the name " + name + " is taken");
    }
    // What follows a colon is a colour of the palette, taken off from the right: "chest:gold:dark"
    // needs the colours dark and gold and the picture chest.
    bool has(const std::string& name) const {
        const std::size_t colon = name.rfind(':');
        if (colon == name.npos) return _names.contains(name);
        return _palette->contains(name.substr(colon + 1)) && has(name.substr(0, colon));
    }

    Shared<JsonValue::Map> _palette;
    Words _names;
};

// The packed table has its column names in "c" and its rows in "r" as lists of the same order, so
// the index of a column finds its value in each row. The fault names table and column but not the
// row; the same missing picture in ten rows gives ten equal lines, which faultsOfPictures makes
// one.
void needPicturesOf(const PackedTable& table, PictureNames& names) {
    using List = Shared<JsonValue::List>;
    const auto members = std::get<Shared<JsonValue::Map>>(readCommentedJson(table.json).content);
    const List columns = std::get<List>(members->at("c").content), rows = std::get<List>(members->at("r").content);
    for (std::size_t i = 0; i < columns->size(); ++i) {
        const auto& column = std::get<std::string>(columns->at(i).content);
        if (!picture_columns.contains(column)) continue;
        for (const JsonValue& row : *rows)
            names.needAllIn(table.name + "." + column, std::get<List>(row.content)->at(i));
    }
}

// Their rows are objects.
void needPicturesOfPushed(const std::filesystem::path& file, PictureNames& names) {
    const auto table = readSourceObject(file);
    for (const JsonValue& row : *std::get<Shared<JsonValue::List>>(table->at("rows").content))
        for (const auto& [column, value] : *std::get<Shared<JsonValue::Map>>(row.content))
            if (picture_columns.contains(column)) names.needAllIn(file.stem().string() + "." + column, value);
}

}  // namespace

std::vector<std::string> faultsOfSvg(const std::string& svg) {
    const std::vector<Element> elements = elementsOfSvg(svg);
    // Answers at once, as the checks below need a root element.
    if (elements.empty() || elements[0].name != "svg" || svg.find("</svg>") == svg.npos) return {"this is no SVG"};
    std::vector<std::string> faults;
    if (!elements[0].attributes.contains("width") || !elements[0].attributes.contains("height"))
        faults.push_back("it has no width or no height");
    // Gradients are collected before any paint is checked, because a shape may use one that is
    // defined after it.
    Words ids;
    for (const Element& element : elements)
        if (element.name.ends_with("Gradient") && element.attributes.contains("id"))
            ids.insert(element.attributes.at("id"));
    for (const auto& [element, attributes] : elements) {
        if (!drawn_elements.contains(element)) faults.push_back("<" + element + "> isn't drawn");
        for (const auto& [name, value] : attributes) {
            // Opacity is a fault only on a group or the root; on a single path it passes.
            const bool of_group = name == "opacity" && (element == "g" || element == "svg");
            if (of_group || dropped_attributes.contains(name))
                faults.push_back(name + " of <" + element + "> isn't drawn");
            if (paint_attributes.contains(name) && !isPaint(value, ids))
                faults.push_back(value + " is no #colour or gradient");
        }
    }
    return faults;
}

std::vector<std::string> faultsOfPictures(const std::string& data_folder, const TableSource& tables) {
    PictureNames names(data_folder);
    for (const PackedTable& table : tables.tables()) needPicturesOf(table, names);
    for (const auto& file : sourceFilesIn(data_folder + "/pushed", ".json")) needPicturesOfPushed(file, names);
    // unique drops only equal neighbours, so the sort has to come first.
    std::ranges::sort(names.faults);
    names.faults.erase(std::unique(names.faults.begin(), names.faults.end()), names.faults.end());
    return names.faults;
}

// main calls this before write, so a single fault keeps the pack from being written.
void checkPictures(const std::string& data_folder, const TableSource& tables) {
    std::string lines;
    for (const std::string& fault : faultsOfPictures(data_folder, tables)) lines += (lines.empty() ? "" : "\n") + fault;
    if (!lines.empty()) throw SourceError(lines);
}

}  // namespace tarnhold::packer
