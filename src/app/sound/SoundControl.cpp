/*
 * Plays the game's groups, single clips and music through the engine's sound, and keeps what it
 * must remember in one SoundState, made at first use. Interface clips, voices and playlists come
 * from sound.json when that state is created, while sound sets are loaded by name when first
 * needed and registered as groups. Music volume is the player's volume times a ratio; fanfares and
 * some interface clips lower that ratio for their length, and a timer brings it back to 1.
 */
#include "app/sound/SoundControl.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <span>

#include "app/sound/SoundSet.h"
#include "app/sound/VoiceClipContainer.h"
#include "assets/bundles/AssetBundleManager.h"
#include "core/base/Hash.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/scene/FieldValue.h"
#include "engine/scene/SceneFile.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

using Clip = SoundControl::Clip;
using engine::sound;

// In the order of their flags.
constexpr std::string_view sound_kinds[]{"attack_01", "attack_02", "skill_01", "skill_02",  "die",      "move",
                                         "join",      "hit_01",    "hit_02",   "act_ready", "act_wait", "act_shot",
                                         "act_keep",  "done",      "tier_up",  "appear_01", "build",    "dmg_01",
                                         "deploy",    "appear",    "special"};
// The position in the list is the number of the bit: v_emotion_hello is bit 0 and v_skill, the
// seventh, is bit 6, value 64. Inserting or moving an entry changes the meaning of the flags after
// it.
constexpr std::string_view voice_kinds[]{"v_emotion_hello",
                                         "v_emotion_compliment",
                                         "v_emotion_thanks",
                                         "v_emotion_admire",
                                         "v_emotion_apologize",
                                         "v_emotion_threat",
                                         "v_skill",
                                         "v_retreat",
                                         "v_cancel",
                                         "v_explore",
                                         "v_respawn",
                                         "v_set",
                                         "v_deploy",
                                         "v_die"};

// The voice clips of one language, as read from the file; they move on into a VoiceClipContainer.
struct VoiceList {
    int languageType = 0;
    std::vector<Clip> ui_sounds;
    FIELDS(VoiceList, languageType, ui_sounds)
};

// The content of sound.json, needed only while readFile spreads it over the state and the engine.
struct SoundFile {
    OrderedMap<std::string, std::vector<std::string>> ui_sounds;  // a clip, and the names that it is played by
    std::vector<VoiceList> voices;
    OrderedMap<std::string, std::vector<std::string>> playlists;
    FIELDS(SoundFile, ui_sounds, voices, playlists)
};

// The melody for which the music was last lowered, and where it plays. An empty group means that
// there is none.
struct Fanfare {
    std::string group;
    SoundControl::Place place;
};

// What SoundControl remembers. It lives on a node, so it ends with the scene's world.
class SoundState : public engine::Component {
public:
    // By the nameHash of each name, so several ids can lead to the same clip.
    std::unordered_map<int, Clip> ui_clips;
    std::map<int, engine::Ref<VoiceClipContainer>> voices;
    // By the full name of the set. An empty entry is a load that failed, not a set without sounds.
    std::map<std::string, Shared<SoundSet>> prepared;
    engine::Ref<engine::AudioSource> loop_source;
    float bgm_volume = 1, sfx_volume = 1;
    float bgm_ratio = 1;  // below 1 while a clip has the music lowered
    // Runs while the music is lowered; kept so that a newer change can cancel it.
    engine::Tween lowering;
    Fanfare fanfare;

    // The type and the clip source are registered before readFile, which turns clip names into
    // clips and adds the voice containers.
    void onCreated() override {
        engine::registerType<VoiceClipContainer>();
        engine::setAssetSource<engine::AudioClip>(engine::clipNamed);
        loop_source = node()->add<engine::AudioSource>();
        loop_source->loop = true;
        bgm_volume = storedVolume(Const::PrefID_Sound_BgmVolume, Const::PrefID_Sound_BgmMute);
        sfx_volume = storedVolume(Const::PrefID_Sound_EffectVolume, Const::PrefID_Sound_EffectMute);
        applyVolumes();
        readFile();
    }

