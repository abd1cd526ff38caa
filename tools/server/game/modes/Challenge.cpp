// The challenge: a deck chosen card by card, and a siege that is to be stood as long as can be.
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "net/wire/ApiRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeMode.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Config = GameConst::ChallengeMode::Configure;
namespace ModeStatus = GameConst::ChallengeMode::ModeStatus;
namespace SlotStatus = GameConst::ChallengeMode::SlotStatus;

constexpr const char *mode_path = "/user/challengemode", *offers = "/user/challengemode/slot",
                     *season_records = "/user/challengemode/record/season",
                     *hero_records = "/user/challengemode/record/hero",
                     *time_rewards = "/user/challengemode/acc/time/reward";
// Notes: whether a match was granted that hasn't ended, and the cards of the best one.
constexpr const char *siege = "/challenge", *best_cards = "/challenge/best";
constexpr int offers_per_step = 3, offered_tiers = 3;
constexpr int only_season = 1;  // the slot of its record

int setting(const Dealing& dealing, int key) {
    return dealing.server.setting<RefChallengeModeConfig>(key);
}

int slotOf(int step, int place) {
    return (step - 1) * offers_per_step + place;
}

void joinSeason(Dealing& dealing) {
    dealing.player.rows.row(mode_path).set("season_play_free_count",
                                           setting(dealing, Config::challenge_mode_play_season_count_free));
    dealing.player.notes.add(siege, 0, rowOf({{"running", false}}));
}

// The steps climb through the castle's tiers; no card is offered twice.
void drawOffers(Dealing& dealing) {
    std::vector<int> cards;
    for (const auto& [id, actor] : dealing.server.rows<RefActor>())
        if (ModeDecks::isCollectable(dealing.server, id)) cards.push_back(id);
    const int steps = setting(dealing, Config::challenge_mode_deck_slot_size);
    for (int step = 1; step <= steps; ++step) {
        int place = 0;
        for (const int card :
             ModeDecks::draw(dealing.server, cards, (step - 1) * offered_tiers / steps + 1, offers_per_step)) {
            const int slot = slotOf(step, ++place);
            dealing.player.rows.add(offers, slot,
                                    rowOf({{"slot_id", slot},
                                           {"deck_slot_id", step},
                                           {"deck_slot_sub_id", place},
                                           {"deck_slot_status", SlotStatus::None},
                                           {"card_ref_id", card}}));
        }
    }
}

void begin(GameCall& call) {
    SyncRow& mode = call.player.rows.row(mode_path);
    const int best_league = call.player.rows.row("/user/league").integer("total_season_max_league_ref_id");
    if (best_league < setting(call, GameConst::ChallengeMode::Config::need_league_level)) throw Refusal(NOT_YET);
    if (mode.integer("status_mode") != ModeStatus::None) throw Refusal(INVALID_CONDITION);
    if (mode.integer("season_play_free_count") > 0) {
        mode.add("season_play_free_count", -1);
    } else {
        pay(call, setting(call, Config::challenge_mode_play_payment_type),
            setting(call, Config::challenge_mode_play_payment_amount),
            setting(call, Config::challenge_mode_play_payment_ref_id));
        advanceMission(call, IconMission::paid_challenges);
    }
    drawOffers(call);
    mode.set("status_mode", ModeStatus::Selecting);
    mode.set("status_deck", 1);
}

void choose(GameCall& call) {
    SyncRow& mode = call.player.rows.row(mode_path);
    const int step = mode.integer("status_deck"), place = call.request.integer("slot_id");
    if (mode.integer("status_mode") != ModeStatus::Selecting) throw Refusal(INVALID_CONDITION);
    if (place < 1 || place > offers_per_step) throw Refusal(INVALID_PARAM);
    call.player.rows.row(offers, slotOf(step, place)).set("deck_slot_status", SlotStatus::Selected);
    mode.set("status_deck", step + 1);
    if (step == setting(call, Config::challenge_mode_deck_slot_size))
        mode.set("status_mode", ModeStatus::Selection_Completed);
}

// No screen goes on with a complete deck. Who has left before his match chooses the last card again.
void reopenLastChoice(GameCall& call) {
    SyncRow& mode = call.player.rows.row(mode_path);
    if (mode.integer("status_mode") != ModeStatus::Selection_Completed) return;
    mode.set("status_mode", ModeStatus::Selecting);
    mode.add("status_deck", -1);
    for (int place = 1; place <= offers_per_step; ++place)
        call.player.rows.row(offers, slotOf(mode.integer("status_deck"), place))
            .set("deck_slot_status", SlotStatus::None);
}

