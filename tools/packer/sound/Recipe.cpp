/*
 * Turns the JSON files of sounds into recipes whose notes have times in seconds and pitches in
 * hertz. For each recipe the common members are read first, then each part copies its instrument,
 * changes what it sets itself and has its text of notes laid out along the time. Helpers throw a
 * FormatError that tells only what is wrong; readRecipes adds the file and the recipe's name and
 * throws it on as a SourceError.
 */
#include "packer/sound/Recipe.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "packer/SourceFiles.h"
#include "packer/TableSource.h"

namespace tarnhold::packer {
namespace {

using Members = JsonValue::Map;

// The answer refers into the value, which has to outlive it.
template <class T>
const T& held(const JsonValue& value, const char* wanted) {
    if (const T* content = std::get_if<T>(&value.content)) return *content;
    throw FormatError(std::string("this is no ") + wanted);
}
const Members& membersOf(const JsonValue& value) {
    return *held<Shared<Members>>(value, "object");
}
const JsonValue::List& elementsOf(const JsonValue& value) {
    return *held<Shared<JsonValue::List>>(value, "list");
}
// Whole numbers are a kind of their own in a JsonValue, so both 1 and 1.5 have to be accepted
// here.
double numberOf(const JsonValue& value) {
    const auto* whole = std::get_if<std::int64_t>(&value.content);
    return whole ? static_cast<double>(*whole) : held<double>(value, "number");
}

// Serves the instrument's own members as well as those by which a part changes its copy. Once a
// preset is set, only the pan can still be changed.
void setMember(Instrument& instrument, const std::string& name, const JsonValue& value) {
    if (!instrument.preset.empty() && name != "pan") throw FormatError(name + " can't change a preset");
    static const std::map<std::string, double Instrument::*> numbers{
        {"noise", &Instrument::noise},     {"attack", &Instrument::attack}, {"decay", &Instrument::decay},
        {"release", &Instrument::release}, {"slide", &Instrument::slide},   {"vibrato", &Instrument::vibrato},
        {"pan", &Instrument::pan}};
    if (const auto number = numbers.find(name); number != numbers.end()) {
        instrument.*number->second = numberOf(value);
    } else if (name == "preset") {
        instrument.preset = held<std::string>(value, "name of a preset");
    } else if (name == "partials") {
        // A part's list replaces the instrument's instead of adding to it.
        instrument.partials.clear();
        for (const JsonValue& pair : elementsOf(value))
            instrument.partials.push_back({numberOf(elementsOf(pair).at(0)), numberOf(elementsOf(pair).at(1))});
    } else {
        throw FormatError("there is no member " + name);
    }
    // The synthesizer divides by these three.
    if (std::min({instrument.attack, instrument.decay, instrument.release}) <= 0)
        throw FormatError(name + " must be above 0");
}

// "A4", "F#3", "Bb2"
double hertzOf(const std::string& note) {
    // The place of a letter is its number of semitones above C, with blanks for the black keys: C
    // is 0, E 4, F 5, A 9.
    constexpr std::string_view letters = "C D EF G A B";
    const std::size_t letter = note.empty() ? letters.npos : letters.find(note[0]);
    const int sign = note.size() != 3 ? 0 : note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    if (letter == letters.npos || note.size() != (sign ? 3u : 2u) || note.back() < '0' || note.back() > '8')
        throw FormatError(note + " is no note");
    // Counts semitones from A4. "C4" is 9 below, 261.63 hertz; "Bb2" is 11 - 1 - 9 = 1 above A and
    // two octaves down, 116.54 hertz.
    return 440 * std::exp2((static_cast<int>(letter) + sign - 9) / 12.0 + (note.back() - '4'));
}

struct Measure {
    double step = 0.1, beat = 0;  // seconds, steps
    Members phrases;

