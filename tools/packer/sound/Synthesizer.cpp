/*
 * Renders a recipe to samples by adding up its notes, each made of decaying sine waves and
 * filtered noise. Echo, the parts played by presets, the wrap of a loop and the final level follow
 * in an order that matters. Stereo samples alternate left and right throughout, so every length
 * and shift is a multiple of the number of sides.
 */
#include "packer/sound/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <numbers>
#include <random>

#include "packer/sound/Orchestra.h"

namespace tarnhold::packer {
namespace {

// The vibrato takes a quarter of a second to reach its full depth, so short notes stay almost
// straight.
constexpr double full_turn = 2 * std::numbers::pi, highest_peak = 0.9, vibrato_hertz = 5.5, vibrato_grows = 0.25;
constexpr double echo_delays[]{0.083, 0.149, 0.229, 0.331};  // no two in a simple ratio: a room, not a canyon

std::size_t samplesIn(double seconds) {
    return static_cast<std::size_t>(std::lround(seconds * sample_rate));
}

// White noise through a band filter, about as loud at any pitch.
class BandNoise {
public:
    // The seed is the note's first sample, which gives the same noise in every run. One is added
    // because this generator treats 0 like 1.
    explicit BandNoise(std::size_t seed) : _random(static_cast<unsigned>(seed) + 1) {}

