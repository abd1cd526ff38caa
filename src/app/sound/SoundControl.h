#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Node.h"
#include "engine/sound/Sound.h"

namespace tarnhold {

struct RefActor;

// All that the game plays. Unknown names and ids are silent; an id is the nameHash of a clip's name. The engine applies
// the volumes, so no caller multiplies by them.
class SoundControl {
public:
    using Clip = Shared<engine::AudioClip>;
    using Place = engine::Ref<engine::Node>;

    // Makes clips known to scene files, reads sound.json and the player's volumes. The first use does it otherwise.
    static void Init();

    // ---- groups, named set + "." + group

    static void PrepareUIOutgameSound();
    static void PrepareUIIngameSound();
    static void PrepareCommonBattleSound();
    // The flags of GameConst::SoundSetType and VoiceSetType for the groups that its set has.
    static void PrepareUnitSound(const RefActor& ref_actor, std::uint64_t& use_snd_mask, std::uint64_t& use_voice_mask);
    static void RemoveAllSoundGroup();
    // For checks: hears of each group that is to be played and doesn't exist.
    static inline std::function<void(std::string_view name)> on_missing;

    // A set that isn't prepared yet is loaded for it.
    static void PlayGroupSound(const std::string& name, Place node = {}, float delay = 0);
    static void StopGroupSound(const std::string& name, Place node = {}, float fade = 0);
    static bool IsPlayingGroupSound(const std::string& name, Place node = {});
    // What a hero says outside of a match.
    static void PlayUnitVoice(const RefActor& ref_actor, const std::string& line, Place node = {}, float delay = 0);

    // ---- single clips; a limit is the most plays of a clip within its length

    static bool CanPlayEffect(const Clip& clip, int limit);
    static void PlayEffectSound(const Clip& clip, Float3 position, int limit);
    static void PlayUISound(const Clip& clip, int limit = 1);
    static void PlayUISound(int id, int limit = 1);
    static void PlayOutgameSound(int id) { PlayUISound(id, 1); }
    static void PlayUISound_Delayed(int id, float delay);
    static void PlayUISound_WithDownVolumeBGM(int id, float ratio);
    // Until the caller stops the source.
    static void PlayUISoundLoop(int id);
    static engine::Ref<engine::AudioSource> effect_source_loop();
    // The voice of the present language, that of the default one, or a clip of the interface.
    static Clip FindUISound(int id);

    // ---- music and volumes

    static void PlayBGM_UI();
    static void PlayBGM_Battle();
    static void PlayBGM_Battle(float start_time) {}
    static void PlayBGM_SuddenDeath();
    static void StopBGM();
    static void ResetBgmTime();

    static void SetMaxBGMVolume(float volume);
    static void SetMaxSfxVolume(float volume);
    static float bgm_volume();
    static float sfx_volume();
};

}  // namespace tarnhold
