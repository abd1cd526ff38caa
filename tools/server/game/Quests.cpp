// Quests.
#include "core/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/RefQuest.h"
#include "server/game/Rewards.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Status = GameConst::NewQuest::Status;

// The client counts; the server keeps how far it has come.
void updateQuests(GameCall& call) {
    const auto slots = call.request.numbers("array_slot"), progress = call.request.numbers("array_progress");
    // Checked before any quest is touched, as the lists go together by index.
    if (slots.size() != progress.size()) throw Refusal(INVALID_PARAM);
    for (std::size_t i = 0; i < slots.size(); ++i) {
        SyncRow* quest = call.player.rows.find("/user/quest", slots[i]);
        // Unknown slots are skipped without an error, and finished ones keep their status, so a
        // late count can't bring a rewarded quest back.
        if (!quest || quest->integer("status") != Status::normal) continue;
        // The number is a total, not a step, so a repeated request changes nothing more. With a
        // goal of 5, a 7 is stored as 5 and completes the quest.
        quest->set("p_cur", std::min(progress[i], quest->integer("p_goal")));
        if (progress[i] >= quest->integer("p_goal")) quest->set("status", Status::complete);
    }
}

void completeQuest(GameCall& call) {
    SyncRow* quest = call.player.rows.find("/user/quest", call.request.number("slot_id"));
    if (!quest) throw Refusal(INVALID_PARAM);
    if (quest->integer("status") == Status::rewarded) throw Refusal(ALREADY_COMPLETED);
    if (quest->integer("status") != Status::complete) throw Refusal(NOT_YET);
    grant(call, {quest->integer("reward_type"), quest->integer("reward_ref_id"), quest->integer("reward_amount")});
    // Comes after grant(): if that refuses, the quest stays complete and its reward can be asked
    // for again.
    quest->set("status", Status::rewarded);
}

// All of them, but of those that are drawn only a few.
void giveQuests(Dealing& dealing) {
    namespace Type = GameConst::NewQuest::QuestType;
    std::map<int, int> drawn{{Type::random_quest_hero, 1}, {Type::random_quest_normal, 3}};
    for (const auto& [id, quest] : dealing.server.rows<RefQuest>()) {
        // The counter goes down with each quest: with a limit of 1 the first passes at 0 and the
        // second is skipped at -1. Types without a limit all pass.
        if (const auto limit = drawn.find(quest->quest_type); limit != drawn.end() && --limit->second < 0) continue;
        // The id is the key as well as the slot, so the slots in requests find the row. The reward
        // is copied, so completeQuest needs no design table.
        dealing.player.rows.add("/user/quest", id,
                                rowOf({{"type", quest->quest_type},
                                       {"slot_id", id},
                                       {"ref_id", id},
                                       {"status", Status::normal},
                                       {"p_cur", 0},
                                       {"p_goal", quest->goal},
                                       {"reward_type", quest->reward_type},
                                       {"reward_ref_id", quest->reward_ref_id},
                                       {"reward_amount", quest->reward_amount}}));
    }
}

}  // namespace

void addQuests(GameServer& server) {
    server.on_new_player.push_back(giveQuests);
    server.on("Quest_Update", updateQuests);
    server.on("Quest_Complete", completeQuest);
}

}  // namespace tarnhold::server