    // The remainder is the distance to the nearest beat on either side, so a start that rounding
    // left just before a beat still counts as on it. With a beat of 3, step 3 has level 1 and step
    // 4 has 0.7. Without a beat all notes are equally loud.
    double levelAt(double start) const {
        constexpr double between_beats = 0.7;
        return beat <= 0 || std::abs(std::remainder(start / step, beat)) < 0.01 ? 1 : between_beats;
    }
};

// Answers where the last step ends.
double addNotes(Recipe::Part& part, const std::string& notes, double start, const Measure& measure) {
    std::istringstream words(notes);
    for (std::string word; words >> word;) {
        if (word == "|") continue;
        if (measure.phrases.contains(word)) {
            // A phrase is read without any phrases, so it can't contain itself or another; such a
            // name fails as no note. Its beats follow from where it is played.
            start = addNotes(part, held<std::string>(measure.phrases.at(word), "text of notes"), start,
                             {measure.step, measure.beat, {}});
            continue;
        }
        const std::size_t colon = word.find(':');
        // With a step of 0.06, "E6:3" lasts 0.18 seconds. atof gives 0 for what isn't a number,
        // which the next line refuses.
        const double seconds = measure.step * (colon == word.npos ? 1 : std::atof(word.c_str() + colon + 1));
        if (!(seconds > 0)) throw FormatError(word + " has no length");
        std::istringstream chord(word.substr(0, colon));
        // All notes of a chord get the same start, and time moves on once after them; a rest adds
        // no note but takes its time.
        for (std::string note; std::getline(chord, note, '+');)
            if (note != "-") part.notes.push_back({start, seconds, hertzOf(note), measure.levelAt(start)});
        start += seconds;
    }
    return start;
}

void addPart(Recipe& recipe, const Members& members, const Measure& measure, const Members& instruments) {
    Recipe::Part& part = recipe.parts.emplace_back();
    const std::string on = held<std::string>(members.get("on"), "name of an instrument");
    if (!instruments.contains(on)) throw FormatError("there is no instrument " + on);
    // The instrument comes first, so that the part's own members below have the last word.
    for (const auto& [name, value] : membersOf(instruments.at(on))) setMember(part.instrument, name, value);
    int repeat = 1;
    for (const auto& [name, value] : members) {
        if (name == "volume")
            part.volume = numberOf(value);
        else if (name == "repeat")
            repeat = static_cast<int>(numberOf(value));
        else if (name != "on" && name != "notes")
            setMember(part.instrument, name, value);
    }
    double end = 0;
    // Each round begins where the one before ended. The count was only collected above, because
    // the instrument has to be complete and members may come in any order.
    for (; repeat > 0; --repeat)
        end = addNotes(part, held<std::string>(members.get("notes"), "text of notes"), end, measure);
    // A loop has one length for all parts, so a shorter one would leave a gap at each turn. The
    // first part sets it; a hundredth of a step is allowed for rounding.
    if (recipe.loop && recipe.seconds > 0 && std::abs(end - recipe.seconds) > measure.step / 100)
        throw FormatError("the part on " + on + " isn't as long as the first");
    recipe.seconds = std::max(recipe.seconds, end);
}

Recipe recipeOf(const Members& members, const Members& instruments) {
    Recipe recipe;
    Measure measure;
    for (const auto& [name, value] : members) {
        if (name == "step")
            measure.step = numberOf(value);
        else if (name == "beat")
            measure.beat = numberOf(value);
        else if (name == "phrases")
            measure.phrases = membersOf(value);
        else if (name == "echo")
            recipe.echo = numberOf(value);
        else if (name == "level")
            recipe.level = numberOf(value);
        else if (name == "loop")
            recipe.loop = held<bool>(value, "true or false");
        else if (name == "stereo")
            recipe.stereo = held<bool>(value, "true or false");
        else if (name != "parts")
            throw FormatError("there is no member " + name);
    }
    // The parts wait until all other members are read, as their notes need the step, beat and
    // phrases. They are kept in a variable because the loop refers into them.
    const JsonValue parts = members.get("parts");
    for (const JsonValue& part : elementsOf(parts)) addPart(recipe, membersOf(part), measure, instruments);
    // wrapAround takes a loop's length from these seconds and divides by it.
    if (recipe.seconds <= 0) throw FormatError("it has no notes");
    return recipe;
}

}  // namespace

std::map<std::string, Recipe> readRecipes(const std::string& folder) {
    const auto instruments = readSourceObject(folder + "/instruments.json");
    std::map<std::string, Recipe> recipes;
    for (const auto& file : sourceFilesIn(folder, ".json")) {
        if (file.filename() == "instruments.json") continue;
        const auto members = readSourceObject(file);
        for (const auto& [name, value] : *members) {
            try {
                // Names have to be unique across all files, not just within one.
                if (!recipes.emplace(name, recipeOf(membersOf(value), *instruments)).second)
                    throw FormatError("this name is taken");
            } catch (const std::exception& error) {
                throw SourceError(file.string() + ": " + name + ": " + error.what());
            }
        }
    }
    return recipes;
}

}  // namespace tarnhold::packer
