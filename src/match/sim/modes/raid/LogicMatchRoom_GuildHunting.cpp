/*
 * Plays a raid slot from the guild's data as a match between the local player and a boss side.
 * init() loads the slot and builds the wave controller from its current sequence; startGame()
 * prepares the first wave, and the match step then drives the controller with the AI brain. The
 * same step ends the player's mana support when its time has come. The room keeps plain pointers
 * to both brains, so createBrain() must have run for both sides before the game starts.
 */
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"

#include "core/text/Format.h"
#include "match/StateHash.h"
#include "match/actors/kinds/units/LogicChallengeBoss.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrainFactory.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/modes/RefGuildMatch.h"

namespace tarnhold {

// The slot id and the raid are read first, because create_info is moved into the base init. Create
// info of another type makes the reference cast throw.
void LogicMatchRoom_GuildHunting::init(Shared<LogicMatchRoomCreateInfo> create_info) {
    const int slot_id = dynamic_cast<const LogicMatchRoomCreateInfo_GuildHunting&>(*create_info).raid_slot_id;
    auto raid = create_info->getServices()->guildRaid(slot_id);
    if (!raid)
        throw NoObject(formatText("Enter Guild Hunting RaidSlot({0}), but not exist raid slot on user data", slot_id));
    _raid = std::move(*raid);
    LogicMatchRoom_OrcCastle::init(std::move(create_info));
    _mana_support_stop_time = _raid.CurrentSequence->user_mana_expire_time;
    wave_content_controller = std::make_unique<GuildHuntingWaveController>(getTimer(), _raid.CurrentSequence);
}

std::unique_ptr<LogicMatchBrain> LogicMatchRoom_GuildHunting::createBrain(const Shared<MatchStartMember>& member) {
    std::unique_ptr<LogicMatchBrain> brain;
    // The member with this client's id is the player; a member with another id becomes the boss
    // side. The returned pointer owns the brain, the kept one doesn't.
    if (member->client_id == getServices().client_id()) {
        brain = _brain_factory->createBrain<LogicMatchBrain_GuildHunting>(*this, member);
        _player_brain = dynamic_cast<LogicMatchBrain_GuildHunting*>(brain.get());
    } else {
        brain = _brain_factory->createBrain<LogicMatchBrain_GuildHunting_AI>(*this, member);
        _ai_brain = dynamic_cast<LogicMatchBrain_GuildHunting_AI*>(brain.get());
    }
    return brain;
}

void LogicMatchRoom_GuildHunting::startGame() {
    LogicMatchRoom_OrcCastle::startGame();
    wave_content_controller->PrepareNextWaveSpawn(ai_brain());
}

void LogicMatchRoom_GuildHunting::doStep_Match() {
    wave_content_controller->doStep(ai_brain());
    // Setting the time to 0 makes this happen once. A sequence whose expire time is 0 never ends
    // the support.
    if (_mana_support_stop_time > 0 && getFrame() >= getTimer().timeToFrame(_mana_support_stop_time)) {
        player_brain().RefreshManaState(true);
        _mana_support_stop_time = 0;
    }
}

float LogicMatchRoom_GuildHunting::remain_support_time() const {
    return getTimer().frameToTime(getTimer().timeToFrame(_mana_support_stop_time) - getFrame());
}

int LogicMatchRoom_GuildHunting::getChallengePlagueDelayedFrame() const {
    const float delay = RefGuildMatchConfig::ingame_ai_spell_activate_delay();
    // A configured delay of 0 becomes a tenth of a second.
    return getTimer().timeToFrame(delay == 0 ? 0.1f : delay);
}

void LogicMatchRoom_GuildHunting::buildMatchEndReq(TcpMapPacket& request, int sender_member_id) {
    LogicMatchRoom_OrcCastle::buildMatchEndReq(request, sender_member_id);
    request.put("point", toInt32(GetMatchLog_Summery(player_brain().getMemberID())->total_damage));
}

void LogicMatchRoom_GuildHunting::SetNextWaveEventListeners(
    std::function<void(int ref_id)> on_change_reseved_actor_listener,
    std::function<void(int level)> on_change_next_boss_level_listener) {
    // The handlers are stored in the controller, so init() must have run. A later call replaces
    // them.
    wave_content_controller->onChangedResevedActorHandler = std::move(on_change_reseved_actor_listener);
    wave_content_controller->onChangedNextBossLevelHadler = std::move(on_change_next_boss_level_listener);
}

void LogicMatchRoom_GuildHunting::SetAISpellWArningListeners(std::function<void()> spell_warning_listener) {
    wave_content_controller->onSpellWarningHandler = std::move(spell_warning_listener);
}

void LogicMatchRoom_GuildHunting::ResetBossLevel() {
    _boss_level = _raid.CurrentSequence->wave_start_boss_level;
}

void LogicMatchRoom_GuildHunting::OnSpawnBoss(LogicChallengeBoss& boss) {
    // The level is read and then raised: after a reset to 5, the next bosses get 5, 6 and 7.
    boss.setModeLevel(PopBossLevel());
}

void LogicMatchRoom_GuildHunting::hashState(StateHash& hash) const {
    LogicMatchRoom_OrcCastle::hashState(hash);
    wave_content_controller->hashState(hash);
}

}  // namespace tarnhold
