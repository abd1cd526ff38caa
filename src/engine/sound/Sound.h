#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Limiter.h"

namespace tarnhold::engine {

// All that is heard. Without a device it keeps its times all the same. Unknown names are silent.
class Sound {
public:
    Sound() = default;
    ~Sound();
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;
    // On the system's device, or none; false when not even that works.
    bool open();

    // 0 to 1, for everything that isn't music, and for music, which gets there in a moment.
    void setEffectVolume(float volume) { _effect_volume = volume; }
    void setMusicVolume(float volume);

    // One clip of a group at random, from where the node stands on the screen. Answers the seconds until it has ended.
    // Sounds of a crowd together are about as loud as one of them, so that all others are heard over them.
    void addGroup(const std::string& name, std::vector<Shared<AudioClip>> clips, bool of_crowd = false) {
        _groups[name] = {std::move(clips), of_crowd};
    }
    bool hasGroup(const std::string& name) const { return _groups.contains(name); }
    void removeAllGroups() { _groups.clear(); }
    double playGroup(const std::string& name, Ref<Node> node = {}, float volume = 1, float delay = 0);
    void stopGroup(const std::string& name, Ref<Node> node = {}, float fade = 0);
    bool playingGroup(const std::string& name, Ref<Node> node = {}) const;

    // Whether another play of the clip is allowed: `most` of them in each window as long as the clip, which the first
    // opens.
    bool allow(const Shared<AudioClip>& clip, int most);

    // Songs in turn, for ever. One list plays at a time; it fades before another begins.
    void addPlaylist(const std::string& name, std::vector<Shared<AudioClip>> songs) { _lists[name] = std::move(songs); }
    void playList(const std::string& name);  // no effect while it plays
    void stopList();
    void restartList();
    const std::string& playingList() const { return _list; }

    // A single sound; the number stops it.
    int play(const Shared<AudioClip>& clip, float volume = 1, bool loop = false, Ref<Node> node = {}, float delay = 0);
    void stop(int number, float fade = 0);
    bool playing(int number) const;
    void setVolume(int number, float volume);

    void frame(double seconds);
    void pause(bool paused);

private:
    struct Voice {
        int number;
        Shared<AudioClip> clip;
        float volume;
        bool loop, music;
        Ref<Node> node;
        bool placed;  // heard from where the node stands, and ends with it
        double left;  // until it ends
        double delay;
        std::string group;
        bool of_crowd = false;
        double fade = 0, fade_left = 0;
        int channel = -1;
        double begun = 0;      // when it got its channel
        bool unheard = false;  // it only keeps its time
    };
    struct Group {
        std::vector<Shared<AudioClip>> clips;
        bool of_crowd;
    };
    Voice* find(int number);
    int start(Voice voice);
    void sound(Voice& voice);
    void soundSong(Voice& voice, float fade);
    void begin(Voice& voice);
    bool isLostInCrowd(const Voice& voice) const;
    float shareOfCrowd() const;
    bool holdsChannel(const Voice& voice) const;
    void end(Voice& voice);
    void nextSong();

    static constexpr int channels = 48, song_channel = channels;
    std::array<int, channels + 1> _heard{};  // the number of the last voice on each channel
    std::vector<Voice> _voices;
    std::map<std::string, Group> _groups;
    std::map<std::string, std::vector<Shared<AudioClip>>> _lists;
    struct Window {
        double until;
        int plays;
    };
    std::map<const AudioClip*, Window> _windows;
    std::string _list;
    std::size_t _song = 0;
    int _song_number = 0, _last_number = 0;
    float _effect_volume = 1, _music_volume = 1, _present_music_volume = 1;
    double _time = 0;
    bool _open = false;
    int _sides = 2;
    Limiter _limiter;
};
// Of the running loop.
Sound& sound();

// A clip that sounds from its node.
class AudioSource : public Component {
public:
    Shared<AudioClip> clip;
    bool loop = false;
    float volume = 1;

    void play();
    void stop();
    bool playing() const;
    void oneShot(const Shared<AudioClip>& once, float share = 1);

    void onLateFrame() override { sound().setVolume(_number, volume); }
    void onDisabled() override { stop(); }
    void onDestroyed() override { stop(); }

    FIELDS(AudioSource, clip, loop, volume)

private:
    int _number = 0;
};

// For sources and clips that may be missing.
inline void playSound(Ref<AudioSource> source) {
    if (source) source->play();
}
inline void playSound(const Shared<AudioClip>& clip, float volume = 1) {
    sound().play(clip, volume);
}

}  // namespace tarnhold::engine
