/*
 * Turns a match start message into a logic match room and passes it on to create_client_field. The
 * same path serves live matches, replays and spectators: the differences are worked out from the
 * creation parameters, the message and whether the client has a play event maker. On update,
 * buildCreateInfo picks the services, has the factory make the create info and lets the setup
 * methods fill it in, and the room factory then builds the room from it. Along the way the start
 * message and the choice of fog sight are written back to the creation parameters for later
 * readers.
 */
#include "match/client/states/State_CreateLogicMatchRoom.h"

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "match/client/flow/PlayerServices.h"
#include "match/client/flow/RecordedRaidServices.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicPlatform.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void State_CreateLogicMatchRoom::update() {
    changeToNextState(LogicPlatform::getSingleton().getMatchRoomFactory().createMatchRoom(buildCreateInfo()));
}

void State_CreateLogicMatchRoom::changeToNextState(Shared<LogicMatchRoom> logic_match_room) {
    changeState(StateType::create_client_field, std::move(logic_match_room));
}

// The order matters in two places: the services are chosen before the factory call that takes
// them, and the client id is set before setupPlayEventMaker, which reads it back from the info.
Shared<LogicMatchRoomCreateInfo> State_CreateLogicMatchRoom::buildCreateInfo() {
    const int match_type = createParam().get(Param::match_type);
    const JsonObject recorded = recordedModeSetup();
    Shared<MatchServices> services = makeShared<PlayerServices>();
    // Only someone who takes the raid from its record gets these services; the player who chose it
    // keeps PlayerServices.
    if (recorded && match_type == GameConst::MatchType::guild_raid)
        services = makeShared<RecordedRaidServices>(recorded);
    createParam().put(Param::match_start_ack_for_replay, _match_start_ack);
    const auto info = LogicPlatform::getSingleton().getMatchInfoFactory().createMatchInfo(
        createParam().get(Param::match_id), match_type, *_match_start_ack, services);
    info->setTcpClient(getClient().getTcpClient());
    info->setClientID(createParam().get(Param::client_id));
    info->setSyncWorkerType(getValidSyncWorkerType(match_type));
    setupMode(*info, recorded);
    setupPlayEventMaker(*info);
    setupRecording(*info);
    setupFieldInfo(*info);
    info->setRenderFogBothSight(setupBothSight(match_type));
    return info;
}

// Spectators of a practice stage or a raid, and players who come back into it, learn from its record which one it is.
// Returns none for the player who has chosen it.
JsonObject State_CreateLogicMatchRoom::recordedModeSetup() const {
    // A player with both an event maker and request parameters has made the choice on this device,
    // so the record is not needed.
    if (getClient().getPlayEventMaker() && createParam().contains(Param::request_match_dyn_param)) return nullptr;
    const auto log = createParam().get(Param::match_log_for_replay);
    const std::string text = log ? log->custom_param : _match_start_ack->get<std::string>("custom_param");
    // Text that does not begin with a brace holds no record and is not parsed.
    return text.starts_with('{') ? JsonObject(text) : JsonObject(nullptr);
}

void State_CreateLogicMatchRoom::setupMode(LogicMatchRoomCreateInfo& info, const JsonObject& recorded) const {
    // Reads from the record if there is one, otherwise from the player's own request. It runs only
    // inside the casts below, so other kinds of match need neither source.
    const auto number = [&](const char* key) {
        if (recorded) return recorded.getInteger(key);
        return static_cast<int>(createParam().get(Param::request_match_dyn_param)->getLong(key));
    };
    if (auto* single_mode = dynamic_cast<LogicMatchRoomCreateInfo_SingleMode*>(&info)) {
        single_mode->setSingleModeChapterID(number("chapter_id"));
        single_mode->setSingleModeStageID(number("stage_id"));
    }
    if (auto* raid = dynamic_cast<LogicMatchRoomCreateInfo_GuildHunting*>(&info))
        raid->setRaidSlotId(number("raid_slot_id"));
}

void State_CreateLogicMatchRoom::setupPlayEventMaker(LogicMatchRoomCreateInfo& info) const {
    // Without an event maker nobody plays on this client, and its id need not belong to a member.
    if (!getClient().getPlayEventMaker()) return;
    const int member_id = info.getMemberIDFromClientID(info.getClientID());
    // A negative id means that the client is not among the members. Stopping here keeps its input
    // from being tied to a wrong one.
    if (member_id < 0) throw KeyError(formatText("can't find member by client id : {0}", info.getClientID()));
    info.setCustomPlayEventMaker(member_id, getClient().getPlayEventMaker());
}

void State_CreateLogicMatchRoom::setupRecording(LogicMatchRoomCreateInfo& info) const {
    const MatchParams& param = createParam();
    // The log and the replay flag are set together, so a room is marked as a replay only when it
    // has a log to play.
    if (const auto log = param.get(Param::match_log_for_replay)) {
        info.setMatchLog(log->getMatchLog());
        info.setReplay(true);
    }
    // Asks whether the frame was given, not whether it is above zero, so a given frame 0 counts
    // too.
    if (param.contains(Param::match_logevent_for_preview))
        info.setMatchFrame(param.get(Param::match_logevent_for_preview));
    info.setBattleWatchContext(param.get(Param::battlewatch_context));
}

void State_CreateLogicMatchRoom::setupFieldInfo(LogicMatchRoomCreateInfo& info) const {
    info.setFieldCorners(createParam().get(Param::field_corners));
    info.setFieldPosition(createParam().get(Param::field_position));
    info.setFieldSize(createParam().get(Param::field_size));
}

// A match against bots only is played on the player's own device.
int State_CreateLogicMatchRoom::getValidSyncWorkerType(int match_type) const {
    using namespace LogicMatchConst::SyncWorkerType;
    // An explicit wish goes before everything else. Single play is tested before co-op, so a co-op
    // match of one player and bots runs as singleplay and not as coop_pvp.
    if (const int wanted = createParam().get(Param::sync_worker_type); wanted != unknown) return wanted;
    if (isSinglePlay()) return singleplay;
    const bool is_coop =
        match_type == GameConst::MatchType::co_op_pve || match_type == GameConst::MatchType::guild_coop_pve;
    return is_coop ? coop_pvp : pvp;
}

bool State_CreateLogicMatchRoom::isSinglePlay() const {
    // True if each member is either a bot or this client; one other player makes it false. An
    // empty list gives true as well, as all_of does for no elements.
    return std::ranges::all_of(_match_start_ack->getRecords<MatchStartMember>("array_member"), [&](const auto& member) {
        return member->client_id == Const::AI_Client_ID || member->client_id == createParam().get(Param::client_id);
    });
}

// New players see what their opponent sees.
bool State_CreateLogicMatchRoom::setupBothSight(int match_type) {
    // A value that is already true is kept, whatever the match type.
    if (createParam().get(Param::render_fog_both_sight)) return true;
    const bool both_sight =
        (match_type == GameConst::MatchType::ranked || match_type == GameConst::MatchType::casual) &&
        PlayerServices::isRookie();
    // Stored even when it is false, so that later readers find the same choice as the room.
    createParam().put(Param::render_fog_both_sight, both_sight);
    return both_sight;
}

}  // namespace tarnhold
