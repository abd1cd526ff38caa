/*
 * Plays the parts whose instrument names a preset, with FluidSynth and a soundfont. The notes of a
 * part become start and end events in order of time; a Player renders the stretches between them
 * and lets the last one die away. The result is joined to one side if the recipe isn't stereo,
 * brought to the part's volume and added to what the caller has. One Soundfont is shared by all
 * Players and owns the font that they borrow.
 */
#include "packer/sound/Orchestra.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <span>

#include "core/base/Error.h"
#include "packer/sound/Synthesizer.h"

namespace tarnhold::packer {
namespace {

constexpr const char* soundfont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";
constexpr const char* soundfont_package = "musescore-general-soundfont-small";
// At 44100 samples a second this is about 1.45 milliseconds, so rounding to a block moves a note
// by less than one.
constexpr std::size_t block = 64;  // samples; a note begins with one of these

// The order of the members is the order of sorting. In the same block and for the same key,
// velocity 0 comes first, so a repeated note is ended before it is struck again and not right
// after.
struct Event {
    std::size_t block;
    int key, velocity;  // 0 ends the note
    auto operator<=>(const Event&) const = default;
};

std::vector<Event> eventsOf(const Recipe::Part& part) {
    constexpr double strong = 100;
    const auto blockAt = [](double time) { return static_cast<std::size_t>(std::lround(time * sample_rate / block)); };
    std::vector<Event> events;
    for (const auto& [start, seconds, hertz, level] : part.notes) {
        // 440 hertz is key 69 and 261.63 is key 60. The root makes up for amplitude growing with
        // about the square of the velocity, the default of soundfonts: level 1 gives 100, level
        // 0.7 gives 84.
        const int key = static_cast<int>(std::lround(69 + 12 * std::log2(hertz / 440)));
        events.push_back({blockAt(start), key, static_cast<int>(std::lround(strong * std::sqrt(level)))});
        events.push_back({blockAt(start + seconds), key, 0});
    }
    std::ranges::sort(events);
    return events;
}

// Unpacks what a preset needs once. Each part then has a synthesizer of its own, in which nothing rings on from others.
class Soundfont {
public:
    // The settings have to be complete before the synthesizer is made from them, and each Player's
    // is made from the same ones. With dynamic loading, samples are unpacked only for presets in
    // use; pinning keeps them there between Players.
    Soundfont() {
        if (!std::filesystem::exists(soundfont))
            throw Error(std::string(soundfont) + " is missing; it is in Debian's package " + soundfont_package);
        fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
        fluid_settings_setnum(settings, "synth.sample-rate", sample_rate);
        fluid_settings_setnum(settings, "synth.gain", 1);
        fluid_settings_setint(settings, "synth.chorus.active", 0);
        fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
        _holder = new_fluid_synth(settings);
        _id = fluid_synth_sfload(_holder, soundfont, 0);
        if (_id == FLUID_FAILED) throw Error(std::string(soundfont) + " can't be read");
        font = fluid_synth_get_sfont_by_id(_holder, _id);
        // A new synthesizer begins with these two.
        constexpr int drums = 128;
        for (const int bank : {0, drums}) fluid_synth_pin_preset(_holder, _id, bank, 0);
    }
    ~Soundfont() {
        delete_fluid_synth(_holder);
        delete_fluid_settings(settings);
    }
    Soundfont(const Soundfont&) = delete;
    Soundfont& operator=(const Soundfont&) = delete;

    // The name must match exactly, and the first match wins.
    fluid_preset_t* preset(const std::string& name) {
        fluid_sfont_iteration_start(font);
        while (fluid_preset_t* const preset = fluid_sfont_iteration_next(font)) {
            if (fluid_preset_get_name(preset) != name) continue;
            fluid_synth_pin_preset(_holder, _id, fluid_preset_get_banknum(preset), fluid_preset_get_num(preset));
            return preset;
        }
        throw Error("the soundfont has no " + name);
    }

