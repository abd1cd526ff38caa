/*
 * Holds the decisions of the small tactics, which need no squad. The analysis step records through
 * want whether the tactic should act, and makeCommand then builds the order. Scouting keeps state
 * between calls: init looks up its card and the permission, and looksAgain spaces the attempts out
 * by frames.
 */
#include "match/ai/tactics/SimpleTactics.h"

#include "core/math/Random.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefConfig.h"

namespace tarnhold {

bool LogicAITactic_Return::analyzeCustom() {
    const auto& skill = hero()->skills()[Const::HeroSkillType_Return];
    want(skill && skill->getRemainCoolTime() < 1);
    return skill != nullptr;
}

bool LogicAITactic_Delay::analyzeCustom() {
    // The wait ends on the first frame after the delay frame, so a delay frame of 20 releases at
    // 21.
    if (!_logic_owner || frame() <= _logic_owner->getDelayFrame()) return false;
    _logic_owner->setDelayFrame(0);
    completeProcess();
    return true;
}

void LogicAITactic_Scout::init(LogicAIModule& owner) {
    constexpr int beginners = 1;
    LogicAITactic::init(owner);
    _scout_spell_card = std::dynamic_pointer_cast<LogicMatchCard_Spell>(deck().FindCard(Const::ActorID_Spell_Seer));
    const Row<RefLeague>& league = owner.getUserData()->ref_league();
    // Without a league row, or outside the beginners' group, scouting is allowed; only beginners
    // depend on the client's configuration.
    _can_scout = !league || league->group_id != beginners ||
                 toInt32(RefClientConfig::GetFloat("trainning_league_can_use_scan")) != 0;
}

// Whether it is time to, and there is a card.
bool LogicAITactic_Scout::looksAgain() {
    if (is3v3MapStyle() || isCoolingDown()) return false;
    // The pause starts even when there is no card, and is then 10 frames instead of 5.
    _cool_down_frame = frame() + (_scout_spell_card ? 5 : 10);
    return _scout_spell_card != nullptr;
}

void LogicAITactic_Scout::analyze() {
    want(looksAgain() && _scout_spell_card->CanUse() && status().getEnemyUnrevealedUnitCount() > 0);
}

bool LogicAITactic_Scout::analyzeCustom() {
    // Asks CanUse before looksAgain, so a card that can't be used yet does not start the pause, as
    // it does in analyze.
    return want((!_scout_spell_card || _scout_spell_card->CanUse()) && looksAgain());
}

LogicAITactic::Command LogicAITactic_Scout::makeCommand() {
    const Ptr<LogicMatchBrain> user = _owner->getUserBrain();
    if (!_can_scout || !user || !user->getTownHallActor()) return nullptr;
    IntVector2 position(user->getTownHallActor()->getPosition());
    position.x += grid().size_x().toInt() * Util::IntRandom(-2, 2);
    position.y += grid().size_y().toInt() * Util::IntRandom(0, 2);
    return squadCommand({Param::Create(_scout_spell_card->getIndex(), position)});
}

LogicAITactic::Command LogicAITactic_UseEmoticon::makeCommand() {
    const bool emoticon = Random::Range(1, 100) <= 30;
    return command(LogicAIConst::CommandType::use_emoticon, {emoticon, {}, !emoticon});
}

}  // namespace tarnhold