    // With the player's volume at 0.5 and a ratio of 0.4 the music plays at 0.2. The two are kept
    // apart, so the player's setting survives a lowering.
    void applyVolumes() const {
        sound().setMusicVolume(bgm_volume * bgm_ratio);
        sound().setEffectVolume(sfx_volume);
    }

private:
    // Mute wins over the stored volume, which stays untouched for later. Without stored values the
    // result is 1, and a stored 1.7 is cut to 1.
    static float storedVolume(int volume_id, int mute_id) {
        return LocalPref::getInt(mute_id, 0) == 1 ? 0 : std::clamp(LocalPref::getFloat(volume_id, 1), 0.0f, 1.0f);
    }

    void readFile() {
        const auto members = engine::readSceneFile("sound.json");
        // Without the file the game goes on: there are no playlists, and FindUISound finds
        // nothing.
        if (!members) return;
        JsonValue whole;
        whole.content = members;
        const auto file = engine::valueOf<SoundFile>(whole);
        // The file lists names under each clip, and playing needs the reverse. If a name occurs
        // under two clips, the later one wins.
        for (const auto& [clip, names] : file.ui_sounds)
            for (const std::string& name : names) ui_clips[nameHash(name)] = engine::clipNamed(clip);
        for (const auto& [name, songs] : file.playlists) {
            std::vector<Clip> clips;
            for (const std::string& song : songs) clips.push_back(engine::songNamed(song));
            sound().addPlaylist(name, std::move(clips));
        }
        for (const VoiceList& list : file.voices) {
            const auto holder = engine::Node::make("voices", node());
            // The container builds its map from ui_sounds in onCreated, so the node stays inactive
            // until the list is filled in. Added to an active node, it would index an empty list.
            holder->setActive(false);
            const auto container = voices[list.languageType] = holder->add<VoiceClipContainer>();
            container->languageType = list.languageType;
            container->ui_sounds = list.ui_sounds;
            holder->setActive(true);
        }
    }
};

// Creates the state on first use, and again if its node is gone. The Ref is set only after add
// returns, so SoundState::onCreated must not call state(): it would find none and begin a second
// one. That is why it works on its own members.
SoundState& state() {
    static engine::Ref<SoundState> kept;
    if (!kept) {
        const auto node = engine::Node::make("SoundControl");
        node->survives_scenes = true;
        kept = node->add<SoundState>();
    }
    return *kept;
}

// Sound can be initialised before the bundle manager exists, as MainControl does; until then the
// result is none.
Shared<SoundSet> loadSet(const std::string& name) {
    const auto bundles = AssetBundleManager::instance();
    return bundles ? bundles->LoadSound<SoundSet>(name) : nullptr;
}

std::string lastSegment(const std::string& path) {
    // "units/a" gives "a". Without a slash rfind returns npos, and adding 1 wraps to 0, so the
    // whole name is kept.
    return path.substr(path.rfind('/') + 1);
}

// Returns none while it can't be loaded; the next call tries again.
Shared<SoundSet> prepareSet(const std::string& name) {
    // The reference stays valid while other sets are added, since a std::map doesn't move its
    // entries. An empty name ends at the next line without a load.
    Shared<SoundSet>& set = state().prepared[name];
    if (set || name.empty()) return set;
    set = loadSet(name);
    if (!set) return set;
    for (const auto& [group, clips] : set->groups) {
        std::vector<Clip> takes;
        // One clip can stand for several takes, and all of them join the group's choice.
        for (const Clip& clip : clips) std::ranges::copy(engine::takesOf(clip), std::back_inserter(takes));
        const bool is_blow = group.starts_with("attack_") || group.starts_with("hit_");
        // Groups are registered under the last part of the path: set "units/a" with group "die"
        // becomes "a.die". Callers have to play it by that short name.
        sound().addGroup(lastSegment(name) + "." + group, std::move(takes), is_blow);
    }
    return set;
}

// Sets one bit for each group whose lower-case name is in the list; other groups add nothing.
// "Attack_01" gives bit 0 and "hit_01" bit 7, together 129. The mask has room for 64 kinds.
std::uint64_t flagsOf(const SoundSet& set, std::span<const std::string_view> kinds) {
    std::uint64_t flags = 0;
    for (const auto& [group, clips] : set.groups) {
        std::string lower = group;
        for (char& letter : lower) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
        if (const auto kind = std::ranges::find(kinds, lower); kind != kinds.end())
            flags |= std::uint64_t{1} << (kind - kinds.begin());
    }
    return flags;
}