    fluid_settings_t* const settings = new_fluid_settings();
    fluid_sfont_t* font = nullptr;

private:
    fluid_synth_t* _holder = nullptr;
    int _id = 0;
};

class Player {
public:
    Player(const Instrument& instrument, double echo) {
        // Made with the first Player, so sounds without presets can be rendered where the
        // soundfont isn't installed. It stays until the program ends and so outlives the Players.
        static Soundfont soundfont;
        constexpr int hall = 91;  // MIDI's number for how much of it is heard
        fluid_preset_t* const preset = soundfont.preset(instrument.preset);
        _font = soundfont.font;
        _synth = new_fluid_synth(soundfont.settings);
        const int id = fluid_synth_add_sfont(_synth, _font);
        fluid_synth_program_select(_synth, 0, id, fluid_preset_get_banknum(preset), fluid_preset_get_num(preset));
        // The generator counts from -500 at the left to 500 at the right.
        fluid_synth_set_gen(_synth, 0, GEN_PAN, static_cast<float>(instrument.pan * 500));
        // An echo of 0.2 gives 70; from about 0.36 on it stays at 127, the highest value of a MIDI
        // controller.
        fluid_synth_cc(_synth, 0, hall, static_cast<int>(std::min(echo * 350, 127.0)));
    }
    ~Player() {
        // Deleting a synthesizer frees the fonts still in it, and this one belongs to the
        // Soundfont, so it is taken out first.
        fluid_synth_remove_sfont(_synth, _font);
        delete_fluid_synth(_synth);
    }
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    void take(const Event& event) {
        if (event.velocity > 0)
            fluid_synth_noteon(_synth, 0, event.key, event.velocity);
        else
            fluid_synth_noteoff(_synth, 0, event.key);
    }
    // Left and right in turn.
    void play(std::span<float> samples) {
        // Both sides go into one buffer: the left from index 0, the right from 1, each in steps of
        // 2.
        fluid_synth_write_float(_synth, static_cast<int>(samples.size() / 2), samples.data(), 0, 2, samples.data(), 1,
                                2);
    }

private:
    fluid_sfont_t* _font;
    fluid_synth_t* _synth;
};

// Needs sorted events, as playUntil can only go forward. Events of one block render nothing
// between them.
std::vector<float> playedBy(Player& player, const std::vector<Event>& events) {
    std::vector<float> samples;
    const auto playUntil = [&](std::size_t end) {
        const std::size_t begin = samples.size();
        samples.resize(end * block * 2);
        player.play(std::span(samples).subspan(begin));
    };
    for (const Event& event : events) {
        playUntil(event.block);
        player.take(event);
    }
    // It rings on until hardly anything is left, which fades.
    constexpr std::size_t some = 32 * block * 2;
    const double most = loudnessOf(samples, 2);
    // Adds 32 blocks at a time, about 46 milliseconds, until the newest are 200 times (46
    // decibels) below the loudest moment. The first round always runs, so there is enough for
    // last(some) and for the fade.
    do playUntil(samples.size() / block / 2 + 32);
    while (loudnessOf(std::span(samples).last(some), 2) > most / 200);
    for (std::size_t i = 0; i < some; ++i)
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(some);
    return samples;
}

// Works in place, since the index written is never ahead of those read.
void joinSides(std::vector<float>& samples) {
    for (std::size_t i = 0; i < samples.size(); i += 2) samples[i / 2] = samples[i] + samples[i + 1];
    samples.resize(samples.size() / 2);
}

}  // namespace

void addPlayed(std::vector<float>& samples, const Recipe& recipe, const Recipe::Part& part) {
    Player player(part.instrument, recipe.echo);
    std::vector<float> played = playedBy(player, eventsOf(part));
    if (!recipe.stereo) joinSides(played);
    // Presets differ in loudness; a part's volume is to mean the same for all.
    const double loudness = loudnessOf(played, recipe.sides());
    if (loudness < 0.0001) throw Error(part.instrument.preset + " can't play these notes");
    // Volume 1 comes to a loudness of 0.5. A part of volume 0.5 that played at 0.05 is multiplied
    // by 5. The check above also keeps this from dividing by almost nothing.
    const double gain = part.volume / 2 / loudness;
    samples.resize(std::max(samples.size(), played.size()));
    for (std::size_t i = 0; i < played.size(); ++i) samples[i] += static_cast<float>(played[i] * gain);
}

}  // namespace tarnhold::packer
