/*
 * Looks up the colours of palette.json and swaps those of blue within the text of an SVG. Both
 * public functions get their tones through tonesOf, whose null for an unknown name becomes an
 * empty optional.
 */
#include "engine/drawings/Palette.h"

#include <strings.h>

#include <array>

#include "engine/scene/FieldValue.h"
#include "engine/scene/SceneFile.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

using Tones = std::array<std::string, 3>;

struct PaletteFile {
    std::map<std::string, Tones, std::less<>> tones;

    PaletteFile() {
        if (const auto members = readSceneFile("palette.json"))
            for (const auto& [name, value] : *members) tones[name] = valueOf<Tones>(value);
    }
};

const Tones* tonesOf(std::string_view name) {
    const auto& all = ofPackage<PaletteFile>().tones;
    const auto found = all.find(name);
    return found == all.end() ? nullptr : &found->second;
}

}  // namespace

std::optional<std::string> paletteColor(std::string_view name) {
    // An index into the tones, light first: "gold-" gives 2. The sign has to go before the lookup,
    // which compares whole names.
    const std::size_t tone = name.ends_with('+') ? 0 : name.ends_with('-') ? 2 : 1;
    if (tone != 1) name.remove_suffix(1);
    const Tones* tones = tonesOf(name);
    if (!tones) return {};
    return (*tones)[tone];
}

std::optional<std::string> recolored(std::string svg, std::string_view name) {
    const Tones *from = tonesOf("blue"), *to = tonesOf(name);
    if (!from || !to) return {};
    // Goes on behind this '#', so that a colour just put in isn't itself replaced by a later
    // match.
    for (std::size_t at = svg.find('#'); at != svg.npos; at = svg.find('#', at + 1)) {
        for (std::size_t tone = 0; tone < from->size(); ++tone) {
            const std::string& blue = (*from)[tone];
            if (strncasecmp(svg.c_str() + at, blue.c_str(), blue.size()) != 0) continue;
            svg.replace(at, blue.size(), (*to)[tone]);
            break;
        }
    }
    return svg;
}

}  // namespace tarnhold::engine