void setMusicRatio(float ratio) {
    // An earlier lowering must not end during a newer one and raise the music too soon, so its
    // timer goes first.
    state().lowering.cancel();
    state().bgm_ratio = ratio;
    state().applyVolumes();
}

void lowerMusic(float ratio, double seconds) {
    setMusicRatio(ratio);
    // The tween changes nothing on its way and serves as a timer: only its end matters, when the
    // ratio returns to 1.
    state().lowering = engine::realTween<float>(
        state().node(), 0, 1, seconds, engine::Ease::linear, [](float) {}, [] { setMusicRatio(1); });
}

// Two melodies at once are one too many: the music steps back for a fanfare, which gives way when other music begins.
void makeRoomForFanfare(const std::string& name, SoundControl::Place node, double seconds) {
    // Fanfares are recognised by their group name, as in "set.mfx_win". A play that returned no
    // length leaves the music as it is.
    if (seconds <= 0 || name.find(".mfx_") == name.npos) return;
    state().fanfare = {name, node};
    lowerMusic(0.4f, seconds);
}

void endFanfare() {
    // Takes the record out before acting, so a second call finds an empty group and leaves the
    // ratio alone.
    const Fanfare fanfare = std::exchange(state().fanfare, {});
    if (fanfare.group.empty()) return;
    sound().stopGroup(fanfare.group, fanfare.place, 0.5f);
    setMusicRatio(1);
}

void playList(const std::string& name) {
    SoundControl::Init();
    // Compared before the engine switches lists. Asking for the list that is already playing lets
    // the fanfare finish.
    if (sound().playingList() != name) endFanfare();
    sound().playList(name);
}

}  // namespace

void SoundControl::Init() {
    state();
}

void SoundControl::PrepareUIOutgameSound() {
    prepareSet("snd_ui_outgame");
}

void SoundControl::PrepareUIIngameSound() {
    prepareSet("snd_ui_ingame");
}

void SoundControl::PrepareCommonBattleSound() {
    prepareSet("snd_common_battle");
}

void SoundControl::PrepareUnitSound(const RefActor& ref_actor, std::uint64_t& use_snd_mask,
                                    std::uint64_t& use_voice_mask) {
    constexpr std::string_view folder = "Sounds/";
    const std::string& path = ref_actor.snd_data;
    // The data may name the set with or without the folder: "Sounds/units/a" and "units/a" both
    // load "units/a". If no set is found, both masks are 0, so values from an earlier call don't
    // remain.
    const auto set = prepareSet(path.starts_with(folder) ? path.substr(folder.size()) : path);
    use_snd_mask = set ? flagsOf(*set, sound_kinds) : 0;
    use_voice_mask = set ? flagsOf(*set, voice_kinds) : 0;
}

void SoundControl::RemoveAllSoundGroup() {
    // Both go together: if the sets stayed in prepared, prepareSet would return early and never
    // register their groups again.
    state().prepared.clear();
    sound().removeAllGroups();
}

void SoundControl::PlayGroupSound(const std::string& name, Place node, float delay) {
    // The part before the first dot names the set, so "snd_ui_ingame.mfx_win" loads snd_ui_ingame.
    // A name without a dot loads nothing.
    if (const std::size_t dot = name.find('.'); dot != name.npos) prepareSet(name.substr(0, dot));
    // An actor has only those of its kind's sounds and lines that suit it; the shared sets have to be whole.
    if (on_missing && name.starts_with("snd_") && !sound().hasGroup(name)) on_missing(name);
    // playGroup starts the sound and returns the seconds for which the music has to step back.
    makeRoomForFanfare(name, node, sound().playGroup(name, node, 1, delay));
}

void SoundControl::StopGroupSound(const std::string& name, Place node, float fade) {
    sound().stopGroup(name, node, fade);
}

bool SoundControl::IsPlayingGroupSound(const std::string& name, Place node) {
    return sound().playingGroup(name, node);
}

