// Boards with a reward for each day on which a player comes.
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/lobby/RefQuest.h"
#include "server/game/player/Mail.h"
#include "server/game/player/Research.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Status = GameConst::Attendance::SlotStatus;
namespace Condition = GameConst::Attendance::OptCondition;

// The days table holds the days of all boards together, keyed by slotOf, while the goods are keyed
// by the week alone, counted from 0.
constexpr const char *boards = "/user/attendance", *days = "/user/attendance/slot",
                     *goods = "/user/shop/attendance/reward";
constexpr int week = 7;

// Day 7 of board 3 gets the key 307. Steps must stay below 100, or the days of one board would run
// into those of the next.
int slotOf(const RefAttendance& board, int step) {
    return board.id * 100 + step;
}

bool hasWeeklyGoods(const RefAttendance& board) {
    return board.option_condition == Condition::common;
}

// Rows of other boards pass unchecked, and a board without rows counts as claimed. That is why
// attend first asks whether the player has the board at all.
bool allDaysClaimed(Player& player, const RefAttendance& board) {
    return std::ranges::all_of(player.rows.table(days), [&](const auto& day) {
        return day.second.integer("attend_id") != board.id || day.second.integer("reward_status") == Status::complete;
    });
}

// The goods of a week, from 0, as they are in the player's league. They are hidden until its last day.
void offerGoods(Dealing& dealing, int slot, bool revealed) {
    // Among the rows for this week, the one with the highest league that is not above the player's
    // wins. The default row stays when nothing is revealed or nothing fits, and takeGoods reads a
    // reward_type of 0 as not yet open.
    const RefAttendanceFinishedReward hidden, *offer = &hidden;
    for (const auto& [id, row] : dealing.server.rows<RefAttendanceFinishedReward>())
        if (revealed && row->type == slot + 1 && row->league_id <= dealing.player.league() &&
            row->league_id >= offer->league_id)
            offer = row.get();
    // This replaces the week's row, so sold_out starts at 0 again.
    dealing.player.rows.add(goods, slot,
                            rowOf({{"slot_id", slot},
                                   {"id", offer->id},
                                   {"type", offer->type},
                                   {"payment_type", offer->payment_type},
                                   {"payment_ref_id", offer->payment_ref_id},
                                   {"payment_amount", offer->payment_amount},
                                   {"reward_type", offer->reward_type},
                                   {"reward_ref_id", offer->reward_ref_id},
                                   {"reward_amount", offer->reward_amount},
                                   {"sold_out", 0}}));
}

// Writes a fresh board with no day reached: attend then opens the first one. Rows with the same
// keys are replaced, so a repeated board loses its old claims here. The reference that is returned
// points to the new row.
SyncRow& layOut(Dealing& dealing, const RefAttendance& board) {
    for (const auto& [key, day] : dealing.server.rows<RefAttendanceRewards>()) {
        if (day->id != board.id) continue;
        const int slot = slotOf(board, day->step);
        dealing.player.rows.add(days, slot,
                                rowOf({{"slot_id", slot},
                                       {"attend_id", board.id},
                                       {"attend_step", day->step},
                                       {"reward_type", day->reward_type},
                                       {"reward_ref_id", day->reward_id},
                                       {"reward_amount", day->reward_amount},
                                       {"reward_status", Status::future},
                                       {"reward_time", 0}}));
    }
    // With 28 steps this makes the slots 0 to 3, all hidden until attend reaches the end of their
    // week.
    if (hasWeeklyGoods(board))
        for (int slot = 0; slot < board.max_step / week; ++slot) offerGoods(dealing, slot, false);
    namespace Seed = GameConst::Attendance::Seed;
    return dealing.player.rows.add(
        boards, board.id,
        rowOf({{"attend_id", board.id},
               {"attend_step", 0},
               {"attend_cnt", 0},
               {"status", Const::Attendance_activated},
               {"seed", board.option_condition == Condition::newbie ? Seed::initial : Seed::none},
               {"max_step", board.max_step}}));
}

Reward rewardOf(const SyncRow& row) {
    return {row.integer("reward_type"), row.integer("reward_ref_id"), row.integer("reward_amount")};
}

// Nothing reminds the player of the last week's goods, which are free.
void mailLastGoods(Dealing& dealing, const RefAttendance& board) {
    // For 28 steps this is slot 3.
    SyncRow& last = dealing.player.rows.row(goods, board.max_step / week - 1);
    if (last.integer("sold_out") != 0) return;
    // A finished board that does not repeat comes through here again on later days, and this mark
    // keeps the gift from being mailed twice.
    last.set("sold_out", 1);
    mailOwed(dealing.server, dealing.player, {rewardOf(last)}, "A gift for a month of visits",
             "You have taken all 28 daily gifts. This one was still waiting.");
}

