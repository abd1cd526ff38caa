#include "packer/sound/Synthesizer.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <random>

#include "core/base/Error.h"

namespace tarnhold::packer {
namespace {

constexpr double full_turn = 2 * std::numbers::pi, highest_peak = 0.9, vibrato_hertz = 5.5;
constexpr double echo_delays[]{0.083, 0.149, 0.229, 0.331};  // no two in a simple ratio: a room, not a canyon

std::size_t samplesIn(double seconds) {
    return static_cast<std::size_t>(std::lround(seconds * sample_rate));
}

// White noise through a band filter, about as loud at any pitch.
class BandNoise {
public:
    explicit BandNoise(std::size_t seed) : _random(static_cast<unsigned>(seed) + 1) {}

    double next(double hertz) {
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

void addNote(std::vector<float>& samples, const Recipe::Part& part, const Recipe::Note& note) {
    const Instrument& voice = part.instrument;
    const std::size_t first = samplesIn(note.start), count = samplesIn(note.seconds + voice.release);
    samples.resize(std::max(samples.size(), first + count));
    struct Ringing {
        double ratio, level, kept;
    };
    const auto keptAt = [&](double ratio) { return std::exp(-std::sqrt(ratio) / (voice.decay * sample_rate)); };
    std::vector<Ringing> partials;
    for (const auto& [ratio, level] : voice.partials)
        if (note.hertz * ratio < sample_rate * 0.45) partials.push_back({ratio, level, keptAt(ratio)});
    Ringing hiss{1, voice.noise, keptAt(1)};
    BandNoise noise(first);
    double phase = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const double time = static_cast<double>(i) / sample_rate;
        const double bend = voice.slide * std::min(time / note.seconds, 1.0) +
                            (voice.vibrato != 0 ? voice.vibrato * std::sin(full_turn * vibrato_hertz * time) : 0);
        const double hertz = bend == 0 ? note.hertz : note.hertz * std::exp2(bend / 12);
        phase += full_turn * hertz / sample_rate;
        double value = voice.noise > 0 ? noise.next(hertz) * (hiss.level *= hiss.kept) : 0;
        for (Ringing& partial : partials) value += std::sin(phase * partial.ratio) * (partial.level *= partial.kept);
        const double released = std::clamp(1 - (time - note.seconds) / voice.release, 0.0, 1.0);
        samples[first + i] +=
            static_cast<float>(value * part.volume * std::min(time / voice.attack, 1.0) * released * released);
    }
}

void addEcho(std::vector<float>& samples, double strength) {
    const std::vector<float> dry = samples;
    for (const double delay : echo_delays) {
        const std::size_t shift = samplesIn(delay);
        samples.resize(dry.size() + shift);
        for (std::size_t i = 0; i < dry.size(); ++i) samples[i + shift] += static_cast<float>(dry[i] * strength);
        strength *= 0.6;
    }
}

void wrapAround(std::vector<float>& samples, std::size_t length) {
    for (std::size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
}

void bringToLevel(std::vector<float>& samples, double decibels) {
    double peak = 0;
    for (const float sample : samples) peak = std::max<double>(peak, std::abs(sample));
    if (peak == 0) return;
    const double gain =
        std::min(common_loudness * std::pow(10, decibels / 20) / loudnessOf(samples), highest_peak / peak);
    for (float& sample : samples) sample = static_cast<float>(sample * gain);
}

}  // namespace

std::vector<float> render(const Recipe& recipe) {
    std::vector<float> samples;
    for (const Recipe::Part& part : recipe.parts)
        for (const Recipe::Note& note : part.notes) addNote(samples, part, note);
    if (recipe.echo > 0) addEcho(samples, recipe.echo);
    if (recipe.loop) wrapAround(samples, samplesIn(recipe.seconds));
    bringToLevel(samples, recipe.level);
    return samples;
}

double loudnessOf(std::span<const float> samples) {
    constexpr std::size_t window = sample_rate / 20;
    double energy = 0, most = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        energy += double{samples[i]} * samples[i];
        if (i >= window) energy -= double{samples[i - window]} * samples[i - window];
        most = std::max(most, energy);
    }
    return std::sqrt(most / window);
}

std::string wavFile(std::span<const float> samples) {
    std::string bytes;
    const auto put = [&](std::size_t value, int size) {
        for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> 8 * i);
    };
    bytes += "RIFF";
    put(36 + samples.size() * 2, 4);
    bytes += "WAVEfmt ";
    put(16, 4);
    put(1, 2);  // plain samples
    put(1, 2);  // channels
    put(sample_rate, 4);
    put(sample_rate * 2, 4);  // bytes a second
    put(2, 2);                // bytes a sample
    put(16, 2);               // bits
    bytes += "data";
    put(samples.size() * 2, 4);
    for (const float sample : samples) put(static_cast<std::size_t>(std::lround(sample * 32767)), 2);
    return bytes;
}

void renderSounds(const std::string& data_folder, const std::string& package_folder) {
    std::filesystem::create_directories(package_folder + "/sounds");
    for (const auto& [name, recipe] : readRecipes(data_folder + "/sounds")) {
        const std::string path = package_folder + "/sounds/" + name + ".wav";
        if (!(std::ofstream(path, std::ios::binary) << wavFile(render(recipe)) << std::flush))
            throw Error(path + " can't be written");
    }
}

}  // namespace tarnhold::packer