void SoundControl::PlayUnitVoice(const RefActor& ref_actor, const std::string& line, Place node, float delay) {
    // The set is loaded by its full path but played by the last part of it, the name under which
    // prepareSet registered the groups.
    prepareSet(ref_actor.snd_ui_out_parent);
    sound().playGroup(lastSegment(ref_actor.snd_ui_out_parent) + "." + line, node, 1, delay);
}

bool SoundControl::CanPlayEffect(const Clip& clip, int limit) {
    return sound().allow(clip, limit);
}

void SoundControl::PlayEffectSound(const Clip& clip, Float3 position, int limit) {
    if (!CanPlayEffect(clip, limit)) return;
    // A node of its own gives the sound its position. It is destroyed half a second after the
    // clip's length, so a clip of 2 seconds keeps it for 2.5.
    const Place place = engine::Node::make("effect", state().node());
    place->setWorldPosition(position);
    sound().play(clip, 1, false, place);
    engine::realTween<float>(
        place, 0, 1, clip->seconds + 0.5, engine::Ease::linear, [](float) {}, [place] { destroy(place); });
}

void SoundControl::PlayUISound(const Clip& clip, int limit) {
    Init();
    if (CanPlayEffect(clip, limit)) sound().play(clip);
}

void SoundControl::PlayUISound(int id, int limit) {
    PlayUISound(FindUISound(id), limit);
}

void SoundControl::PlayUISound_Delayed(int id, float delay) {
    const Clip clip = FindUISound(id);
    if (CanPlayEffect(clip, 1)) sound().play(clip, 1, false, {}, delay);
}

void SoundControl::PlayUISound_WithDownVolumeBGM(int id, float ratio) {
    const Clip clip = FindUISound(id);
    // An unknown id ends here, as the length of the clip is needed to time the return of the
    // music.
    if (!clip) return;
    PlayUISound(clip, 1);
    lowerMusic(ratio, clip->seconds);
}

void SoundControl::PlayUISoundLoop(int id) {
    // There is one source for loops, so a new loop takes the place of the one before.
    effect_source_loop()->clip = FindUISound(id);
    effect_source_loop()->play();
}

engine::Ref<engine::AudioSource> SoundControl::effect_source_loop() {
    return state().loop_source;
}

// A line missing in the present language is looked for in English before the shared clips, and a
// language without a container is skipped. The id stays the same throughout, so a voice hides an
// interface clip of the same name.
Clip SoundControl::FindUISound(int id) {
    const SoundState& known = state();
    for (const int language : {StringManager::cur_language_type(), int{StringManager::LanguageType::EN}})
        if (const auto voices = known.voices.find(language); voices != known.voices.end())
            if (Clip clip = voices->second->FindUISound(id)) return clip;
    const auto clip = known.ui_clips.find(id);
    return clip == known.ui_clips.end() ? nullptr : clip->second;
}

void SoundControl::PlayBGM_UI() {
    // The names of the lists here and below have to match the playlists in sound.json.
    playList("lobby");
}

void SoundControl::PlayBGM_Battle() {
    playList("battle");
}

void SoundControl::PlayBGM_SuddenDeath() {
    playList("battle_burning");
}

void SoundControl::StopBGM() {
    // Stops the list only; a fanfare still sounding isn't ended here, as it is when playList
    // changes the music.
    sound().stopList();
}

void SoundControl::ResetBgmTime() {
    sound().restartList();
}

// Takes effect at once but isn't stored here. A value of 1.5 becomes 1, and a lowering in progress
// stays in force, since applyVolumes multiplies by its ratio.
void SoundControl::SetMaxBGMVolume(float volume) {
    state().bgm_volume = std::clamp(volume, 0.0f, 1.0f);
    state().applyVolumes();
}

void SoundControl::SetMaxSfxVolume(float volume) {
    state().sfx_volume = std::clamp(volume, 0.0f, 1.0f);
    state().applyVolumes();
}

// The player's setting, without the ratio, so it doesn't dip while a fanfare plays.
float SoundControl::bgm_volume() {
    return state().bgm_volume;
}

float SoundControl::sfx_volume() {
    return state().sfx_volume;
}

}  // namespace tarnhold