// The run is used up now, so that leaving the match is no way to a second try.
void admitToChallenge(Dealing& dealing, const MsgPackMessage&) {
    SyncRow& mode = dealing.player.rows.row(mode_path);
    if (mode.integer("status_mode") != ModeStatus::Selection_Completed) throw Refusal(INVALID_CONDITION);
    mode.set("status_mode", ModeStatus::None);
    mode.set("status_deck", 0);
    dealing.player.notes.row(siege).set("running", true);
}

// Both kinds of records count the same, in columns that begin with the kind. True for a new best time.
bool keepRecord(SyncRows& rows, const char* path, const JsonObject& head, const std::string& kind,
                const PlayedMatch& match) {
    SyncRow* record = rows.find(path, head.getInteger("slot_id"));
    const bool best = !record || match.frames > record->number(kind + "_best_match_time");
    if (!record) {
        record = &rows.add(path, head.getInteger("slot_id"), head);
        for (const char* sum : {"_play_count_acc", "_play_time_acc"}) record->set(kind + sum, 0);
    }
    record->add(kind + "_play_count_acc", 1);
    record->add(kind + "_play_time_acc", match.frames);
    if (!best) return false;
    record->set(kind + "_best_match_id", match.match_id);
    record->set(kind + "_best_match_time", match.frames);
    return true;
}

void countTime(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    SyncRows &rows = dealing.player.rows, &notes = dealing.player.notes;
    if (match.match_type != GameConst::MatchType::challenge || !notes.row(siege).flag("running")) return;
    notes.row(siege).set("running", false);
    const SyncRow& mode = rows.row(mode_path);
    const int hero = mode.integer("season_hero");
    const JsonObject season = rowOf({{"slot_id", only_season},
                                     {"season_year", mode.integer("season_year")},
                                     {"season_seq", mode.integer("season_seq")},
                                     {"season_hero", hero}});
    keepRecord(rows, season_records, season, "season", match);
    if (!keepRecord(rows, hero_records, rowOf({{"slot_id", hero}, {"hero", hero}}), "all_season", match)) return;
    notes.table(best_cards).clear();
    for (const auto& card : match.own.array_deck)
        if (ModeDecks::isCollectable(dealing.server, card->ref_id)) notes.add(best_cards, card->ref_id, {});
}

void tellBestMatch(GameCall& call) {
    Player* ranked = call.server.player(call.request.integer("user_id"));
    const SyncRow* record = ranked ? ranked->rows.find(hero_records, call.request.number("ref_id")) : nullptr;
    if (!record) throw Refusal(INVALID_PARAM);
    auto best = makeShared<ChallengeModeBestMatch>();
    for (const auto& [card, note] : ranked->notes.table(best_cards))
        best->array_unlock_card_ref_id.push_back(static_cast<int>(card));
    best->best_match_id = record->number("all_season_best_match_id");
    best->client_code_version = GameConst::client_code_version;
    best->refdata_revision = call.server.setting<RefMatchConfig>(Const::MatchConfig_ReplayRevision);
    call.answer.put("best_match", std::move(best));
}

void claimTimeReward(GameCall& call) {
    SyncRows& rows = call.player.rows;
    const SyncRow &mode = rows.row(mode_path), *record = rows.find(season_records, only_season);
    const int frames = call.request.integer("season_acc_play_time");
    for (const auto& [key, row] : call.server.rows<RefChallengeModeAccTimeReward>()) {
        if (row->season_acc_play_time != frames || row->season_year != mode.integer("season_year") ||
            row->season_seq != mode.integer("season_seq"))
            continue;
        if (rows.find(time_rewards, key)) throw Refusal(ALREADY_COMPLETED);
        if ((record ? record->number("season_play_time_acc") : 0) < frames) throw Refusal(NOT_YET);
        rows.add(time_rewards, key, rowOf({{"slot_id", key}, {"season_acc_play_time", frames}}));
        return grant(call, {row->reward_type_0, row->reward_ref_id_0, row->reward_amount_0});
    }
    throw Refusal(INVALID_PARAM);
}

}  // namespace

void addChallenge(GameServer& server) {
    server.on_new_player.push_back(joinSeason);
    server.on_login.push_back(reopenLastChoice);
    server.on_match_request[GameConst::MatchType::challenge] = admitToChallenge;
    server.on_match_end.push_back(countTime);
    server.on_refresh[GameConst::TimeBasedContentType::challenge_season_seq] = tellAgain({mode_path});
    server.on("ChallengeMode_Begin", begin);
    server.on("ChallengeMode_Selection", choose);
    server.on("ChallengeMode_ScoreList", tellAgain({season_records, hero_records}));
    server.on("ChallengeMode_BestMatch", tellBestMatch);
    server.on("ChallengeMode_GetSeasonAccPlayTimeReward", claimTimeReward);
}

}  // namespace tarnhold::server
