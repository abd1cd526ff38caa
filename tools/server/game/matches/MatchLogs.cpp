// The history of matches, and their replays.
#include "server/game/matches/MatchLogs.h"

#include <algorithm>
#include <ranges>

#include "core/codec/MsgPackWriter.h"
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/ApiRecords.h"
#include "server/game/player/Honors.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

constexpr int most_members = 6, most_rows = 30;

// The id is the member's position in the match, or -1 for a user who is not in it. User 0 is
// turned away first, as it would otherwise find a member whose client_id is 0.
int memberIdOf(const MatchRecord& match, int user_id) {
    const auto found = std::ranges::find(match.members, user_id, &MatchRecord::Member::client_id);
    return user_id == 0 || found == match.members.end() ? -1 : static_cast<int>(found - match.members.begin());
}

// The hero is the first card of the deck, so a deck must hold at least that one; at throws on an
// empty deck.
int heroOf(const MatchRecord::Member& member) {
    return member.start.array_deck.at(0)->ref_id;
}

// ---- rows

std::string memberText(const MatchRecord& match, int member_id) {
    const MatchRecord::Member& member = match.members.at(member_id);
    const MatchStartMember& start = member.start;
    const BattleUserData& user = *start.user_data;
    // A member without a guild gets a default one, so the guild cells below can be filled without
    // asking again.
    const BattleGuildData guild = start.guild_data ? *start.guild_data : BattleGuildData();
    // The rewards must list the members in the same order as the match, since the position is all
    // that links the two.
    const auto reward = match.rewards->getRecords<MatchEndSecondAckMember>("array_member").at(member_id);
    JsonObject json = rowOf({{"user_id", member.client_id},
                             {"user_name", user.name},
                             {"user_name_tag", user.name_tag},
                             {"user_grade", start.user_grade},
                             {"player_icon", start.player_icon},
                             {"castle_level", user.castle_level},
                             {"team_type", user.team_type},
                             {"role_type", user.role_type},
                             {"point", user.point},
                             {"point_delta", reward->point_delta()},
                             {"streak", reward->streak()},
                             {"rank", user.rank},
                             {"hero", heroOf(member)},
                             {"hero_level", start.array_deck.at(0)->level},
                             {"hero_random", user.random_hero},
                             {"hero_edge", start.hero_edge},
                             {"ai_difficulty", start.bot_difficulty},
                             {"guild_id", guild.guild_id},
                             {"guild_name", guild.name},
                             {"guild_icon", guild.icon},
                             {"guild_background", guild.background}});
    for (const char* measure : {"fps_min", "fps_avg", "fps_max"})
        json.put(measure, Cell(reported(member, measure)).value);
    // The row shows the cards unlocked during the match, in the order of unlocking, not the whole
    // deck that the member brought.
    JsonArray deck;
    for (const MatchLog_UnlockCard& unlock : unlocksOf(member))
        deck.add(rowOf({{"ref_id", unlock.card->ref_id}, {"level", unlock.card->level}}));
    json.put("card_deck", deck);
    BattleRuneData::PutJsonArray(json, start.array_rune);
    return json.encode();
}

// Of a member whose link was lost the others know it.
int waveOf(const MatchRecord& match) {
    // A member without a report counts as 0, so the highest number wins: reports of 7 and none
    // give wave 7.
    int wave = 0;
    for (const MatchRecord::Member& member : match.members) wave = std::max(wave, reported(member, "coop_pve_wave"));
    return wave;
}

