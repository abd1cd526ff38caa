/*
 * Builds an animation clip from a JSON object. readClip goes through the members and passes their
 * texts on: readTrack takes a path, a property and, through readKeys, its keys, while readCue
 * takes a time, an operation and an optional value. Assets are looked up during reading, so their
 * classes must be known by then. Anything unreadable throws, so a caller gets a whole clip or
 * none.
 */
#include "engine/animation/AnimationClip.h"

#include <algorithm>
#include <charconv>

#include "core/base/Error.h"
#include "engine/assets/Assets.h"
#include "engine/scene/FieldValue.h"

namespace tarnhold::engine {
namespace {

// Empty parts are dropped, so repeated, leading and trailing separators do no harm.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t from = 0; from < text.size();) {
        const std::size_t end = std::min(text.find(separator, from), text.size());
        if (end > from) parts.push_back(text.substr(from, end - from));
        from = end + 1;
    }
    return parts;
}

bool readNumber(const std::string& text, float& number) {
    const char* const end = text.data() + text.size();
    // The number must fill the whole text: "12px" is refused, which lets readCue take such a word
    // as text.
    return !text.empty() && std::from_chars(text.data(), end, number).ptr == end;
}
float numberOf(const std::string& text) {
    float number = 0;
    if (!readNumber(text, number)) throw FormatError("\"" + text + "\" is no number");
    return number;
}

Shared<Asset> findAsset(const std::string& class_name, const std::string& name) {
    const AssetClass* kind = findAssetClass(class_name);
    const Shared<Asset> asset = kind ? kind->find(name) : nullptr;
    if (!asset) throw FormatError("there is no " + class_name + " " + name);
    return asset;
}

// "0:0.8 0.3:1"
std::vector<ClipTrack::Key> readKeys(Moved what, const std::string& text) {
    std::vector<ClipTrack::Key> keys;
    for (const std::string& part : split(text, ' ')) {
        const std::size_t colon = part.find(':');
        if (colon == part.npos) throw FormatError("the key \"" + part + "\" has no time");
        ClipTrack::Key key{numberOf(part.substr(0, colon)), {}, nullptr};
        const std::string value = part.substr(colon + 1);
        // The property decides how a value is read: a sprite by its name, a colour into all four
        // components, anything else as one number in x. Keys are split at spaces, so no value may
        // contain one.
        if (what == Moved::sprite) {
            key.asset = findAsset("Sprite", value);
        } else if (what == Moved::color) {
            const auto color = valueOf<Color>(value);
            key.value = {color.r, color.g, color.b, color.a};
        } else {
            key.value.x = numberOf(value);
        }
        // Equal times are accepted. Since no key goes back in time, readClip can take the last one
        // as the end of the track.
        if (!keys.empty() && key.time < keys.back().time) throw FormatError("the key \"" + part + "\" comes too late");
        keys.push_back(std::move(key));
    }
    // readClip calls back() on the keys without a test and relies on this.
    if (keys.empty()) throw FormatError("there are no keys");
    return keys;
}

// "board/title@scale"
ClipTrack readTrack(const std::string& name, const std::string& keys) {
    // The position in this list is cast to Moved, so the order must match that enumeration.
    static constexpr std::string_view properties[]{"x",     "y",     "z",    "turn",   "scale",
                                                   "alpha", "color", "fill", "sprite", "active"};
    const std::size_t at = name.rfind('@');
    // The last "@" separates path and property: "board/title@scale" gives "board/title" and
    // "scale". Without one, the property is empty and refused below.
    const std::string_view wanted = std::string_view(name).substr(at == name.npos ? name.size() : at + 1);
    const auto* const found = std::find(std::begin(properties), std::end(properties), wanted);
    if (found == std::end(properties)) throw FormatError("no property \"" + std::string(wanted) + "\" can be moved");
    const auto what = static_cast<Moved>(found - std::begin(properties));
    return {name.substr(0, at), what, readKeys(what, keys)};
}

