/*
 * Creates match clients by filling a parameter bag for the wanted mode and passing it to one
 * common creation step. A creator picks a Way, which fixes the states to go through, the sync
 * worker and whether the client plays and records. paramOf lays that over the account and field
 * data, the creator adds its own values, and createMatchClient attaches the component and starts
 * init with the shared fog cache. For a replay right after a match and for clip previews, a battle
 * log row is built in memory. initSingleton must come before the first use of getSingleton.
 */
#include "match/client/MatchClientFactory.h"

#include "core/constants/Const.h"
#include "core/time/FrameTime.h"
#include "engine/loop/Loop.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/log/MatchLog.h"
#include "match/visuals/field/MatchClientFieldData.h"
#include "match/visuals/fog/MatchClientFogCache.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/modes/RefCoopPvE.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

namespace Param = MatchClientConst::Param;

// A way through the states, and who takes part.
struct MatchClientFactory::Way {
    // StateType numbers. Aggregate initialisers below fill the members by position, so their order
    // matters; plays and records stay false where an initialiser stops at sync_worker.
    int start, intro, run, end;  // an intro of 0: none
    int sync_worker;
    bool plays = false;
    bool records = false;

    static Way searched(int sync_worker, bool records = false) {
        return overLink(StateType::open_search_ui, StateType::show_match_start_ui, sync_worker, records);
    }
    // Takes the same states as a searched match, the search state included; just the sync worker
    // differs.
    static Way alone() { return searched(LogicMatchConst::SyncWorkerType::singleplay); }
    // Making and joining a room differ only in the start state, so the caller passes that and the
    // rest is common.
    static Way room(int start) {
        return overLink(start, StateType::privatematch_show_match_start, LogicMatchConst::SyncWorkerType::pvp, true);
    }
    static Way coopRoom(int start) {
        return overLink(start, StateType::guildshipmatch_coop_match_start, LogicMatchConst::SyncWorkerType::coop_pvp,
                        true);
    }
    // Reuses the searched way with two slots changed: reconnectToMatch sits in the intro slot and
    // show_match_start_ui in the run slot. Start, intro, run and end thus read 1, 15, 8 and 30.
    // The client still counts as playing but does not record.
    static Way back() {
        Way way = searched(LogicMatchConst::SyncWorkerType::unknown);
        way.intro = StateType::reconnectToMatch;
        way.run = StateType::show_match_start_ui;
        return way;
    }
    // Leaves plays and records false, so a replay gets no event maker and does not become the
    // factory's own match.
    static Way replay(int start, int intro) {
        return {start, intro, StateType::run_battle_replay, StateType::replay_match_end,
                LogicMatchConst::SyncWorkerType::replay};
    }
    // The base of the ways in which the player takes part: plays is fixed to true here, and
    // records is left to the caller.
    static Way overLink(int start, int intro, int sync_worker, bool records) {
        return {start, intro,  StateType::run_battle_tcp_networked, StateType::request_match_end, sync_worker,
                true,  records};
    }
};

namespace {

// Upper bound for the member entries that makeMatchLogForReplay writes into a row.
constexpr int logged_members = 6;
constexpr int decided_by_members = LogicMatchConst::SyncWorkerType::unknown;

// The sole owner of the factory; getSingleton hands out a plain pointer to it.
std::unique_ptr<MatchClientFactory> factory_instance;

// Makes a new map on each call, so a creator can hand it over without another client sharing it.
Shared<MsgPackMessage> dynParamOf(std::initializer_list<std::pair<std::string_view, int>> values) {
    const auto map = makeShared<MsgPackMessage>();
    for (const auto& [key, value] : values) map->put(key, value);
    return map;
}

// Fills what the in-memory rows have in common. Ids, result, members and replay data are left to
// the callers, which set just those they have.
Shared<UserMatchLog4> newLogRow(Const::MatchType match_type, int map_id, int elapsed_frame) {
    const auto row = makeShared<UserMatchLog4>();
    row->event_time = DateTime::utcNow();
    row->match_type = match_type;
    row->map_id = map_id;
    row->client_code_version = MatchClientFactory::getClientCodeVersion(match_type);
    // This revision comes from the match config, whereas makeCreateParam takes the client's from
    // RefDataManager::getCSRevision.
    row->refdata_revision = RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision);
    row->elapsed_frame = elapsed_frame;
    // Length is passed in frames and the seconds are derived from it: a clip of 8 seconds comes in
    // as 8 * per_second and gives 8 again here.
    row->elapsed_sec = elapsed_frame / FrameTime::per_second;
    return row;
}