// A board stays until the player has claimed each day. Then it ends, or begins again.
void attend(Dealing& dealing, const RefAttendance& board, bool has_come_back) {
    // Moves one board on by one day. The step rises with each day of coming, whether or not
    // earlier days were claimed, and the claims only decide when the board is over.
    SyncRows& rows = dealing.player.rows;
    SyncRow* own = rows.find(boards, board.id);
    const bool done = own && allDaysClaimed(dealing.player, board);
    // This has to come before layOut, which would replace the goods with hidden ones.
    if (done && hasWeeklyGoods(board)) mailLastGoods(dealing, board);
    // A board for returning players needs a return each time it begins, and one still in progress
    // is not restarted by another return. The other boards begin at once, and begin again only if
    // they repeat.
    const bool begins = board.option_condition == Condition::cameback ? has_come_back && (!own || done)
                                                                      : !own || (done && board.option_repeat != 0);
    if (begins)
        own = &layOut(dealing, board);
    else if (done)
        own->set("status", Const::Attendance_disabled);
    // Only a board for returning players that has not begun gets here without a row.
    if (!own) return;

    const int step = own->integer("attend_step") + 1;
    own->countDown("next_attend_remain_tick", dealing.server.clock.nextDay());
    own->set("is_updated", step <= board.max_step);
    // Beyond the last day nothing more opens. The board waits at max_step for the remaining
    // claims.
    if (step > board.max_step) return;
    own->set("attend_step", step);
    own->add("attend_cnt", 1);
    // A missing row is an error here, so the reference data needs a reward for each step up to
    // max_step.
    SyncRow& day = rows.row(days, slotOf(board, step));
    day.set("reward_status", Status::reserve);
    // The raised amount is stored on the day it opens, and claimDay grants what is stored.
    // Research finished later does not change it.
    day.set("reward_amount",
            raisedByResearch(dealing, GameConst::Skill::ID::skill_id_connect_reward, rewardOf(day)).amount);
    // Step 7 reveals slot 0, and step 28 reveals slot 3.
    if (hasWeeklyGoods(board) && step % week == 0) offerGoods(dealing, step / week - 1, true);
}

// Works out the absence once and hands the result to each board. A player without a note counts as
// 0 days away.
void attendAll(Dealing& dealing) {
    const int today = dealing.server.clock.today();
    const SyncRow* last = dealing.player.notes.find("/attendance", 0);
    // Must be read before the next statement, which replaces the row that last points to. A last
    // visit on day 105 and a today of 120 give 15.
    const int away = last ? today - last->integer("day") : 0;
    dealing.player.notes.add("/attendance", 0, rowOf({{"day", today}}));
    const bool has_come_back = std::ranges::any_of(dealing.server.rows<RefComeback>(),
                                                   [&](const auto& row) { return away >= row.second->absence_day; });
    for (const auto& [id, board] : dealing.server.rows<RefAttendance>()) attend(dealing, *board, has_come_back);
}

void claimDay(GameCall& call) {
    const auto& board = call.server.row<RefAttendance>(call.request.integer("attendance_id"));
    const int step = call.request.integer("attendance_step");
    // The range is checked before the key is built: step 107 of board 2 would otherwise give 307,
    // which is day 7 of board 3.
    SyncRow* day = step >= 1 && step <= board.max_step ? call.player.rows.find(days, slotOf(board, step)) : nullptr;
    if (!day) throw Refusal(INVALID_PARAM);
    // A day goes from future to reserve in attend and from reserve to complete here, so what
    // remains after both checks can be claimed exactly once.
    if (day->integer("reward_status") == Status::complete) throw Refusal(ALREADY_COMPLETED);
    if (day->integer("reward_status") != Status::reserve) throw Refusal(NOT_YET);
    day->set("reward_status", Status::complete);
    day->set("reward_time", call.now());
    call.player.rows.row(boards, board.id).set("is_updated", false);
    grant(call, rewardOf(*day));
}

// Those of the last week are for players who have claimed every day.
void takeGoods(GameCall& call) {
    const auto& board = call.server.row<RefAttendance>(call.request.integer("attendance_id"));
    const int slot = call.request.integer("slot_id");
    SyncRow* offer = call.player.rows.find(goods, slot);
    if (!offer || !hasWeeklyGoods(board)) throw Refusal(INVALID_PARAM);
    if (offer->integer("sold_out") != 0) throw Refusal(ALREADY_COMPLETED);
    // The goods of a week that has not been completed yet are still the hidden row.
    if (offer->integer("reward_type") == 0) throw Refusal(NOT_YET);
    // Earlier weeks only need to be revealed. With 28 steps, slot 3 also needs all days claimed.
    if (slot == board.max_step / week - 1 && !allDaysClaimed(call.player, board)) throw Refusal(NOT_YET);
    // Payment comes before the mark, so if it throws, the goods stay on offer.
    pay(call, offer->integer("payment_type"), offer->integer("payment_amount"), offer->integer("payment_ref_id"));
    offer->set("sold_out", 1);
    grant(call, rewardOf(*offer));
}

}  // namespace

void addAttendance(GameServer& server) {
    server.on_new_day.push_back(attendAll);
    // The update request only tells the tables again. The boards move on in attendAll alone.
    const auto tellBoards = tellAgain({boards, days, goods});
    server.on("AttendanceUpdate", tellBoards);
    server.on_refresh[GameConst::TimeBasedContentType::attendance] = tellBoards;
    server.on("AttendanceReward", claimDay);
    server.on("AttendanceWeeklyFinishedReward", takeGoods);
}

}  // namespace tarnhold::server
