/*
 * Finds sound files and turns them into clips. Short sounds are decoded whole into the mixer's
 * format, while songs keep their file in memory and stream from it. Both need an open mixer;
 * without one, or without a readable file, the clip keeps its default length and has nothing to
 * play.
 */
#include "engine/sound/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include <unordered_map>

#include "engine/storage/Files.h"
#include "engine/storage/Package.h"

namespace tarnhold::engine {
namespace {

// Empty when there is none.
std::string soundPath(const std::string& name) {
    // An Ogg file wins over a WAV file of the same name.
    for (const char* ending : {".ogg", ".wav"})
        if (std::string path = localPath("sounds/" + name + ending); files::exists(path)) return path;
    return {};
}

std::string soundFile(const std::string& name) {
    return files::read(soundPath(name)).value_or("");
}

}  // namespace

AudioClip::~AudioClip() {
    if (samples) Mix_FreeChunk(static_cast<Mix_Chunk*>(samples));
    // Freed here, before the member file goes, because the stream reads from it.
    if (stream) Mix_FreeMusic(static_cast<Mix_Music*>(stream));
}

Shared<AudioClip> readAudioClip(std::string_view bytes) {
    const auto clip = std::make_shared<AudioClip>();
    int rate = 0, channels = 0;
    std::uint16_t format = 0;
    if (bytes.empty() || Mix_QuerySpec(&rate, &format, &channels) == 0) return clip;
    if (Mix_Chunk* const read = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1)) {
        clip->samples = read;
        // The mixer has converted the samples, so the length follows from its format: at 44100 Hz,
        // two channels and 32 bits, 352800 bytes are one second.
        clip->seconds = static_cast<double>(read->alen) / (rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
    }
    return clip;
}

Shared<AudioClip> clipNamed(const std::string& name) {
    // Weak, so the table keeps no sound alive; one that nobody holds is read again.
    static std::unordered_map<std::string, std::weak_ptr<AudioClip>> known;
    if (const auto held = known[name].lock()) return held;
    const Shared<AudioClip> clip = readAudioClip(soundFile(name));
    clip->name = name;
    known[name] = clip;
    return clip;
}

std::vector<Shared<AudioClip>> takesOf(const Shared<AudioClip>& clip) {
    std::vector<Shared<AudioClip>> takes{clip};
    while (clip) {
        // For "hit" it tries "hit_2", then "hit_3", and stops at the first gap. No clip gives a
        // list with one empty entry.
        const std::string next = clip->name + "_" + std::to_string(takes.size() + 1);
        if (soundPath(next).empty()) break;
        takes.push_back(clipNamed(next));
    }
    return takes;
}

Shared<AudioClip> songNamed(const std::string& name) {
    const auto song = std::make_shared<AudioClip>();
    song->name = name;
    song->file = soundFile(name);
    int rate = 0, channels = 0;
    std::uint16_t format = 0;
    if (song->file.empty() || Mix_QuerySpec(&rate, &format, &channels) == 0) return song;
    // Reads from the song's own copy of the bytes, which must not change while the stream exists.
    const auto source = SDL_RWFromConstMem(song->file.data(), static_cast<int>(song->file.size()));
    if (Mix_Music* const music = Mix_LoadMUS_RW(source, 1)) {
        song->stream = music;
        song->seconds = Mix_MusicDuration(music);
    }
    return song;
}

}  // namespace tarnhold::engine
