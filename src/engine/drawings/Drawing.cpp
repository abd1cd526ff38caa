/*
 * Builds drawings as SVG text from the files in "pictures", by name. A name is a file, an alias
 * that crops, resizes or lays one drawing on another, or either of them with a recoloring after a
 * colon. resolve and fromAlias call each other until they reach a file, and the depth they pass
 * along ends aliases that go in circles. Each step wraps the shapes in one more group whose upper
 * left is the origin, so the next step needs to know only their size.
 */
#include "engine/drawings/Drawing.h"

#include <cstdlib>

#include "core/base/Log.h"
#include "engine/drawings/Palette.h"
#include "engine/objects/FieldTypes.h"
#include "engine/scene/FieldValue.h"
#include "engine/scene/SceneFile.h"
#include "engine/storage/Package.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

constexpr int longest_alias_chain = 8;

struct Alias {
    std::string of, on;
    Float4 crop;  // x, y, width, height from the upper left
    Float2 size;
    FIELDS(Alias, of, on, crop, size)
};

struct AliasFiles {
    std::map<std::string, JsonValue> aliases;

    // A name belongs to the first that claims it: a drawing's own file comes before an alias, and
    // an earlier alias before a later one. The others are logged and left out.
    AliasFiles() {
        for (const auto& [file, path] : packageFilesIn("pictures"))
            if (file.ends_with(".json")) guarded("pictures", [&, &path = path] { read(path); });
    }
    void read(const std::string& path) {
        const auto members = readSceneFile(path);
        for (const auto& [name, value] : *members) {
            const bool drawn = packageFilesIn("pictures").contains(name + ".svg");
            if (drawn || !aliases.emplace(name, value).second) logError(path + ": " + name + ": this name is taken");
        }
    }
};

// The numbers of an attribute; 0 for those that it lacks.
Float4 numbersIn(const std::string& attributes, const std::string& name) {
    // The space in front keeps "width" from being found in "stroke-width".
    const std::size_t at = attributes.find(" " + name + "=");
    if (at == attributes.npos) return {};
    // Skips the space, the equals sign and the opening quote; the limit keeps this inside the text
    // when it ends there.
    const char* next = attributes.c_str() + std::min(at + name.size() + 3, attributes.size());
    const auto number = [&] {
        char* end = nullptr;
        const float read = std::strtof(next, &end);
        next = end;
        return read;
    };
    // Braces evaluate from left to right, so each call goes on where the last one stopped. At the
    // closing quote strtof reads nothing and gives 0: "8" becomes 8, 0, 0, 0.
    return {number(), number(), number(), number()};
}

// The shapes, moved and stretched so that this part of them fills the size.
std::string fitted(const std::string& shapes, Float4 part, Float2 size) {
    // Asked this way round so that a NaN is refused as well. It also guards the divisions below.
    if (!(part.z > 0 && part.w > 0 && size.x > 0 && size.y > 0)) throw FormatError("it has no width or no height");
    const float x = size.x / part.z, y = size.y / part.w;
    std::string group = "<g transform=\"matrix(";
    // A part at 10, 20 of 50 by 40, fitted to 100 by 120, is scaled by 2 and 3 and moved by -20
    // and -60: its corner 10, 20 lands on 0, 0 and the opposite one, 60, 60, on 100, 120.
    for (const float number : {x, 0.0f, 0.0f, y, -part.x * x, -part.y * y}) group += " " + std::to_string(number);
    return group + ")\">" + shapes + "</g>";
}

// So that its gradients aren't taken for those of the drawing in front.
std::string withOwnIds(std::string shapes) {
    // An id and the url that refers to it get the same underscore, so they still match: "a"
    // becomes "_a" in both. The search goes on behind the opening, or it would find the same place
    // again.
    for (const std::string_view opening : {" id=\"", "url(#"})
        for (std::size_t at = 0; (at = shapes.find(opening, at)) != shapes.npos;)
            shapes.insert(at += opening.size(), "_");
    return shapes;
}

// The outline of a card, for what reaches over that of its back. It goes on beyond the card's edge: what is cut off
// there must leave nothing light behind.
std::string rimOf(const Drawing& card) {
    const auto number = [](const char* name, float value) {
        return std::string(" ") + name + "=\"" + std::to_string(value) + "\"";
    };
    return "<rect fill=\"none\" stroke=\"#1c1b2e\" stroke-width=\"4\"" + number("width", card.size.x) +
           number("height", card.size.y) + number("rx", card.rounding) + "/>";
}

