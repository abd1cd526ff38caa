// The practice chapters: a reward for the first victory in each stage, and one for the points of a chapter.
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefSingleMode.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// Rows in the first table have the key of their stage, those in the second the key of the reward
// row. Finding a row is what keeps a reward from being given twice.
constexpr const char *cleared = "/user/singlemode/reward/stage", *rewarded = "/user/singlemode/reward/point";
constexpr int coop_chapter = 2;  // opens with the co-op mode, whatever its league

// Requests name a stage by chapter and number, not by its key, so the table is searched. The
// result is null for an unknown pair and still belongs to the table.
const RefSingleMode* stageOf(const GameServer& server, const MsgPackMessage& parameters) {
    for (const auto& [key, stage] : server.rows<RefSingleMode>())
        if (stage->chapter_id == parameters.getLong("chapter_id") && stage->stage_id == parameters.getLong("stage_id"))
            return stage.get();
    return nullptr;
}

void admitToPractice(Dealing& dealing, const MsgPackMessage& parameters) {
    const GameServer& server = dealing.server;
    const RefSingleMode* stage = stageOf(server, parameters);
    if (!stage) throw Refusal(INVALID_PARAM);
    // The co-op chapter uses the same setting as admitToCoop, so both open at the same points.
    // Other chapters need the cutline of the stage's league.
    const int needed = stage->chapter_id == coop_chapter
                           ? server.setting<RefCoopPvEConfig>(GameConst::CoopPvE::Config::unlock_league_point)
                           : server.row<RefLeague>(stage->league_id).cutline_point;
    if (dealing.player.rows.row("/user/league").integer("total_season_max_point") < needed) throw Refusal(NOT_YET);
}

void clearStage(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    if (match.match_type != GameConst::MatchType::single_mode || match.result != PlayedMatch::won) return;
    // Finds the stage from the parameters kept with the match, by the same search as at admission.
    const RefSingleMode* stage = stageOf(dealing.server, match.parameters);
    // A stage won before ends here, so repeated victories bring neither reward nor mission
    // progress.
    if (!stage || dealing.player.rows.find(cleared, stage->GetKey())) return;
    dealing.player.rows.add(cleared, stage->GetKey(),
                            rowOf({{"slot_id", stage->GetKey()},
                                   {"chapter_id", stage->chapter_id},
                                   {"stage_id", stage->stage_id},
                                   {"clear", 1}}));
    // Comes after the new row is added, so that the last missing stage counts. With 60 stages, the
    // mission advances on the victory that adds the 60th row.
    if (dealing.player.rows.table(cleared).size() == dealing.server.rows<RefSingleMode>().size())
        advanceMission(dealing, IconMission::all_stages);
    // A stage may have several reward rows, and each of them is granted.
    for (const auto& [key, row] : dealing.server.rows<RefSingleModeRewardStage>())
        if (row->chapter_id == stage->chapter_id && row->stage_id == stage->stage_id)
            grant(dealing, {row->reward_type, row->reward_ref_id, row->reward_amount});
}

void claimChapter(GameCall& call) {
    const int chapter = call.request.integer("chapter_id"), points = call.request.integer("acc_point");
    // Points are summed from the stages cleared, not taken from the request, whose acc_point
    // merely picks the reward.
    int earned = 0;
    for (const auto& [key, stage] : call.server.rows<RefSingleMode>())
        if (stage->chapter_id == chapter && call.player.rows.find(cleared, key)) earned += stage->clear_point;
    for (const auto& [key, row] : call.server.rows<RefSingleModeRewardAccPoint>()) {
        // The points must match a reward row exactly. With 5 earned, a claim for a row of 5
        // passes, one for a row of 6 is refused as too early, and one for 4 without such a row is
        // invalid.
        if (row->chapter_id != chapter || row->acc_point != points) continue;
        if (call.player.rows.find(rewarded, key)) throw Refusal(ALREADY_COMPLETED);
        if (earned < points) throw Refusal(NOT_YET);
        call.player.rows.add(rewarded, key, rowOf({{"slot_id", key}, {"acc_point", points}, {"chapter_id", chapter}}));
        return grant(call, {row->reward_type, row->reward_ref_id, row->reward_amount});
    }
    throw Refusal(INVALID_PARAM);
}

}  // namespace

void addPractice(GameServer& server) {
    server.on_match_request[GameConst::MatchType::single_mode] = admitToPractice;
    server.on_match_end.push_back(clearStage);
    server.on("SingleModeAccReward", claimChapter);
}

}  // namespace tarnhold::server
