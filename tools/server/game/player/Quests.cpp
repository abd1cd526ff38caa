// Quests. The screen shows every row, so none is ever emptied: each day deals new ones into the same slots.
#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/modes/RefCoopPvE.h"
#include "server/game/Rewards.h"
#include "server/game/player/Loot.h"
#include "server/game/player/Mail.h"
#include "server/game/player/Research.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace QuestStatus = GameConst::NewQuest::Status;
namespace QuestType = GameConst::NewQuest::QuestType;

constexpr const char* quests = "/user/quest";
// The quest at the top counts finished ones. The drawn ones follow; all others have their id as slot.
constexpr int summary_slot = 1;
// One entry for each slot: renewQuests deals them in this order into slots 2 to 5. The type that
// stands here three times gives three different quests, since draw leaves out what the player
// already has.
constexpr int drawn_types[] = {QuestType::random_quest_hero, QuestType::random_quest_normal,
                               QuestType::random_quest_normal, QuestType::random_quest_normal};

// Two kinds with rules of their own: draw deals the first to players who have co-op, and
// updateQuests lets the progress of the second fall.
constexpr int co_op_waves = 16, victories_in_a_row = 52;  // RefQuest::cli_type

bool isDrawn(int type) {
    return std::ranges::find(drawn_types, type) != std::end(drawn_types);
}

// The summary's own type is not among these, so countFinished doesn't count the summary itself.
bool isDaily(int type) {
    return isDrawn(type) || type == QuestType::fixed_quest || type == QuestType::social_quest;
}

void deal(Dealing& dealing, int slot, const RefQuest& quest) {
    // The reward is settled when the quest is dealt. League and research of that moment decide it;
    // what the player reaches later doesn't change a quest already in its slot.
    const Reward reward =
        raisedByResearch(dealing, GameConst::Skill::ID::skill_id_quest_reward,
                         forLeagueOf(dealing, {quest.reward_type, quest.reward_ref_id, quest.reward_amount}));
    dealing.player.rows.add(quests, slot,
                            rowOf({{"type", quest.quest_type},
                                   {"slot_id", slot},
                                   {"ref_id", quest.id},
                                   {"status", QuestStatus::normal},
                                   {"p_cur", 0},
                                   {"p_goal", quest.goal},
                                   {"reward_type", reward.type},
                                   {"reward_ref_id", reward.ref_id},
                                   {"reward_amount", reward.amount}}));
}

// This goes by total_season_max_point, not by the current points that research looks at.
bool hasCoop(Dealing& dealing) {
    return dealing.player.rows.row("/user/league").integer("total_season_max_point") >=
           dealing.server.setting<RefCoopPvEConfig>(GameConst::CoopPvE::Config::unlock_league_point);
}

// One that the player doesn't have at present.
void draw(Dealing& dealing, int slot, int type) {
    // Old rows stay until they are overwritten, so the quest that is being replaced counts as the
    // player's own too. A changed quest can't come back as itself, and a slot doesn't get the same
    // one two days running.
    const auto is_new = [&](const RefQuest& quest) {
        return quest.quest_type == type && (quest.cli_type != co_op_waves || hasCoop(dealing)) &&
               std::ranges::none_of(dealing.player.rows.table(quests),
                                    [&](const auto& own) { return own.second.integer("ref_id") == quest.id; });
    };
    deal(dealing, slot, drawRow<RefQuest>(dealing.server, is_new));
}

// Both kinds of summary share slot 1, so dealing one replaces the other.
void dealSummary(Dealing& dealing, int type) {
    deal(dealing, summary_slot,
         drawRow<RefQuest>(dealing.server, [&](const RefQuest& quest) { return quest.quest_type == type; }));
}

void giveLastingQuests(Dealing& dealing) {
    dealSummary(dealing, QuestType::beginner_mile_stone);
    // These use their id as slot and are dealt once, to a new player; renewQuests leaves them
    // alone, so their progress lasts.
    for (const auto& [id, quest] : dealing.server.rows<RefQuest>())
        if (quest->quest_type == QuestType::achivement_quest || quest->quest_type == QuestType::beginner_quest)
            deal(dealing, id, *quest);
}

// The daily summary ends with the day as well. The beginner's doesn't, so its reward is not mailed
// but waits in its row.
bool endsWithDay(const SyncRow& quest) {
    return isDaily(quest.integer("type")) || quest.integer("type") == QuestType::mile_stone;
}

// What was finished and never taken.
void mailRewards(Dealing& dealing) {
    std::vector<Reward> owed;
    // Quests already rewarded have another status, so nothing is paid twice.
    for (const auto& [slot, quest] : dealing.player.rows.table(quests))
        if (quest.integer("status") == QuestStatus::complete && endsWithDay(quest))
            owed.push_back(
                {quest.integer("reward_type"), quest.integer("reward_ref_id"), quest.number("reward_amount")});
    mailOwed(dealing.server, dealing.player, owed, "Rewards of your quests",
             "The day is over. These were still waiting for you.");
}

// A beginner keeps the summary until its reward is taken.
void renewQuests(Dealing& dealing) {
    // This has to come before any dealing, which overwrites the rows that still hold the unclaimed
    // rewards.
    mailRewards(dealing);
    SyncRows& rows = dealing.player.rows;
    const SyncRow& summary = rows.row(quests, summary_slot);
    // A daily summary is replaced every time. The beginner's gives way once its reward is taken,
    // and from then on the daily kind follows.
    if (summary.integer("type") == QuestType::mile_stone || summary.integer("status") == QuestStatus::rewarded)
        dealSummary(dealing, QuestType::mile_stone);
    // The slot is raised before each draw, so the first drawn quest lands in slot 2, right after
    // the summary.
    int slot = summary_slot;
    for (const int type : drawn_types) draw(dealing, ++slot, type);
    // The other daily quests aren't drawn: all of them are dealt again under their id, with
    // progress back at 0.
    for (const auto& [id, quest] : dealing.server.rows<RefQuest>())
        if (isDaily(quest->quest_type) && !isDrawn(quest->quest_type)) deal(dealing, id, *quest);
    rows.row("/user/quest/ns").countDown("remain_next_refresh_tick", dealing.server.clock.nextDay());
    // This gives the player back the one change that changeQuest allows for a day.
    dealing.player.notes.add("/quest", 0, rowOf({{"changed_one", false}}));
}

