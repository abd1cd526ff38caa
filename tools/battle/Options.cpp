/*
 * Turns the command line into an Options value, or throws a UsageError whose sentence can be shown
 * to the person. Two tables drive the parsing: one maps an option to a function that takes its
 * value, the other maps a switch to the flag it sets. Numbers and mode names are checked while
 * parsing; bot and file names are only stored. An option that is not given keeps the default from
 * the struct.
 */
#include "battle/Options.h"

#include <charconv>
#include <functional>

#include "core/base/OrderedMap.h"

namespace tarnhold::battle {

// The numbers in brackets are the defaults of Options and have to change together with them. A new
// option needs its line here and its entry in one of the tables of parseOptions.
const char* const help_text =
    R"(Plays a battle one against one, with scripted players on both sides, and tells it as it goes.

    --seed N          another battle: decks, map and players follow from the number (1)
    --mode NAME       ranked; or practice, challenge, coop, raid, in which the game plays the red side
    --bot NAME        the red side is a bot: novice, regular, veteran, or plain (one without graphs)
    --stage N         the practice stage, or the season of the raid (1)
    --deck CARDS      the blue side's deck: a hero and up to six cards by number, as 1000,100,102
    --enemy CARDS     the same for the red side
    --map N           the battlefield
    --live            at the game's speed, ten frames a second; otherwise as fast as possible
    --quiet           the result only
    --save FILE       keeps the battle
    --replay FILE     plays a kept battle again
    --help            this text
)";

namespace {

// The whole text has to be a number from 0 up to the largest int.
int numberOf(const std::string& option, std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // An empty text, "+5" and a number too large for int set the error; "12a" stops before the
    // end; "-3" parses and is refused by its sign.
    if (error != std::errc() || end != text.data() + text.size() || number < 0)
        throw UsageError(option + " wants a whole number, not \"" + std::string(text) + "\".");
    return number;
}

// For "1000,100" the first piece runs from 0 to the comma at 4, the next from 5 to the end at 8;
// then at is 9 and the loop stops.
std::vector<int> numbersOf(const std::string& option, const std::string& text) {
    std::vector<int> numbers;
    // With "<=" a comma at the end leaves one more, empty piece, which numberOf refuses, as it
    // does an empty list.
    for (std::size_t at = 0; at <= text.size();) {
        const std::size_t comma = std::min(text.find(',', at), text.size());
        numbers.push_back(numberOf(option, std::string_view(text).substr(at, comma - at)));
        at = comma + 1;
    }
    return numbers;
}

int modeNamed(const std::string& name) {
    namespace MatchType = GameConst::MatchType;
    static const OrderedMap<std::string, int> modes{{"ranked", MatchType::ranked},
                                                    {"practice", MatchType::single_mode},
                                                    {"challenge", MatchType::challenge},
                                                    {"coop", MatchType::co_op_pve},
                                                    {"raid", MatchType::guild_raid}};
    if (const int* mode = modes.find(name)) return *mode;
    throw UsageError("There is no mode \"" + name + "\".");
}

}  // namespace

// Arguments are read from left to right, so when an option comes twice the later value replaces
// the earlier one, decks included.
Options parseOptions(const std::vector<std::string>& arguments) {
    Options options;
    using Take = std::function<void(const std::string& option, const std::string& value)>;
    // These functions refer to the local options and must not outlive this call.
    const OrderedMap<std::string, Take> with_value{
        {"--seed", [&](auto& option, auto& value) { options.seed = numberOf(option, value); }},
        {"--mode", [&](auto&, auto& value) { options.match_type = modeNamed(value); }},
        {"--stage", [&](auto& option, auto& value) { options.stage = numberOf(option, value); }},
        {"--map", [&](auto& option, auto& value) { options.map = numberOf(option, value); }},
        {"--deck", [&](auto& option, auto& value) { options.decks[0] = numbersOf(option, value); }},
        {"--enemy", [&](auto& option, auto& value) { options.decks[1] = numbersOf(option, value); }},
        {"--bot", [&](auto&, auto& value) { options.bot = value; }},
        {"--save", [&](auto&, auto& value) { options.save = value; }},
        {"--replay", [&](auto&, auto& value) { options.replay = value; }},
    };
    const OrderedMap<std::string, bool*> switches{
        {"--live", &options.live}, {"--quiet", &options.quiet}, {"--help", &options.help}, {"-h", &options.help}};

    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& option = arguments[i];
        // The table holds pointers to flags and find answers a pointer to the entry, hence the two
        // dereferences.
        if (bool* const* on = switches.find(option)) {
            **on = true;
        } else if (const Take* take = with_value.find(option)) {
            // Stepping i here consumes the value, so that the loop doesn't read it as an option of
            // its own.
            if (++i == arguments.size()) throw UsageError(option + " needs a value behind it.");
            (*take)(option, arguments[i]);
        } else {
            throw UsageError("There is no option \"" + option + "\".");
        }
    }
    return options;
}

}  // namespace tarnhold::battle