// "0.2 OnAnimationProcess 1": a number, true, false, a text or an asset such as AudioClip/horn; or a number and an asset
ClipCue readCue(const std::string& text) {
    const std::vector<std::string> words = split(text, ' ');
    if (words.size() < 2) throw FormatError("the cue \"" + text + "\" needs a time and an operation");
    ClipCue cue{numberOf(words[0]), words[1], {}, {}};
    float number = 0;
    Shared<Asset> asset;
    for (std::size_t i = 2; i < words.size(); ++i) {
        const std::string& word = words[i];
        const std::size_t slash = word.find('/');
        if (readNumber(word, number)) {
            // The dot decides the type, not the value: "1" is sent as an int, "1.0" as a float.
            const bool whole = word.find('.') == word.npos;
            cue.value = whole ? MessageValue(static_cast<int>(number)) : MessageValue(number);
        } else if (word == "true" || word == "false") {
            cue.value = word == "true";
        } else if (slash != word.npos && findAssetClass(word.substr(0, slash))) {
            // Only a known asset class before the slash leads here; other words with a slash count
            // as text.
            cue.value = asset = findAsset(word.substr(0, slash), word.substr(slash + 1));
        } else {
            // Text runs to the end of the cue with its spaces: "0.5 Say hello big world" carries
            // "hello big world". The search starts behind the operation, so an equal piece of the
            // time or of its name isn't taken.
            cue.value = text.substr(text.find(word, text.find(words[1]) + words[1].size()));
            return cue;
        }
    }
    // An asset alone makes three words and is sent as it is. "0.2 Play 3 AudioClip/horn" has four
    // and sends 3 and the horn together.
    if (asset && words.size() > 3) cue.value = CueEvent{number, asset};
    return cue;
}

}  // namespace

Shared<AnimationClip> readClip(std::string name, const JsonValue& value) {
    const auto* members = std::get_if<Shared<JsonValue::Map>>(&value.content);
    if (!members) throw FormatError("a clip is an object");
    auto clip = std::make_shared<AnimationClip>();
    clip->name = std::move(name);
    const auto reads = [&](const std::string& member, const JsonValue& content) {
        if (member == "length") {
            clip->length = valueOf<double>(content);
        } else if (member == "loop") {
            clip->loop = valueOf<bool>(content);
        } else if (member == "layer") {
            clip->layer = valueOf<std::string>(content);
        } else if (member == "next") {
            clip->next = valueOf<std::string>(content);
        } else if (member == "cues") {
            // The semicolon ends a cue, so a cue's text can't contain one.
            for (const std::string& cue : split(valueOf<std::string>(content), ';')) clip->cues.push_back(readCue(cue));
        } else if (const auto* keys = std::get_if<Shared<JsonValue::Map>>(&content.content); keys && member == "keys") {
            for (const auto& [track, text] : **keys)
                clip->tracks.push_back(readTrack(track, valueOf<std::string>(text)));
        } else {
            // A misspelt member ends here, and so does "keys" when it isn't an object.
            throw FormatError("a clip has no such member");
        }
    };
    for (const auto& [member, content] : **members) {
        try {
            reads(member, content);
        } catch (const Error& error) {
            // Puts the member's name in front, as in "cues: the cue ...", to show where the error
            // lies.
            throw FormatError(member + ": " + error.what());
        }
    }
    // Cues may be written in any order; those of the same time keep the order in which they were
    // written. The next step needs the latest at the back.
    std::stable_sort(clip->cues.begin(), clip->cues.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    double end = clip->cues.empty() ? 0 : clip->cues.back().time;
    for (const ClipTrack& track : clip->tracks) end = std::max(end, track.keys.back().time);
    // Without a positive length, the clip lasts until its last key or cue.
    if (clip->length <= 0) clip->length = end;
    constexpr double rounding = 1e-4;  // the times of keys are floats
    if (end > clip->length + rounding) throw FormatError("it ends before its last key or cue");
    // A key at 0.3 is stored as about 0.300000012. With a length of 0.3 it passes the test above,
    // and the length grows to include it.
    clip->length = std::max(clip->length, end);
    return clip;
}

}  // namespace tarnhold::engine