// The member id has to be a real position: at throws on the -1 that memberIdOf gives for a
// stranger.
JsonObject logOf(const FinishedMatch& match, int member_id) {
    JsonObject row = rowOf({{"event_time", match.end_time},
                            {"user_id", match.members.at(member_id).client_id},
                            {"match_id", match.match_id},
                            {"match_type", match.match_type},
                            {"map_id", match.map_id},
                            {"client_code_version", match.client_code_version},
                            {"refdata_revision", match.refdata_revision},
                            {"region", battle_region},
                            {"server", battle_address},
                            {"member_id", member_id},
                            {"custom_param", match.start ? match.start->get<std::string>("custom_param") : ""},
                            {"result", resultOf(match, member_id)},
                            {"elapsed_sec", match.frame / frames_a_second},
                            {"elapsed_frame", match.frame},
                            {"filter", false},
                            {"team_0", rowOf({{"coop_pve_wave", waveOf(match)}}).encode()},
                            {"team_1", "{}"}});
    // Empty cells, since a null would be read as a text.
    for (int id = 0; id < most_members; ++id)
        row.put("member_" + std::to_string(id), id < std::ssize(match.members) ? memberText(match, id) : "");
    return row;
}

// The newest first: of each match the row of the member that `choose` names, unless that is -1.
template <class Choose>
void list(GameCall& call, int skipped, int limit, Choose choose) {
    // A limit above most_rows is not refused but cut to it, so 100 gives at most 30 rows.
    if (limit < 1) throw Refusal(INVALID_PARAM);
    std::vector<JsonObject> rows;
    // The order of the tests matters: skipped is counted down only by matches that fit. With
    // skipped at 2, the first two that fit bring it to 1 and 0, and the third, at -1, is the first
    // to be taken.
    for (const FinishedMatch& match : call.server.finished_matches | std::views::reverse)
        if (const int member_id = choose(match);
            member_id >= 0 && --skipped < 0 && std::ssize(rows) < std::min(limit, most_rows))
            rows.push_back(logOf(match, member_id));
    call.answer.put("log_list", tableText(rows));
}

// Only the debug query can name a match.
void queryHistory(GameCall& call) {
    const std::int64_t match_id = call.request.number("match_id");
    // A match_id above 0 takes the place of the test on begin_time. Otherwise a match must have
    // ended later than begin_time; one that ended at that very time is left out.
    list(call, 0, call.request.integer("limit"), [&](const FinishedMatch& match) {
        const bool wanted =
            match_id > 0 ? match.match_id == match_id : match.end_time > call.request.number("begin_time");
        return wanted ? memberIdOf(match, call.request.integer("user_id")) : -1;
    });
}

// Ranked matches, from the side of the first player who fits. A draw is the result 2 here.
void search(GameCall& call) {
    const ReplaySearchConditions wanted = *call.request.get("search_conditions").record<ReplaySearchConditions>();
    if (wanted.search_begin_index < 0) throw Refusal(REPLAY_SEARCH_CONDITION_FAILED);
    // A condition of -1 takes any value.
    const auto fits = [](int condition, int value) { return condition == -1 || condition == value; };
    // The begin index counts fitting matches, not all matches, so 30 starts the second page of 30.
    list(call, wanted.search_begin_index, most_rows, [&](const FinishedMatch& match) {
        if (match.match_type != GameConst::MatchType::ranked || !fits(wanted.map_id, match.map_id)) return -1;
        // The first member who fits ends the search, so a match gives one row at most, even when
        // both sides meet the conditions. Members with client_id 0 are passed over.
        for (int id = 0; id < std::ssize(match.members); ++id) {
            const MatchRecord::Member& member = match.members[id];
            const int result = resultOf(match, id);
            if (member.client_id != 0 && fits(wanted.league_id, member.start.user_data->league_id) &&
                fits(wanted.hero_id, heroOf(member)) &&
                fits(wanted.match_result, result == PlayedMatch::draw ? 2 : result))
                return id;
        }
        return -1;
    });
}

// The request's match, if this player has played in it.
const FinishedMatch* playedBy(GameCall& call, int user_id) {
    // Null stands for an unknown match as well as for one without this user. Whoever gets a match
    // back can therefore use memberIdOf for the same user without testing for -1.
    const FinishedMatch* match = findFinished(call.server, call.request.number("match_id"));
    return match && memberIdOf(*match, user_id) >= 0 ? match : nullptr;
}

