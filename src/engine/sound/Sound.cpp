#include "engine/sound/Sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <cmath>

#include "core/math/Random.h"
#include "engine/loop/Loop.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {
namespace {

// Loudness of both sides for something that stands there: half a screen outside nothing is left.
struct Sides {
    float left = 1, right = 1;
};
Sides heardAt(const Node& node) {
    const Float3 at = node.worldPosition();
    const Float2 half = sceneTop().size() * 0.5f;
    const float x = at.x / half.x, y = at.y / half.y;
    const float outside = std::max(std::abs(x), std::abs(y)) - 1;
    const float volume = std::clamp(1 - outside, 0.0f, 1.0f);
    const float side = std::clamp(x, -1.0f, 1.0f) * 0.7f;
    return {volume * std::min(1.0f, 1 - side), volume * std::min(1.0f, 1 + side)};
}

}  // namespace

Sound::~Sound() {
    if (!_open) return;
    Mix_HaltChannel(-1);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Sound::open() {
    if (_open) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");  // nobody hears it, but clips have their lengths
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    }
    _open = Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
    if (_open)
        Mix_AllocateChannels(channels);
    else
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return _open;
}

Sound::Voice* Sound::find(int number) {
    const auto found =
        std::find_if(_voices.begin(), _voices.end(), [&](const Voice& voice) { return voice.number == number; });
    return found == _voices.end() ? nullptr : &*found;
}

int Sound::play(const Shared<AudioClip>& clip, float volume, bool loop, Ref<Node> node, float delay) {
    if (!clip) return 0;
    Voice voice{++_last_number, clip, volume, loop, false, node, node.id() != 0, clip->seconds, delay, {}};
    if (delay <= 0) sound(voice);
    _voices.push_back(std::move(voice));
    return _last_number;
}

// Starts it on the device, or brings its loudness up to date.
void Sound::sound(Voice& voice) {
    if (!_open || !voice.clip->samples) return;
    if (voice.channel < 0) {
        voice.channel = Mix_PlayChannel(-1, static_cast<Mix_Chunk*>(voice.clip->samples), voice.loop ? -1 : 0);
        if (voice.channel < 0) return;  // too many at once
        _heard[static_cast<std::size_t>(voice.channel)] = voice.number;
    }
    if (!holdsChannel(voice)) return;
    const float fade = voice.fade > 0 ? static_cast<float>(voice.fade_left / voice.fade) : 1;
    const float volume = voice.volume * fade * (voice.music ? _music_volume : _effect_volume);
    Mix_Volume(voice.channel, static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
    if (!voice.placed || !voice.node) return;
    const Sides sides = heardAt(*voice.node);
    Mix_SetPanning(voice.channel, static_cast<std::uint8_t>(sides.left * 255),
                   static_cast<std::uint8_t>(sides.right * 255));
}

// The device may end a clip a little earlier and give its channel to another.
bool Sound::holdsChannel(const Voice& voice) const {
    return voice.channel >= 0 && _heard[static_cast<std::size_t>(voice.channel)] == voice.number;
}

void Sound::end(Voice& voice) {
    if (holdsChannel(voice)) Mix_HaltChannel(voice.channel);
    voice.channel = -1;
    voice.number = 0;
}

void Sound::stop(int number, float fade) {
    Voice* voice = number == 0 ? nullptr : find(number);
    if (!voice) return;
    if (fade <= 0 || voice->delay > 0) return end(*voice);
    if (voice->fade <= 0) voice->fade = voice->fade_left = fade;
}

bool Sound::playing(int number) const {
    return number != 0 &&
           std::any_of(_voices.begin(), _voices.end(), [&](const Voice& voice) { return voice.number == number; });
}

void Sound::setVolume(int number, float volume) {
    if (Voice* voice = number == 0 ? nullptr : find(number)) voice->volume = volume;
}

void Sound::playGroup(const std::string& name, Ref<Node> node, float volume, float delay) {
    const auto group = _groups.find(name);
    if (group == _groups.end() || group->second.empty()) return;
    const int chosen = Random::Range(0, static_cast<int>(group->second.size()));
    const int number = play(group->second[static_cast<std::size_t>(chosen)], volume, false, node, delay);
    if (Voice* voice = number == 0 ? nullptr : find(number)) voice->group = name;
}

void Sound::stopGroup(const std::string& name, Ref<Node> node, float fade) {
    for (const Voice& voice : _voices)
        if (voice.group == name && voice.node == node) stop(voice.number, fade);
}

bool Sound::playingGroup(const std::string& name, Ref<Node> node) const {
    return std::any_of(_voices.begin(), _voices.end(), [&](const Voice& voice) {
        return voice.number != 0 && voice.group == name && voice.node == node;
    });
}

bool Sound::allow(const Shared<AudioClip>& clip, int most) {
    if (!clip || most <= 0) return false;
    std::erase_if(_windows, [&](const auto& entry) { return entry.second.until <= _time; });
    const auto window = _windows.try_emplace(clip.get(), Window{_time + clip->seconds, 0}).first;
    if (window->second.plays >= most) return false;
    ++window->second.plays;
    return true;
}

void Sound::playList(const std::string& name) {
    if (name == _list) return;
    stopList();
    if (!_lists.contains(name)) return;
    _list = name;
    nextSong();
}

void Sound::stopList() {
    stop(std::exchange(_song_number, 0));
    _list.clear();
    _song = 0;
}

void Sound::restartList() {
    const std::string list = _list;
    stopList();
    if (!list.empty()) playList(list);
}

void Sound::nextSong() {
    const auto& songs = _lists[_list];
    if (songs.empty()) return;
    const Shared<AudioClip>& song = songs[_song++ % songs.size()];
    if (!song) return;
    _song_number = ++_last_number;
    // the device repeats a single song without a gap
    sound(_voices.emplace_back(Voice{_song_number, song, 1, songs.size() == 1, true, {}, false, song->seconds, 0, {}}));
}

void Sound::frame(double seconds) {
    _time += seconds;
    for (Voice& voice : _voices) {
        if (voice.number == 0) continue;
        double passed = seconds;
        if (voice.delay > 0) {
            voice.delay -= seconds;
            if (voice.delay > 0) continue;
            passed = -voice.delay;
        }
        voice.left -= passed;
        voice.fade_left -= voice.fade > 0 ? passed : 0;
        const bool over = (voice.left <= 0 && !voice.loop) || (voice.fade > 0 && voice.fade_left <= 0);
        if (over || (voice.placed && !voice.node))
            end(voice);
        else
            sound(voice);
    }
    std::erase_if(_voices, [](const Voice& voice) { return voice.number == 0; });
    if (!_list.empty() && !playing(_song_number)) nextSong();
}

void Sound::pause(bool paused) {
    if (_open) paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

Sound& sound() {
    return Loop::current().sound;
}

void AudioSource::play() {
    stop();
    if (active()) _number = sound().play(clip, volume, loop, node());
}
void AudioSource::stop() {
    sound().stop(std::exchange(_number, 0));
}
bool AudioSource::playing() const {
    return sound().playing(_number);
}
void AudioSource::oneShot(const Shared<AudioClip>& once, float share) {
    if (active()) sound().play(once, volume * share, false, node());
}

}  // namespace tarnhold::engine
