#include "engine/sound/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include <unordered_map>

#include "engine/storage/Package.h"

namespace tarnhold::engine {

AudioClip::~AudioClip() {
    if (samples) Mix_FreeChunk(static_cast<Mix_Chunk*>(samples));
}

Shared<AudioClip> readAudioClip(std::string_view bytes) {
    const auto clip = std::make_shared<AudioClip>();
    int rate = 0, channels = 0;
    std::uint16_t format = 0;
    if (bytes.empty() || Mix_QuerySpec(&rate, &format, &channels) == 0) return clip;
    if (Mix_Chunk* const read = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1)) {
        clip->samples = read;
        clip->seconds = static_cast<double>(read->alen) / (rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
    }
    return clip;
}

Shared<AudioClip> clipNamed(const std::string& name) {
    static std::unordered_map<std::string, std::weak_ptr<AudioClip>> known;
    if (const auto held = known[name].lock()) return held;
    auto bytes = readPackageFile("sounds/" + name + ".ogg");
    if (!bytes) bytes = readPackageFile("sounds/" + name + ".wav");
    const Shared<AudioClip> clip = readAudioClip(bytes.value_or(""));
    clip->name = name;
    known[name] = clip;
    return clip;
}

}  // namespace tarnhold::engine