void queryOne(GameCall& call) {
    const int user_id = call.request.integer("user_id");
    const FinishedMatch* match = playedBy(call, user_id);
    // A match that is not found is a valid answer here, with query_result false and no log_result,
    // while queryReplay refuses it.
    call.answer.put("query_result", match != nullptr);
    if (match) call.answer.put("log_result", tableText({logOf(*match, memberIdOf(*match, user_id))}));
}

// ---- replays

// What commands, summaries and end reports tell: no client sends the kills.
Shared<MatchLog_Summery> summaryOf(const MatchRecord::Member& member) {
    const SummeryData_Member& sent = member.summary;
    const auto summary = MatchLog_Summery::Create();
    summary->unit_unlock = unlocksOf(member);
    // Both the summary and the end report may know the frame, and the larger number is kept.
    // Without a report its side is 0, so a frame in the summary stands.
    summary->tier2_upgrade_frame = std::max(sent.tier2_upgrade_frame, reported(member, "tier2_upgrade_time"));
    summary->tier3_upgrade_frame = std::max(sent.tier3_upgrade_frame, reported(member, "tier3_upgrade_time"));
    // Tier 3 is asked first, because a member who reached it may have a frame for tier 2 as well.
    // Frames of 900 and 0 for tiers 2 and 3 give tier 2; two zeros give 1. Both frames have to be
    // set before this line.
    summary->tier = summary->tier3_upgrade_frame > 0 ? 3 : summary->tier2_upgrade_frame > 0 ? 2 : 1;
    summary->mana_gain = sent.mana_gain;
    summary->mana_spent = sent.mana_spent;
    summary->unit_build_count = sent.unit_build_count;
    summary->building_construct_count = sent.building_construct_count;
    summary->mana_gain_timeline = sent.mana_gain_timeline;
    summary->mana_spent_timeline = sent.mana_spent_timeline;
    summary->mana_spent_type = sent.mana_spent_type;
    summary->mana_gain_type = sent.mana_gain_type;
    return summary;
}

Shared<MatchLog_Player> loggedPlayer(const MatchRecord::Member& member) {
    const auto player = makeShared<MatchLog_Player>();
    player->client_id = member.client_id;
    player->user_data = member.start.user_data;
    player->deck_list = member.start.array_deck;
    player->guild_data = member.start.guild_data;
    player->summery = summaryOf(member);
    // Each event is recorded with the number of the frame that carried it, in the order in which
    // the frames are stored.
    for (const auto& frame : member.frames)
        for (const auto& event : frame->event_list) player->RecordPlayEvent(event, frame->frame);
    return player;
}

void queryReplay(GameCall& call) {
    const int user_id = call.request.integer("user_id");
    // The user of the request names a member of the match, who need not be the player who asks.
    const FinishedMatch* match = playedBy(call, user_id);
    if (!match) throw Refusal(INVALID_MATCH_ID);
    MatchLog log;
    log.ref_data_revision = match->refdata_revision;
    log.match_id = match->match_id;
    log.match_type = match->match_type;
    log.server_id = battle_server_id;
    // The 1.0F keeps the fraction; with a whole 1, the division would give 0 for a rate above one
    // frame a second.
    log.tick_interval = 1.0F / frames_a_second;
    log.elapsed_frame = match->frame;
    log.training_field = match->map_id;
    // The bot's settings are read from the last member. There is one for certain, since playedBy
    // has found the user among the members.
    log.training_ai_bot_id = match->members.back().start.bot_id;
    log.training_ai_difficulty = match->members.back().start.bot_difficulty;
    for (const MatchRecord::Member& member : match->members) log.members.push_back(loggedPlayer(member));
    log.first_result = match->results;
    log.second_result = match->rewards;
    std::string bytes;
    MsgPackWriter writer(bytes);
    log.Pack(writer);
    // The mission moves on only after the match has been found, so a refused request does not
    // count towards it.
    advanceMission(call, IconMission::replays);
    call.answer.put(
        "replay_data",
        tableText({rowOf({{"user_id", user_id}, {"match_id", log.match_id}, {"replay_data", Util::toBase64(bytes)}})}));
}