// 0 when the row has no entry for its own player
int loggedHero(const UserMatchLog4& log) {
    // A row may carry -1 for a client that was no member. std::ssize keeps the comparison signed;
    // with two members, ids 0 and 1 pass while -1 and 2 yield hero 0.
    const bool is_there = log.member_id >= 0 && log.member_id < std::ssize(log.getMembers());
    return is_there ? log.getMember(log.member_id).getInteger("hero") : 0;
}

}  // namespace

void MatchClientFactory::initSingleton(Node match_field_root) {
    // A second call destroys the former factory, so a pointer from getSingleton must not be kept
    // across it.
    factory_instance = std::make_unique<MatchClientFactory>();
    factory_instance->_match_field_root = match_field_root;
    // Comes after the field root is set and makes the fog cache, without which the clients would
    // be given an empty handle.
    factory_instance->init();
    // Without this the factory, with its node and fog cache, would stay alive until static
    // destruction, after the engine world has ended.
    engine::atWorldEnd([] { factory_instance = nullptr; });
}

// Null before initSingleton and again once the world has ended.
Ptr<MatchClientFactory> MatchClientFactory::getSingleton() {
    return factory_instance.get();
}

void MatchClientFactory::init() {
    // Made once for the factory and passed to each client it creates, so the cache outlives a
    // single match.
    _fog_cache = MatchClientFogCache::create();
}

// ---- searched for, or against the AI