Drawing fromSvg(const std::string& svg) {
    const std::size_t root = svg.find("<svg"), first = svg.find('>', root), end = svg.rfind("</svg>");
    // Without "<svg" the search for ">" starts at npos and fails too, so checking its result
    // covers both.
    if (first == svg.npos || end == svg.npos || end < first) throw FormatError("this is no SVG");
    const std::string attributes = svg.substr(root + 4, first - root - 4);
    Drawing drawing;
    drawing.size = {numbersIn(attributes, "width").x, numbersIn(attributes, "height").x};
    drawing.border = numbersIn(attributes, "data-border").x;
    drawing.rounding = numbersIn(attributes, "data-rounding").x;
    // Read only if it is there, since a missing number would come back as 0 and replace the
    // default of Drawing.
    if (attributes.find("data-foot") != attributes.npos) drawing.foot = numbersIn(attributes, "data-foot").x;
    if (attributes.find("data-detail") != attributes.npos) drawing.detail = numbersIn(attributes, "data-detail").x;
    const Float4 view = numbersIn(attributes, "viewBox");
    // The root becomes a group that keeps its attributes, such as a fill that the shapes inherit.
    // The piece cut from the file begins with the ">" that closes the group's opening tag.
    drawing.shapes = fitted("<g" + attributes + svg.substr(first, end - first) + "</g>",
                            view.z > 0 ? view : Float4{0, 0, drawing.size.x, drawing.size.y}, drawing.size);
    return drawing;
}

std::optional<Drawing> resolve(const std::string& name, int depth);

Drawing fromAlias(const JsonValue& value, int depth) {
    const auto needed = [&](const std::string& name) {
        // Checked before going deeper, so aliases that form a circle end in an error and not in a
        // full stack.
        if (depth > longest_alias_chain) throw FormatError("the aliases lead to each other without end");
        auto found = resolve(name, depth + 1);
        if (!found) throw FormatError("there is no drawing " + name);
        return *found;
    };
    // An alias that is plain text is just another name for a drawing, which is taken over
    // unchanged.
    if (const auto* other = std::get_if<std::string>(&value.content)) return needed(*other);

    const auto alias = valueOf<Alias>(value);
    const Drawing whole = needed(alias.of);
    // A crop without a width stands for the whole drawing, and a missing size for that of the
    // crop.
    const Float4 crop = alias.crop.z > 0 ? alias.crop : Float4{0, 0, whole.size.x, whole.size.y};
    Drawing drawing;
    drawing.size = alias.size.x > 0 ? alias.size : Float2{crop.z, crop.w};
    drawing.shapes = fitted(whole.shapes, crop, drawing.size);
    // Shrinking packs the detail closer: 2 in a crop 100 wide becomes 4 when that is shown 50
    // wide.
    drawing.detail = whole.detail * crop.z / drawing.size.x;
    // Foot and border describe the whole drawing, so a cropped part keeps the defaults. The border
    // grows with the width: 10 at 100 wide is 20 at 200.
    if (!(alias.crop.z > 0)) {
        drawing.foot = whole.foot;
        drawing.border = whole.border * drawing.size.x / whole.size.x;
    }
    if (!alias.on.empty()) {
        const Drawing back = needed(alias.on);
        drawing.detail = std::max(drawing.detail, back.detail * back.size.x / drawing.size.x);
        // SVG paints in the order of the text, so the back has to come first. It is stretched to
        // the size of the drawing in front.
        drawing.shapes.insert(0, fitted(withOwnIds(back.shapes), {0, 0, back.size.x, back.size.y}, drawing.size));
        drawing.rounding = back.rounding;
        // Added last, to lie over both, and only after the rounding is set, which rimOf reads.
        if (drawing.rounding > 0) drawing.shapes += rimOf(drawing);
    }
    return drawing;
}

std::optional<Drawing> resolve(const std::string& name, int depth) {
    // Split at the last colon, so recolorings apply from left to right: "a:b:c" is "a:b" recolored
    // with "c". The depth stays the same because the name gets shorter each time.
    if (const std::size_t colon = name.rfind(':'); colon != name.npos) {
        auto drawing = resolve(name.substr(0, colon), depth);
        auto shapes = drawing ? recolored(drawing->shapes, name.substr(colon + 1)) : std::nullopt;
        // A recoloring that fails gives none, just like an unknown name.
        if (!shapes) return {};
        drawing->shapes = std::move(*shapes);
        return drawing;
    }
    if (const auto svg = readPackageFileByName("pictures/" + name + ".svg")) return fromSvg(*svg);
    const auto& aliases = ofPackage<AliasFiles>().aliases;
    const auto alias = aliases.find(name);
    if (alias == aliases.end()) return {};
    return fromAlias(alias->second, depth);
}

}  // namespace

std::optional<Drawing> findDrawing(const std::string& name) {
    try {
        return resolve(name, 0);
    } catch (const FormatError& error) {
        // The inner error may speak of a drawing deep in a chain of aliases; this adds the name
        // that was asked for.
        throw FormatError("the picture " + name + ": " + error.what());
    }
}

std::vector<std::string> drawingNames() {
    std::vector<std::string> names;
    for (const auto& [file, path] : packageFilesIn("pictures"))
        if (file.ends_with(".svg")) names.push_back(file.substr(0, file.rfind('.')));
    return names;
}

// In the order of their names, and without a check that they lead to a drawing.
std::vector<std::string> aliasNames() {
    std::vector<std::string> names;
    for (const auto& [name, alias] : ofPackage<AliasFiles>().aliases) names.push_back(name);
    return names;
}

}  // namespace tarnhold::engine