void shareReplay(GameCall& call) {
    Guild& guild = ownGuild(call, GameConst::Guild::MemberAuthority::auth_chat);
    const int user_id = call.request.integer("target_user_id");
    const FinishedMatch* match = playedBy(call, user_id);
    if (!match) throw Refusal(INVALID_MATCH_ID);
    // Points and rank come from the record of the match, so the banner shows them as they stood
    // there and not as they are now.
    const BattleUserData& user = *match->members.at(memberIdOf(*match, user_id)).start.user_data;
    addBanner(call, guild, {.type = GameConst::Guild::Banner::Type::replay_share, .text = call.request.text("data")},
              rowOf({{"cp", user.point}, {"ranking", user.rank}, {"replay", sharedLogOf(*match, user_id)}}));
    tellChat(call, guild);
}

}  // namespace

// The results are dereferenced, so the match must have ended.
int resultOf(const MatchRecord& match, int member_id) {
    return TcpMapPacketUtil::MatchEndFirstAck_getResultByMemberID(*match.results, member_id);
}

int reported(const MatchRecord::Member& member, std::string_view key) {
    return member.end_report ? member.end_report->get<int>(key) : 0;
}

// The command that unlocks a card holds the card's place in the deck * 100 + its slot.
std::vector<MatchLog_UnlockCard> unlocksOf(const MatchRecord::Member& member) {
    std::vector<MatchLog_UnlockCard> unlocks;
    const auto& deck = member.start.array_deck;
    for (const auto& frame : member.frames)
        for (const auto& event : frame->event_list) {
            const bool random = event->type == SyncConst::Event_AddDeckItem_Random;
            // A param_i of 307 is place 3 in the deck and slot 7.
            const int place = event->param_i / 100;
            // The sign is tested on param_i itself: -50 / 100 is 0 in C++ and would pass for the
            // first card. The upper bound guards deck[place] below. Of several commands for the
            // same place the first one counts; card_id holds that place, not the card's ref_id.
            if ((random || event->type == SyncConst::Event_AddDeckItem) && event->param_i >= 0 &&
                place < std::ssize(deck) && !std::ranges::count(unlocks, place, &MatchLog_UnlockCard::card_id))
                unlocks.push_back({frame->frame, place, event->param_i % 100, random, deck[place]});
        }
    return unlocks;
}

// The pointer leads into server.finished_matches, so it should not be kept beyond the current
// request.
const FinishedMatch* findFinished(const GameServer& server, std::int64_t match_id) {
    const auto found = std::ranges::find(server.finished_matches, match_id, &MatchRecord::match_id);
    return found == server.finished_matches.end() ? nullptr : &*found;
}

JsonObject sharedLogOf(const FinishedMatch& match, int user_id) {
    // The user must have played in the match, or logOf throws on the -1.
    JsonObject row = logOf(match, memberIdOf(match, user_id));
    // The text takes the place of the number that logOf has put under this key.
    row.put("match_id", std::to_string(match.match_id));
    return row;
}

void addMatchLogs(GameServer& server) {
    server.on({"MatchLog_Query3", "MatchLog_QueryDebug"}, queryHistory);
    server.on("MatchLog_Query3_byMatchID", queryOne);
    server.on("MatchLog_QueryReplay", queryReplay);
    // Both requests run the same search, so a recommendation must carry search_conditions too.
    server.on({"Searchable_Replay_Search", "Searchable_Replay_Recomm"}, search);
    server.on("Guild_Replay_Share", shareReplay);
}

}  // namespace tarnhold::server
