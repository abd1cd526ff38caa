/*
 * Runs the brain of a computer player by passing startGame and doStep on to its module, and works
 * out its mana income. initAIModule has to come first, since the other calls use _ai_module
 * without a check. Both brains end in the static refillAmount and differ in where the difficulty
 * comes from.
 */
#include "match/ai/module/LogicMatchBrain_AI.h"

#include "match/ai/module/LogicAIManager.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/log/MatchLog.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicMatchBrain_AI::initAIModule() {
    _ai_module = LogicAIModule::create(*this);
}

void LogicMatchBrain_AI::startGame() {
    LogicMatchBrain::startGame();
    _ai_module->startGame();
}

void LogicMatchBrain_AI::doStep() {
    LogicMatchBrain::doStep();
    _ai_module->doStep();
}

IntFloat LogicMatchBrain_AI::GetRefillAmount(int type, int boost_level) const {
    return refillAmount(_ai_module->getDifficulty(), type, boost_level);
}

IntFloat LogicMatchBrain_RecordedAI::GetRefillAmount(int type, int boost_level) const {
    const Shared<MatchLog>& log = getMatchRoom().getCreateInfo().getMatchLog();  // none while it is watched
    const int difficulty = log ? log->training_ai_difficulty : getMatchStartMember()->bot_difficulty;
    return LogicMatchBrain_AI::refillAmount(difficulty, type, boost_level);
}

IntFloat LogicMatchBrain_AI::refillAmount(int difficulty, int type, int boost_level) {
    static constexpr const char* difficulties[] = {"entrylevel", "beginner", "middle"};
    static constexpr const char* sources[3][3] = {
        {"refill.amount", "refill_townhall_boost1", "refill_townhall_boost2"},
        {"refill.mine", "refill_mine_boost1", "refill_mine_boost2"},
        {"refill.mine_enchanced", "refill_mine_enchanced_boost1", "refill_mine_enchanced_boost2"},
    };
    // All three numbers index the tables above, which have three entries a side, so anything
    // outside 0 to 2 has to stop here.
    for (const int index : {difficulty, type, boost_level})
        if (index < 0 || index > 2) return {};
    // Difficulty 1, type 0 and boost 2 hash mana.ai.difficulty.beginner.refill_townhall_boost2;
    // the text must match the config's key letter for letter.
    return RefMatchConfig::GetValueIntFloat(
        hash31(std::string("mana.ai.difficulty.") + difficulties[difficulty] + "." + sources[type][boost_level]));
}

Ptr<const AIPopulationConfig> LogicMatchBrain_AI::getAIPopulationConfig() const {
    return &_ai_module->getAIManager();
}

}  // namespace tarnhold
