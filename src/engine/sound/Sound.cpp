/*
 * Plays clips and music through SDL_mixer, and keeps a list of voices with clocks of their own.
 * Playing adds a voice; frame then counts down its delay, length and fade, and hands it to sound,
 * which starts it or updates its loudness, or to end. A voice's number is its handle, and 0 marks
 * one that has ended and waits to be removed. _heard notes which voice last got a channel, since
 * the mixer reuses channels. The clocks run even if nothing can be heard, so waiting for a sound's
 * end works without a device.
 */
#include "engine/sound/Sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <cmath>

#include "core/math/Random.h"
#include "engine/loop/Loop.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {
namespace {

constexpr const char* silent_driver = "dummy";
constexpr double song_fade = 0.5;
constexpr int end_milliseconds = 40;          // a sound that is cut off clicks
constexpr double from_silence_to_full = 0.3;  // for the volume of music

// Without a sound card ALSA would fill the player's terminal.
void hushAlsa(const char*, int, const char*, int, const char*, ...) {}

// False also for a system that could play sounds, but has nothing to play them on.
bool openDevice() {
    snd_lib_error_set_handler(hushAlsa);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    // In floats, so that the sum of loud sounds reaches the limiter whole. What is loaded keeps this form, so every
    // device must take it.
    if (Mix_OpenAudioDevice(44100, AUDIO_F32SYS, 2, 1024, nullptr, 0) == 0) return true;
    // Undoes the initialisation, so that open can try again with another driver.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

void closeDevice() {
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// The system's sound server may end, and start anew at once or much later.
class DeviceWatch {
public:
    // Whether it is time to look for another device.
    bool isDue(double seconds) {
        constexpr SDL_AudioDeviceID only_one = 2;  // SDL counts from there
        constexpr double between_tries = 2;
        // The silent driver counts as lost too, so the search for a real device goes on.
        const bool is_lost = _is_silent || SDL_GetAudioDeviceStatus(only_one) == SDL_AUDIO_STOPPED;
        _waited = is_lost ? _waited + seconds : 0;
        return _waited > between_tries;
    }
    void noteAnother() {
        const char* const driver = SDL_GetCurrentAudioDriver();
        _is_silent = driver && std::string_view(driver) == silent_driver;
        // Starts the wait afresh, or the next frame would try again at once.
        _waited = 0;
    }

private:
    bool _is_silent = false;  // none was found yet
    double _waited = 0;
};

// Half way up a slider sounds half as loud.
float levelOf(float volume) {
    // A volume of 0.5 gives a level of 0.25.
    return volume * volume;
}

int mixerVolume(float level) {
    // A level of 0.25 becomes 32 of 128. The clamp matters below zero as well: the mixer takes a
    // negative volume as a mere question.
    return static_cast<int>(std::lround(std::clamp(level, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// Loudness of both sides for something that stands there: half a screen outside nothing is left.
struct Sides {
    float left = 1, right = 1;
    bool isSilent() const { return left <= 0 && right <= 0; }
};
// At one and a half half-widths to the right, half the volume is left: the right side gets 0.5 and
// the left 0.15. The factor 0.7 leaves the far ear some sound even at the edge.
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
    // The mixer's callback holds a pointer to this object, so the device must close before the
    // members go.
    if (_open) closeDevice();
}

bool Sound::open() {
    if (_open) return true;
    _open = openDevice();
    if (!_open) {  // nobody hears it, but clips have their lengths
        // Override priority makes this win over a driver chosen in the environment.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, silent_driver, SDL_HINT_OVERRIDE);
        _open = openDevice();
    }
    if (!_open) return false;
    Mix_AllocateChannels(channels);
    // Needed before the callback is set, which passes it to the limiter.
    Mix_QuerySpec(nullptr, nullptr, &_sides);
    // The mixer calls this on its audio thread with the finished mix.
    const auto limit = [](void* sound, std::uint8_t* bytes, int size) {
        Sound& self = *static_cast<Sound*>(sound);
        self._limiter.apply({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)},
                            self._sides);
    };
    Mix_SetPostMix(limit, this);
    return true;
}

void Sound::setMusicVolume(float volume) {
    _music_volume = volume;
    // Without a list the volume jumps; otherwise frame glides to it, so that a playing song does
    // not step.
    if (_list.empty()) _present_music_volume = volume;
}

// Callers rule out 0 first, because it would match a voice that has ended. Adding or removing
// voices may invalidate the pointer.
Sound::Voice* Sound::find(int number) {
    const auto found =
        std::find_if(_voices.begin(), _voices.end(), [&](const Voice& voice) { return voice.number == number; });
    return found == _voices.end() ? nullptr : &*found;
}

int Sound::play(const Shared<AudioClip>& clip, float volume, bool loop, Ref<Node> node, float delay) {
    if (!clip) return 0;
    // Whether a node was given is noted now, since a node destroyed later looks like none. Such a
    // voice ends with its node.
    return start({++_last_number, clip, volume, loop, false, node, node.id() != 0, clip->seconds, delay, {}});
}

int Sound::start(Voice voice) {
    if (voice.delay <= 0) sound(voice);
    return _voices.emplace_back(std::move(voice)).number;
}

// Starts it on the device, or brings its loudness up to date.
void Sound::sound(Voice& voice) {
    // A voice that failed to start is not tried again, as it would come in late.
    if (!_open || voice.unheard) return;
    // With a fade of 0.5 seconds and 0.2 left, the factor is 0.4.
    const float fade = voice.fade > 0 ? static_cast<float>(voice.fade_left / voice.fade) : 1;
    if (voice.music) return soundSong(voice, fade);
    if (voice.channel < 0) begin(voice);
    if (!holdsChannel(voice)) return;
    Mix_Volume(voice.channel, mixerVolume(voice.volume * fade * levelOf(_effect_volume)));
    if (!voice.placed || !voice.node) return;
    const Sides sides = heardAt(*voice.node);
    Mix_SetPanning(voice.channel, static_cast<std::uint8_t>(sides.left * 255),
                   static_cast<std::uint8_t>(sides.right * 255));
}

// The mixer plays one song at a time, so songs share a fixed entry of _heard. Their loudness comes
// from the music volume and the fade, not from the voice's own volume.
void Sound::soundSong(Voice& voice, float fade) {
    if (!voice.clip->stream) return;
    const int volume = mixerVolume(fade * levelOf(_present_music_volume));
    // Also set just before the start, so that the song does not begin at an old volume.
    if (holdsChannel(voice) || voice.channel < 0) Mix_VolumeMusic(volume);
    if (voice.channel >= 0) return;
    Mix_PlayMusic(static_cast<Mix_Music*>(voice.clip->stream), voice.loop ? -1 : 0);
    voice.channel = song_channel;
    _heard[song_channel] = voice.number;
}

void Sound::begin(Voice& voice) {
    const auto clip = static_cast<Mix_Chunk*>(voice.clip->samples);
    // Loops skip the crowd test: one dropped at its start would stay silent for good. The mixer
    // answers -1 when no channel is free.
    if (clip && (voice.loop || !isLostInCrowd(voice))) voice.channel = Mix_PlayChannel(-1, clip, voice.loop ? -1 : 0);
    voice.unheard = voice.channel < 0;
    if (voice.unheard) return;
    // Must come before the entry in _heard, which would make the voice count itself among the
    // others.
    if (voice.of_crowd) voice.volume *= shareOfCrowd();
    voice.begun = _time;
    _heard[static_cast<std::size_t>(voice.channel)] = voice.number;
}

// Twenty swords that fall at once are one blow, and what is out of hearing covers nobody.
bool Sound::isLostInCrowd(const Voice& voice) const {
    constexpr double at_once = 0.04;
    constexpr int most = 4;
    if (voice.placed && voice.node && heardAt(*voice.node).isSilent()) return true;
    int alike = 0;
    for (const Voice& other : _voices) {
        if (other.clip != voice.clip || !holdsChannel(other)) continue;
        // Lost if four of the same clip are sounding, or if one of them began less than 40 ms ago.
        if (++alike == most || _time - other.begun < at_once) return true;
    }
    return false;
}

float Sound::shareOfCrowd() const {
    const auto others =
        std::ranges::count_if(_voices, [&](const Voice& other) { return other.of_crowd && holdsChannel(other); });
    // Beside three others a sound gets half its volume. Unrelated sounds add up by about the
    // square root of their number, so the crowd stays roughly level.
    return 1 / std::sqrt(1 + static_cast<float>(others));
}

// The device may end a clip a little earlier and give its channel to another.
bool Sound::holdsChannel(const Voice& voice) const {
    return voice.channel >= 0 && _heard[static_cast<std::size_t>(voice.channel)] == voice.number;
}

void Sound::end(Voice& voice) {
    if (holdsChannel(voice) && voice.music) Mix_HaltMusic();
    // The mixer fades nothing that is silent already: a loop would hold its channel for ever.
    if (holdsChannel(voice) && !voice.music && Mix_FadeOutChannel(voice.channel, end_milliseconds) == 0)
        Mix_HaltChannel(voice.channel);
    voice.channel = -1;
    // The voice stays in the list until frame removes it, so ending one is possible while going
    // through the voices.
    voice.number = 0;
}

void Sound::stop(int number, float fade) {
    Voice* voice = number == 0 ? nullptr : find(number);
    if (!voice) return;
    // A voice still in its delay has made no sound, so there is nothing to fade.
    if (fade <= 0 || voice->delay > 0) return end(*voice);
    // A fade under way is not restarted by a second stop. The fading itself happens in frame.
    if (voice->fade <= 0) voice->fade = voice->fade_left = fade;
}

bool Sound::playing(int number) const {
    return number != 0 &&
           std::any_of(_voices.begin(), _voices.end(), [&](const Voice& voice) { return voice.number == number; });
}

void Sound::setVolume(int number, float volume) {
    // Heard from the next frame on.
    if (Voice* voice = number == 0 ? nullptr : find(number)) voice->volume = volume;
}

double Sound::playGroup(const std::string& name, Ref<Node> node, float volume, float delay) {
    const auto group = _groups.find(name);
    if (group == _groups.end() || group->second.clips.empty()) return 0;
    const auto& [clips, of_crowd] = group->second;
    const Shared<AudioClip>& clip = clips[static_cast<std::size_t>(Random::Range(0, static_cast<int>(clips.size())))];
    if (!clip) return 0;
    start({++_last_number, clip, volume, false, false, node, node.id() != 0, clip->seconds, delay, name, of_crowd});
    // Seconds until the end, even if the crowd swallows the sound: a delay of 0.2 and a clip of
    // 1.3 give 1.5. 0 means that nothing was started.
    return delay + clip->seconds;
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

// Grants a number of plays within one clip length, counted from the first. With a clip of 2
// seconds and a limit of 3, a fourth request is refused until the 2 seconds are over.
bool Sound::allow(const Shared<AudioClip>& clip, int most) {
    if (!clip || most <= 0) return false;
    std::erase_if(_windows, [&](const auto& entry) { return entry.second.until <= _time; });
    const auto window = _windows.try_emplace(clip.get(), Window{_time + clip->seconds, 0}).first;
    if (window->second.plays >= most) return false;
    ++window->second.plays;
    return true;
}

void Sound::playList(const std::string& name) {
    // Asking for the present list again lets its song go on. An unknown name stops the music.
    if (name == _list) return;
    stopList();
    if (!_lists.contains(name)) return;
    _list = name;
    nextSong();
}

void Sound::stopList() {
    // The number is forgotten at once, while the old voice fades out in the list.
    stop(std::exchange(_song_number, 0), song_fade);
    _list.clear();
    _song = 0;
}

void Sound::restartList() {
    // Copied because stopList clears it, and it must be cleared, or playList would take the
    // request as already met.
    const std::string list = _list;
    stopList();
    if (!list.empty()) playList(list);
}

void Sound::nextSong() {
    const auto& songs = _lists[_list];
    if (songs.empty()) return;
    // Wraps around: after the third of three songs comes the first.
    const Shared<AudioClip>& song = songs[_song++ % songs.size()];
    if (!song) return;
    double wait = 0;  // until the last list has faded
    for (const Voice& voice : _voices)
        if (voice.music) wait = std::max(wait, voice.fade_left);
    // A song that still waits counts as playing, which keeps frame from adding another one.
    _song_number = ++_last_number;
    // the device repeats a single song without a gap
    Voice& voice =
        _voices.emplace_back(Voice{_song_number, song, 1, songs.size() == 1, true, {}, false, song->seconds, wait, {}});
    if (wait <= 0) sound(voice);
}

void Sound::frame(double seconds) {
    _time += seconds;
    static DeviceWatch watch;  // the program has one device
    if (_open && watch.isDue(seconds)) {
        closeDevice();
        _open = false;
        // Lifts the silent driver's override, so that open looks for a real device first.
        SDL_ResetHint(SDL_HINT_AUDIODRIVER);
        open();
        watch.noteAnother();
        // The old channels went with the closed device; -1 makes sound start the voices again.
        for (Voice& voice : _voices) voice.channel = -1;  // they begin anew
    }
    const auto change = static_cast<float>(seconds / from_silence_to_full);
    // Moves by a limited step: a frame of 0.03 seconds changes the volume by at most 0.1.
    _present_music_volume += std::clamp(_music_volume - _present_music_volume, -change, change);
    for (Voice& voice : _voices) {
        if (voice.number == 0) continue;
        double passed = seconds;
        if (voice.delay > 0) {
            voice.delay -= seconds;
            if (voice.delay > 0) continue;
            // The part of the frame after the delay: with 0.01 seconds to wait and a frame of
            // 0.03, the clip has already run 0.02.
            passed = -voice.delay;
        }
        voice.left -= passed;
        voice.fade_left -= voice.fade > 0 ? passed : 0;
        // A loop outlives its length and ends by a fade, a stop or the loss of its node.
        const bool over = (voice.left <= 0 && !voice.loop) || (voice.fade > 0 && voice.fade_left <= 0);
        if (over || (voice.placed && !voice.node))
            end(voice);
        else
            sound(voice);
    }
    // Removed after the loop, which must not lose entries while it runs.
    std::erase_if(_voices, [](const Voice& voice) { return voice.number == 0; });
    if (!_list.empty() && !playing(_song_number)) nextSong();
}

// Affects the device alone; the voices' clocks go on whenever frame is called.
void Sound::pause(bool paused) {
    if (!_open) return;
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

Sound& sound() {
    return Loop::current().sound;
}

void AudioSource::play() {
    // Stops its last sound even if the source is inactive and starts no new one.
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
    // The number is not kept, so stop and playing do not concern this sound.
    if (active()) sound().play(once, volume * share, false, node());
}

}  // namespace tarnhold::engine