MatchClientFactory::Client MatchClientFactory::create1v1(int hero) {
    // No map is put, so a read of Param::map_id gives 0 unless something stores one later.
    MatchParams param = paramOf(GameConst::MatchType::ranked, Way::searched(decided_by_members, true));
    param.put(Param::hero_ref_id, hero);
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createArenaBattle() {
    // Neither a hero nor a map is put here; both read as 0 until set.
    return createMatchClient(paramOf(GameConst::MatchType::arena, Way::searched(decided_by_members, true)));
}

MatchClientFactory::Client MatchClientFactory::createCoopPve(int hero_id, int deck_id, bool) {
    MatchParams param = paramOf(GameConst::MatchType::co_op_pve, Way::searched(decided_by_members));
    param.put(Param::hero_ref_id, hero_id);
    // The map comes from the co-op config, not from the caller.
    param.put(Param::map_id, RefCoopPvEConfig::GetValueInt(GameConst::CoopPvE::Config::ingame_map_id));
    // The deck has no parameter key of its own and travels inside the dynamic parameters of the
    // match request.
    param.put(Param::request_match_dyn_param, dynParamOf({{"deck_id", deck_id}}));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createTraining(int map_id, int hero, int ai_hero, int ai_bot_id,
                                                              int ai_difficulty) {
    MatchParams param = paramOf(GameConst::MatchType::training, Way::alone());
    param.put(Param::map_id, map_id);
    param.put(Param::hero_ref_id, hero);
    param.put(Param::bot_hero_ref_id, ai_hero);
    param.put(Param::bot_id, ai_bot_id);
    param.put(Param::bot_difficulty, ai_difficulty);
    // Has the same effect as leaving the key out, since get falls back to false.
    param.put(Param::render_fog_both_sight, false);
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createChallengeMode(int hero_id) {
    // The type also affects the version: while challenge data is in use, getClientCodeVersion
    // takes the number for this mode from the match config.
    MatchParams param = paramOf(GameConst::MatchType::challenge, Way::alone());
    param.put(Param::hero_ref_id, hero_id);
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createGuildHuntingMode(int hero_id, int deck_slot_id, int raid_slot_id) {
    MatchParams param = paramOf(GameConst::MatchType::guild_raid, Way::alone());
    param.put(Param::hero_ref_id, hero_id);
    // createMatchLeft repeats this rule for a raid that is rejoined, so the two must change
    // together.
    param.put(Param::disable_fog, true);
    param.put(Param::request_match_dyn_param, dynParamOf({{"deck_id", deck_slot_id}, {"raid_slot_id", raid_slot_id}}));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createSingleModeNew(int hero_id, int chapter_id, int stage_id) {
    // Both single mode creators end in createPractice and differ in the stage map: chapter_id and
    // stage_id here, league_id, stage_id and stage_level in createSingleMode.
    return createPractice(hero_id, dynParamOf({{"chapter_id", chapter_id}, {"stage_id", stage_id}}));
}

MatchClientFactory::Client MatchClientFactory::createSingleMode(int hero_id, int league_id, int stage_id,
                                                                int stage_level) {
    return createPractice(hero_id,
                          dynParamOf({{"league_id", league_id}, {"stage_id", stage_id}, {"stage_level", stage_level}}));
}

MatchClientFactory::Client MatchClientFactory::createPractice(int hero_id, Shared<MsgPackMessage> stage) {
    MatchParams param = paramOf(GameConst::MatchType::single_mode, Way::alone());
    param.put(Param::hero_ref_id, hero_id);
    param.put(Param::bot_hero_ref_id, Const::ActorID_Hero_Jaenne);
    // Must agree with createMatchLeft, which turns this on again by testing for single_mode.
    param.put(Param::render_fog_both_sight, true);
    param.put(Param::request_match_dyn_param, std::move(stage));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createTutorialMatch() {
    constexpr int tutorial_map = 11;
    // Map, heroes, bot and difficulty are all fixed, so the caller has nothing to choose.
    MatchParams param = paramOf(GameConst::MatchType::tutorial, Way::alone());
    param.put(Param::map_id, tutorial_map);
    param.put(Param::hero_ref_id, Const::ActorID_Hero_Aela);
    param.put(Param::bot_hero_ref_id, Const::ActorID_Hero_Leon);
    param.put(Param::bot_id, Const::Tutorial_Bot_Id);
    param.put(Param::bot_difficulty, Const::AIDifficulty_EntryLevel);
    param.put(Param::render_fog_both_sight, true);
    return createMatchClient(std::move(param));
}

// ---- rooms

MatchClientFactory::Client MatchClientFactory::createPrivateMatch_MakeRoom(Const::MatchType match_type, int map_id,
                                                                           int hero_id) {
    // The host chooses type and map; createPrivateMatch_JoinRoom has neither and brings a match
    // code instead.
    MatchParams param = paramOf(match_type, Way::room(StateType::privatematch_request_createroom));
    param.put(Param::map_id, map_id);
    param.put(Param::hero_ref_id, hero_id);
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createPrivateMatch_JoinRoom(std::string match_code, int hero_id) {
    // A joiner holds just the code, so the type starts as unknown and no map is put. The client
    // code version is then the general one, as unknown is not challenge.
    MatchParams param = paramOf(GameConst::MatchType::unknown, Way::room(StateType::privatematch_request_joinroom));
    param.put(Param::hero_ref_id, hero_id);
    param.put(Param::match_code, std::move(match_code));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createGuildship_MakeRoom(Const::MatchType match_type, int map_id,
                                                                        int hero_id, std::string message) {
    // Guild rooms take the same intro, sync worker and recording as private rooms; only the start
    // state sets their way apart.
    MatchParams param = paramOf(match_type, Way::room(StateType::guildshipmatch_request_createroom));
    param.put(Param::map_id, map_id);
    param.put(Param::hero_ref_id, hero_id);
    param.put(Param::guild_message, std::move(message));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createGuildship_JoinRoom(std::string match_code, int hero_id) {
    MatchParams param = paramOf(GameConst::MatchType::unknown, Way::room(StateType::guildshipmatch_request_joinroom));
    param.put(Param::hero_ref_id, hero_id);
    param.put(Param::match_code, std::move(match_code));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createGuildShip_Coop_MakeRoom(int hero_id, int deck_id,
                                                                             std::string message) {
    // The type is fixed, so unlike the other two room makers this one takes no match type, and it
    // puts no map.
    MatchParams param =
        paramOf(GameConst::MatchType::guild_coop_pve, Way::coopRoom(StateType::guildshipcoop_request_createroom));
    param.put(Param::hero_ref_id, hero_id);
    param.put(Param::guild_message, std::move(message));
    param.put(Param::request_match_dyn_param, dynParamOf({{"deck_id", deck_id}}));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createGuildShip_Coop_JoinRoom(std::string match_code, int hero_id,
                                                                             int deck_id) {
    // Unlike the other two joins this one knows the match type beforehand, because such rooms hold
    // a single kind of match. Each side sends its own deck.
    MatchParams param =
        paramOf(GameConst::MatchType::guild_coop_pve, Way::coopRoom(StateType::guildshipcoop_request_joinroom));
    param.put(Param::hero_ref_id, hero_id);
    param.put(Param::match_code, std::move(match_code));
    param.put(Param::request_match_dyn_param, dynParamOf({{"deck_id", deck_id}}));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createMatchLeft(const MsgPackMessage& match) {
    using namespace GameConst::MatchType;
    // Type and port are read as long and narrowed to int, while match_id below keeps its 64 bits.
    const Const::MatchType match_type{static_cast<int>(match.getLong("match_type"))};
    MatchParams param = paramOf(match_type, Way::back());
    param.put(Param::match_id, match.getLong("match_id"));
    // Falls back to an empty string when the entry gives no text.
    param.put(Param::server_addr, match.get("server_addr").get<std::string>(""));
    param.put(Param::server_port, static_cast<int>(match.getLong("server_port")));
    // Starting afresh, each mode's creator sets its own fog; here just the match type is at hand,
    // so the fog follows from it. single_mode shows both sights, guild_raid has no fog, and
    // another type gets false for both.
    param.put(Param::render_fog_both_sight, match_type == single_mode);
    param.put(Param::disable_fog, match_type == guild_raid);
    param.put(Param::show_error_popup, false);  // it may end just now
    return createMatchClient(std::move(param));
}

// ---- looking on

MatchClientFactory::Client MatchClientFactory::createReplay(Shared<UserMatchLog4> log, int client_id) {
    MatchParams param = paramOf(Const::MatchType{log->match_type},
                                Way::replay(StateType::start_replay, StateType::show_match_start_ui_replay));
    param.put(Param::match_id, log->match_id);
    param.put(Param::map_id, log->map_id);
    param.put(Param::hero_ref_id, loggedHero(*log));
    // Comes after paramOf, which stored the account's own id, so that the view is that of the
    // client asked for.
    param.put(Param::client_id, client_id);
    param.put(Param::render_fog_both_sight, true);
    // The move has to stay last, as the lines above still read the log.
    param.put(Param::match_log_for_replay, std::move(log));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createReplayFromMatchOver(Client current) {
    // The finished client must still have its room and its end acknowledgement, since the row is
    // built from them. This runs first because the new client's type, match id and map are taken
    // from the row.
    const Shared<UserMatchLog4> log = makeMatchLogForReplay(*current);
    const MatchParams& played = current->getCreateParam();
    MatchParams param = paramOf(
        Const::MatchType{log->match_type},
        Way::replay(StateType::open_replay_ui_from_match_over, StateType::show_match_start_ui_replay_from_match_over));
    param.put(Param::match_id, log->match_id);
    param.put(Param::map_id, log->map_id);
    // The first entry of the deck list is the hero, as in createMatchLogMemberInfo, so the list
    // must not be empty.
    param.put(Param::hero_ref_id, current->getPlayerBrain().getDeckList().at(0)->ref_id);
    param.put(Param::client_id, played.get(Param::client_id));
    // If the played match had none, an empty handle is stored: contains then says true, but get
    // gives none just as for an absent key.
    param.put(Param::request_match_dyn_param, played.get(Param::request_match_dyn_param));  // the stage, the raid
    param.put(Param::render_fog_both_sight, true);
    // The old client is handed on and not deleted here; the new one's states can reach it through
    // this parameter.
    param.put(Param::old_match_client, current);
    param.put(Param::match_log_for_replay, log);
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createBattleWatch(Shared<LogicBattleWatchContext> watch_context,
                                                                 int watch_client_id) {
    // plays and records are left out and so false: a watcher sends no input, and _own_match keeps
    // its value.
    MatchParams param =
        paramOf(watch_context->getMatchType(),
                {StateType::battlewatch_enter, StateType::battlewatch_show_match_start_ui, StateType::run_battle_watch,
                 StateType::battlewatch_end_battle, LogicMatchConst::SyncWorkerType::watch});
    param.put(Param::client_id, watch_client_id);
    param.put(Param::match_id, watch_context->getMatchID());
    // Moved last, because the match type and id are read from the context before.
    param.put(Param::battlewatch_context, std::move(watch_context));
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createCardPreview(Node field_root, Node clipper,
                                                                 engine::Ref<UIFadeInOut> fade,
                                                                 std::string_view json_clip) {
    const JsonObject clip(json_clip);
    // An intro of 0 makes paramOf leave that key out, so this preview has no match start state.
    MatchParams param = paramOf(GameConst::MatchType::card_preview,
                                {StateType::prepare_preview_scene, 0, StateType::run_battle_replay_preview,
                                 StateType::end_card_preview, LogicMatchConst::SyncWorkerType::preview});
    // Takes the place of the common field root that paramOf stored, so the preview uses the
    // caller's node.
    param.put(Param::field_root, field_root);
    param.put(Param::field_clipper, clipper);
    param.put(Param::fadeinout_object, fade);
    param.put(Param::render_fog_both_sight, clip.getBool("fog_both_sight"));
    // The clip says when fog is used and the parameter when it is off, hence the negation.
    param.put(Param::disable_fog, !clip.getBool("use_fog"));
    param.put(Param::match_logevent_for_preview, SyncFrameMember::MakeSyncFrameMemberFromJson(clip));
    // The row gives the length and map of the clip; its events travel separately in
    // match_logevent_for_preview.
    param.put(Param::match_log_for_replay,
              makeMatchLogForPreview(clip.getInteger("clip_time_length"), clip.getInteger("map_id")));
    param.put(Param::show_error_popup, false);
    // No state to go to on an error: the client is deleted.
    param.put(Param::error_cleanup_type, -1);
    return createMatchClient(std::move(param));
}

MatchClientFactory::Client MatchClientFactory::createCardPreview(Node field_root, Node clipper) {
    // This preview runs on the singleplay worker without a log or recorded events. Intro and run
    // name the same state, so no separate start screen comes between.
    MatchParams param =
        paramOf(GameConst::MatchType::card_preview,
                {StateType::start_card_preview, StateType::run_battle_card_preview, StateType::run_battle_card_preview,
                 StateType::end_card_preview, LogicMatchConst::SyncWorkerType::singleplay});
    param.put(Param::field_root, field_root);
    param.put(Param::field_clipper, clipper);
    param.put(Param::render_fog_both_sight, true);
    return createMatchClient(std::move(param));
}

// ---- what they stand on

int MatchClientFactory::getClientCodeVersion(Const::MatchType match_type) {
    // Used for the parameters of a client as well as for log rows, so both carry the same number
    // for a type as long as the challenge setting does not change between them.
    if (match_type == GameConst::MatchType::challenge && RefMatchConfig::useChallengeData())
        return RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision_Mistrock);
    return GameConst::client_code_version;
}

MatchParams MatchClientFactory::makeCreateParam(Const::MatchType match_type) {
    MatchParams param;
    param.put(Param::match_type, match_type);
    // Defaults for the account that is logged in; replays and watched matches overwrite client_id
    // afterwards.
    param.put(Param::client_id, HttpClient::instance()->client_id());
    param.put(Param::session_id, HttpClient::instance()->session_id());
    param.put(Param::client_code_version, getClientCodeVersion(match_type));
    param.put(Param::refdata_revision, RefDataManager::getCSRevision());
    return param;
}

void MatchClientFactory::setupLogicFieldInfo(MatchParams& param, Node field_root) {
    const Node logic_field = MatchClientFieldData::getSingleton()->logic_field;
    // The layout is read anew for each client, so the field data singleton must exist before a
    // match is created.
    std::vector<IntVector2> corners;
    // Drops z and keeps the order of localCorners. The corners are local to the node, which is why
    // its position is stored beside them.
    for (const Float3 corner : logic_field->localCorners()) corners.emplace_back(Float2{corner.x, corner.y});
    param.put(Param::field_corners, std::move(corners));
    param.put(Param::field_position, Vector2::fromFloats(logic_field->position().x, logic_field->position().y));
    param.put(Param::field_size, Vector2(logic_field->size()));
    param.put(Param::field_root, field_root);
}

// Runs before a creator's own puts, so a creator can override what is stored here, as the previews
// do with field_root.
MatchParams MatchClientFactory::paramOf(Const::MatchType match_type, const Way& way) const {
    MatchParams param = makeCreateParam(match_type);
    setupLogicFieldInfo(param, _match_field_root);
    param.put(Param::start_state_type, way.start);
    // Left out rather than stored as 0, so that contains also reports that there is no intro.
    if (way.intro != 0) param.put(Param::show_match_start_ui_state_type, way.intro);
    param.put(Param::run_battle_state_type, way.run);
    param.put(Param::end_battle_state_type, way.end);
    param.put(Param::sync_worker_type, way.sync_worker);
    param.put(Param::has_player_event_maker, way.plays);
    param.put(Param::has_player_event_recorder, way.records);
    return param;
}

MatchClientFactory::Client MatchClientFactory::createMatchClient(MatchParams param) {
    const Client client = engine::Node::make("MatchClient")->add<MatchClient>();
    // Must read the flag before the next line moves param away. Setting _own_match ahead of init
    // lets code that init runs find the match already; replays, previews and watched matches leave
    // it untouched.
    if (param.get(Param::has_player_event_maker)) _own_match = client;
    client->init(std::move(param), _fog_cache);
    return client;
}

// ---- rows of the battle log for what no server has logged

Shared<UserMatchLog4> MatchClientFactory::makeMatchLogForReplay(const MatchClient& match_client) {
    // The room must be bound, as it is used without a check.
    LogicMatchRoom& room = *match_client.getLogicMatchRoom();
    LogicMatchRoomSyncWorker& worker = room.getSyncWorker();
    // The length is the room's frame at the moment of the call, so calling before the end would
    // give a shorter row.
    const auto row = newLogRow(room.getMatchType(), room.getRefMap()->id, room.getFrame());
    row->match_id = room.getMatchID();
    // Absent in the parameters means an empty handle, and custom_param then keeps its default.
    if (const auto start = match_client.getCreateParam().get(Param::match_start_ack_for_replay))
        row->custom_param = start->get<std::string>("custom_param");
    row->user_id = match_client.getPlayerBrain().getClientID();
    row->member_id = match_client.getPlayerMemberID();
    // The end acknowledgement is dereferenced, so the row can be made only after it has come in.
    // The result is that of the player's own member id.
    row->result = TcpMapPacketUtil::MatchEndFirstAck_getResultByMemberID(*worker.getMatchEndFirstAck(), row->member_id);
    // Stops at whichever comes first: 2 brains fill slots 0 and 1, while 8 brains would fill 0 to
    // 5 and leave the last two out.
    for (int i = 0; i < logged_members && i < std::ssize(room.getBrains()); ++i)
        row->setMember(i, createMatchLogMemberInfo(room.getBrain(i)));
    // Needs user_id and match_id from the row, so it has to follow the lines that set them.
    row->replay_data = UserMatchLogReplay::Create(row->user_id, row->match_id, worker.getMatchLog());
    return row;
}

Shared<UserMatchLog4> MatchClientFactory::makeMatchLogForPreview(int timelength, int map_id) {
    // timelength is in seconds and becomes frames here. The row says training although the client
    // is a card_preview; createCardPreview does not take its type from the row.
    const auto row = newLogRow(GameConst::MatchType::training, map_id, timelength * FrameTime::per_second);
    row->result = GameConst::MatchResultType::win;
    const auto log = makeShared<MatchLog>();
    // The log holds no events here, just the same length as the row, so the two agree on where the
    // clip ends.
    log->elapsed_frame = row->elapsed_frame;
    // Both ids are 0, as a clip belongs to no user and no match.
    row->replay_data = UserMatchLogReplay::Create(0, 0, log);
    return row;
}

Shared<UserMatchLog4> MatchClientFactory::makeMatchlogforCardpreview() {
    // 300 is a number of frames on map 11, not seconds. No replay data is attached to this row.
    const auto row = newLogRow(GameConst::MatchType::ranked, 11, 300);
    row->user_id = HttpClient::instance()->client_id();
    return row;
}

JsonObject MatchClientFactory::createMatchLogMemberInfo(const LogicMatchBrain& brain) {
    // User data and start member must be present for each brain, whereas the guild is optional.
    const BattleUserData& user = *brain.getUserData();
    const MatchStartMember& start = *brain.getMatchStartMember();
    // A brain without a guild gets a default one, so the guild keys are in the entry either way.
    const BattleGuildData guild = brain.getGuildData() ? *brain.getGuildData() : BattleGuildData();
    // The names are a contract with the readers of a row: loggedHero looks up hero by this
    // spelling. ai_difficulty and cardsnapshot are fixed fillers, not read from the brain.
    const std::pair<const char*, JsonValue> known[] = {{"user_id", brain.getClientID()},
                                                       {"team_type", brain.getTeamType()},
                                                       {"role_type", brain.getRoleType()},
                                                       {"castle_level", user.castle_level},
                                                       {"point", user.point},
                                                       {"rank", user.rank},
                                                       {"hero", brain.getDeckList().at(0)->ref_id},
                                                       {"hero_random", user.random_hero},
                                                       {"ai_difficulty", 0},
                                                       {"user_name", user.name},
                                                       {"player_icon", start.player_icon},
                                                       {"hero_edge", start.hero_edge},
                                                       {"guild_id", guild.guild_id},
                                                       {"guild_name", guild.name},
                                                       {"guild_icon", guild.icon},
                                                       {"guild_background", guild.background},
                                                       {"cardsnapshot", nullptr}};
    JsonObject json;
    for (const auto& [key, value] : known) json.put(key, value);
    BattleRuneData::PutJsonArray(json, brain.getRuneList());
    // Nothing here measures these, so they are written as 0 to keep the keys present; a 0 in such
    // a row does not mean that a value was observed.
    for (const char* unmeasured :
         {"disconnect_count", "reconnect_count", "fps_min", "fps_max", "fps_avg", "ping_min", "ping_max", "ping_last",
          "return_count", "mana_gain", "mana_spent", "point_delta", "streak"})
        json.put(unmeasured, 0);
    json.put("card_deck", nullptr);
    json.put("tier", 1);
    return json;
}

}  // namespace tarnhold