    double next(double hertz) {
        // The cap is reached at about 7720 hertz. This filter would grow without end from a width
        // of about 1.24 on.
        const double width = std::min(full_turn * hertz / sample_rate, 1.1);
        const double white = static_cast<double>(_random()) / std::minstd_rand::max() * 2 - 1;
        _low += width * _band;
        _band += width * (white - _low - _band);
        return _band / std::sqrt(width);
    }

private:
    std::minstd_rand _random;
    double _low = 0, _band = 0;
};

// A partial as a pointer that turns and shrinks: its height is the sample.
struct Ringing {
    double ratio, kept;
    std::complex<double> pointer, turn;
};

void addNote(std::vector<float>& samples, const Recipe& recipe, const Recipe::Part& part, const Recipe::Note& note) {
    constexpr std::size_t steady = 32;  // samples of one pitch
    const Instrument& voice = part.instrument;
    const std::size_t first = samplesIn(note.start), count = samplesIn(note.seconds + voice.release);
    const std::size_t sides = recipe.sides();
    samples.resize(std::max(samples.size(), (first + count) * sides));
    // Squares of cosine and sine add up to 1, so a sound is equally strong at each place: the
    // middle gives both sides 0.707. With one side the pan has no effect.
    const double angle = (voice.pan + 1) * std::numbers::pi / 4, volume = part.volume * note.level;
    const std::array gains{sides == 1 ? volume : volume * std::cos(angle), volume * std::sin(angle)};

    // What is kept per sample. A partial of ratio 1 falls to 0.37 in the decay time, one of ratio
    // 4 in half of it.
    const auto keptAt = [&](double ratio) { return std::exp(-std::sqrt(ratio) / (voice.decay * sample_rate)); };
    std::vector<Ringing> partials;
    // Partials from 19845 hertz up are left out, since above half the sample rate they would fold
    // back as wrong tones. The turn of 0 is replaced in the first round below, before it is used.
    for (const auto& [ratio, level] : voice.partials)
        if (note.hertz * ratio < sample_rate * 0.45) partials.push_back({ratio, keptAt(ratio), level, 0});
    double hiss = voice.noise, hertz = note.hertz;
    BandNoise noise(first);
    for (std::size_t i = 0; i < count; ++i) {
        const double time = static_cast<double>(i) / sample_rate;
        // The pitch is worked out anew every 32 samples, about 0.7 milliseconds. The pointer keeps
        // its angle, so the wave goes on without a jump.
        if (i % steady == 0) {
            const double trembling = voice.vibrato * std::min(time / vibrato_grows, 1.0);
            const double bend = voice.slide * std::min(time / note.seconds, 1.0) +
                                trembling * std::sin(full_turn * vibrato_hertz * time);
            hertz = note.hertz * std::exp2(bend / 12);
            for (Ringing& partial : partials)
                partial.turn = std::polar(partial.kept, full_turn * hertz * partial.ratio / sample_rate);
        }
        double value = voice.noise > 0 ? noise.next(hertz) * (hiss *= keptAt(1)) : 0;
        for (Ringing& partial : partials) value += (partial.pointer *= partial.turn).imag();
        // Stays 1 until the note's length is over, then falls to 0 during the release.
        const double released = std::clamp(1 - (time - note.seconds) / voice.release, 0.0, 1.0);
        value *= std::min(time / voice.attack, 1.0) * released * released;
        for (std::size_t side = 0; side < sides; ++side)
            samples[(first + i) * sides + side] += static_cast<float>(value * gains[side]);
    }
}

// It comes back from the other side each time.
void addEcho(std::vector<float>& samples, double strength, std::size_t sides) {
    // Each echo is made from the sound as it was, not from earlier echoes. A strength of 0.2 gives
    // 0.2, 0.12, 0.072 and 0.0432.
    const std::vector<float> dry = samples;
    std::size_t swapped = 0;
    for (const double delay : echo_delays) {
        const std::size_t shift = samplesIn(delay) * sides;
        // In stereo this goes 1, 0, 1, 0, and i ^ 1 swaps left and right; with one side it stays
        // 0.
        swapped = sides - 1 - swapped;
        samples.resize(dry.size() + shift);
        for (std::size_t i = 0; i < dry.size(); ++i)
            samples[(i ^ swapped) + shift] += static_cast<float>(dry[i] * strength);
        strength *= 0.6;
    }
}

// A tail longer than the loop is folded in as often as needed: with a length of 1000, sample 2300
// is added to 300. A shorter sound is filled up with silence.
void wrapAround(std::vector<float>& samples, std::size_t length) {
    for (std::size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
}

void bringToLevel(std::vector<float>& samples, double decibels, std::size_t sides) {
    double peak = 0;
    for (const float sample : samples) peak = std::max<double>(peak, std::abs(sample));
    if (peak == 0) return;
    // The smaller gain wins. At level 0, a loudness of 0.1 asks for 2, but a peak of 0.6 allows
    // only 1.5.
    const double gain =
        std::min(common_loudness * std::pow(10, decibels / 20) / loudnessOf(samples, sides), highest_peak / peak);
    for (float& sample : samples) sample = static_cast<float>(sample * gain);
}

}  // namespace

std::vector<float> render(const Recipe& recipe) {
    std::vector<float> samples;
    for (const Recipe::Part& part : recipe.parts)
        if (part.instrument.preset.empty())
            for (const Recipe::Note& note : part.notes) addNote(samples, recipe, part, note);
    // Only the notes made here get this echo; presets come after it, as they bring their own hall.
    // The loop is wrapped once all tails are there, and the level comes last because each step
    // before changes the loudness.
    if (recipe.echo > 0) addEcho(samples, recipe.echo, recipe.sides());
    for (const Recipe::Part& part : recipe.parts)
        if (!part.instrument.preset.empty()) addPlayed(samples, recipe, part);
    if (recipe.loop) wrapAround(samples, samplesIn(recipe.seconds) * recipe.sides());
    bringToLevel(samples, recipe.level, recipe.sides());
    return samples;
}

// Keeps a running sum of squares over 2205 samples a side, adding the newest and taking off the
// one that leaves. A sound shorter than that is still divided by the full window and so counts as
// softer.
double loudnessOf(std::span<const float> samples, std::size_t sides) {
    const std::size_t window = sample_rate / 20 * sides;
    double energy = 0, most = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        energy += double{samples[i]} * samples[i];
        if (i >= window) energy -= double{samples[i - window]} * samples[i - window];
        most = std::max(most, energy);
    }
    return std::sqrt(most / static_cast<double>(window));
}

}  // namespace tarnhold::packer
