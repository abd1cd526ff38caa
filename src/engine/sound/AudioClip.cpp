#include "engine/sound/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include <unordered_map>

#include "engine/storage/Package.h"

namespace tarnhold::engine {

AudioClip::~AudioClip() {
    if (samples) Mix_FreeChunk(static_cast<Mix_Chunk*>(samples));
}

Shared<AudioClip> clipNamed(const std::string& name) {
    static std::unordered_map<std::string, std::weak_ptr<AudioClip>> known;
    if (const auto held = known[name].lock()) return held;
    const auto clip = std::make_shared<AudioClip>();
    clip->name = name;
    known[name] = clip;
    int rate = 0, channels = 0;
    std::uint16_t format = 0;
    if (Mix_QuerySpec(&rate, &format, &channels) == 0) return clip;
    for (const char* ending : {".ogg", ".wav"}) {
        const auto bytes = readPackageFile("sounds/" + name + ending);
        if (!bytes) continue;
        Mix_Chunk* const read = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())), 1);
        if (!read) continue;
        const int second = rate * channels * (SDL_AUDIO_BITSIZE(format) / 8);
        clip->samples = read;
        clip->seconds = static_cast<double>(read->alen) / second;
        break;
    }
    return clip;
}

}  // namespace tarnhold::engine