// A finished or rewarded quest no longer moves, so a broken streak can't undo it. Progress is
// capped at the goal: 7 of 5 is stored as 5 and completes the quest.
void advance(SyncRow& quest, int progress) {
    if (quest.integer("status") != QuestStatus::normal) return;
    quest.set("p_cur", std::min(progress, quest.integer("p_goal")));
    if (progress >= quest.integer("p_goal")) quest.set("status", QuestStatus::complete);
}

void countFinished(Player& player) {
    SyncRow& summary = player.rows.row(quests, summary_slot);
    const bool daily = summary.integer("type") == QuestType::mile_stone;
    const auto finished = std::ranges::count_if(player.rows.table(quests), [&](const auto& entry) {
        const int type = entry.second.integer("type");
        // The summary counts quests of its own kind. Rewarded ones count like completed ones, so
        // taking a reward doesn't lower the number.
        return (daily ? isDaily(type) : type == QuestType::beginner_quest) &&
               entry.second.integer("status") != QuestStatus::normal;
    });
    // The summary's row is left untouched when the number is the same as before.
    if (finished != summary.number("p_cur")) advance(summary, static_cast<int>(finished));
}

// The client counts; the server keeps how far it has come. Only a streak falls: else a request came late.
void updateQuests(GameCall& call) {
    const auto slots = call.request.numbers("array_slot"), progress = call.request.numbers("array_progress");
    const auto types = call.request.numbers("array_type");
    // The three lists belong together by index, so they must be equally long before the loop reads
    // them side by side.
    if (slots.size() != progress.size() || slots.size() != types.size()) throw Refusal(INVALID_PARAM);
    for (std::size_t i = 0; i < slots.size(); ++i) {
        SyncRow& quest = askedRow(call.player, quests, slots[i]);
        // The summary is counted on the server and can't be reported. The type must match the row,
        // so that progress isn't booked on another kind of quest.
        if (slots[i] == summary_slot || types[i] != quest.integer("type") || progress[i] < 0)
            throw Refusal(INVALID_PARAM);
        if (isDaily(quest.integer("type")) && !call.knowsDay()) continue;  // it is that of yesterday's quest
        const auto* design = call.server.find<RefQuest>(quest.integer("ref_id"));
        const bool may_fall = design && design->cli_type == victories_in_a_row;
        // Lower or equal progress is ignored except for a streak: after 4 of 5, a reported 0 sets
        // a streak back to 0 and leaves any other quest at 4.
        if (may_fall || progress[i] > quest.integer("p_cur")) advance(quest, progress[i]);
    }
    // Once is enough, after the loop, when all reported quests have their new status.
    countFinished(call.player);
}

void completeQuest(GameCall& call) {
    SyncRow& quest = askedRow(call.player, quests, call.request.integer("slot_id"));
    if (quest.integer("status") == QuestStatus::rewarded) throw Refusal(ALREADY_COMPLETED);
    // For a quest that ends with the day the answer comes from notEarned, since the client may
    // mean one that has been replaced since; a lasting quest is just not done yet.
    if (quest.integer("status") != QuestStatus::complete)
        throw endsWithDay(quest) ? call.notEarned() : Refusal(NOT_YET);
    grant(call, {quest.integer("reward_type"), quest.integer("reward_ref_id"), quest.integer("reward_amount")});
    // Setting this status is what keeps the reward from being granted again or mailed by
    // mailRewards.
    quest.set("status", QuestStatus::rewarded);
}

// Once a day, a drawn quest that isn't finished is changed for another.
void changeQuest(GameCall& call) {
    const int slot = call.request.integer("slot_id");
    const SyncRow& quest = askedRow(call.player, quests, slot);
    // The client names the quest it sees as well as the slot. If the slot has been dealt anew
    // meanwhile, the ids differ and the new quest stays.
    if (quest.integer("ref_id") != call.request.integer("ref_id") || !isDrawn(quest.integer("type")))
        throw Refusal(INVALID_PARAM);
    // Since finished quests can't be exchanged, a change doesn't lower the count in the summary.
    if (quest.integer("status") != QuestStatus::normal) throw Refusal(ALREADY_COMPLETED);
    SyncRow& today = call.player.notes.row("/quest");
    if (today.flag("changed_one")) throw Refusal(REACH_TO_LIMIT);
    today.set("changed_one", true);
    // The new quest has the same type, so the mix of drawn_types is kept.
    draw(call, slot, quest.integer("type"));
}

}  // namespace

void addQuests(GameServer& server) {
    server.on_new_player.push_back(giveLastingQuests);
    server.on_new_day.push_back(renewQuests);
    server.on("Quest_Update", updateQuests);
    server.on("Quest_Complete", completeQuest);
    server.on("Quest_RenewNow", changeQuest);

    // Quests run from the moment they are dealt, and there are none for daily battles or castles beside them.
    server.on({"Quest_Start", "QuestDailyBattle_Reward", "QuestDailyCastle_Reward"},
              [](GameCall&) { throw Refusal(INVALID_PARAM); });
}

}  // namespace tarnhold::server
