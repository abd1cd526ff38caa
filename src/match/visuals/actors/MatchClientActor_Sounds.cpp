/*
 * Prepares and plays the sounds of an actor. The sets that were prepared are kept by the id of the
 * RefActor, and registSoundInfoSet copies the masks of its own id, which hasSound and hasVoice
 * rely on. Group sounds are addressed by a name made of the unit's prefix and a kind, while single
 * clips go through the actor's audio source after a check that they may be heard.
 */
#include "app/sound/SoundControl.h"
#include "core/util/Util.h"
#include "engine/sound/Sound.h"
#include "match/actors/core/LogicActor.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void MatchClientActor::RegistSoundSet(Ptr<const RefActor> ref_actor) {
    if (!ref_actor || ref_actor->snd_data.empty()) return;
    const int id = ref_actor->id;
    if (loaded_actor_sound_set.contains(id) && loaded_actor_voice_set.contains(id)) return;
    // The brackets create both entries, so a second call for the same id returns above, even if
    // the unit turned out to have no sounds.
    SoundControl::PrepareUnitSound(*ref_actor, loaded_actor_sound_set[id], loaded_actor_voice_set[id]);
}

void MatchClientActor::clearSoundSets() {
    loaded_actor_sound_set.clear();
    loaded_actor_voice_set.clear();
}

// Takes the last part of the path and adds a dot: "units/knight" gives "knight.". Without a slash,
// rfind gives npos, and npos + 1 wraps to 0, so the whole path is used.
std::string MatchClientActor::soundPrefixOf(const RefActor& ref_actor) {
    const std::string& path = ref_actor.snd_data;
    return path.empty() ? "" : path.substr(path.rfind('/') + 1) + ".";
}

// Those of the decks are prepared already; a hero's tower, a summoned stone or an outer hold is in none.
void MatchClientActor::registSoundInfoSet() {
    RegistSoundSet(&refData());
    // Looks up with find, as the brackets would insert an id that was never prepared. An unknown
    // id has no flags.
    const auto flags = [id = refData().id](const std::unordered_map<int, std::uint64_t>& sets) {
        const auto found = sets.find(id);
        return found == sets.end() ? 0 : found->second;
    };
    _sound_parent_name = soundPrefixOf(refData());
    _sound_able_mask = flags(loaded_actor_sound_set);
    _voice_able_mask = flags(loaded_actor_voice_set);
}

void MatchClientActor::playSound(const Shared<AudioClip>& clip, float volume) {
    if (canPlayEffectSound(clip)) _audio_source->oneShot(clip, volume);
}

bool MatchClientActor::canPlayEffectSound(const Shared<AudioClip>& clip) const {
    // The cheap null tests come first, since enabled() needs a source.
    return clip && _audio_source && _audio_source->enabled() && isSeenByPlayer() &&
           SoundControl::CanPlayEffect(clip, 2);
}

void MatchClientActor::PlaySoundRandom(const CueEvent& event) {
    // An asset that is no AudioClip casts to null, which playSound ignores.
    if (Util::BoolRandom(event.number)) playSound(std::dynamic_pointer_cast<AudioClip>(event.asset));
}

void MatchClientActor::playAudio(ActorData::Id id, float volume) {
    playSound(_actor_data->PickAudioClip(id), volume);
}

void MatchClientActor::playGroupSound(const std::string& kind, float delay) {
    SoundControl::PlayGroupSound(groupName(kind), node(), delay);
}

void MatchClientActor::stopGroupSound(const std::string& kind, float fade_time) {
    SoundControl::StopGroupSound(groupName(kind), node(), fade_time);
}

bool MatchClientActor::IsPlayingGroupSound(const std::string& kind) const {
    return SoundControl::IsPlayingGroupSound(groupName(kind), node());
}

// The bit and the name must mean the same sound: the bit is tested, the name is played.
void MatchClientActor::playKind(std::uint64_t kind, const std::string& name, float delay) {
    if (hasSound(kind)) playGroupSound(name, delay);
}

void MatchClientActor::fadeIfPlaying(const std::string& kind, float fade_time) {
    if (IsPlayingGroupSound(kind)) stopGroupSound(kind, fade_time);
}

// The group name is used whole, without the unit's prefix.
void MatchClientActor::playCommonSound(const std::string& group) const {
    SoundControl::PlayGroupSound(group, node(), 0);
}

// With the prefix "knight.", the kind "die" becomes "knight.die" on a bound actor and stays "die"
// in the other modes.
std::string MatchClientActor::groupName(const std::string& kind) const {
    return _actor_mode == Mode::bound ? _sound_parent_name + kind : kind;
}

}  // namespace tarnhold
