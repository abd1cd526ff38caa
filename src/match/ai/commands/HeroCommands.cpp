/*
 * Lets a bot use its hero's skills and send emotions. The skill commands need a usable skill,
 * which hasCharge tests, and then go to the maker as controlHero calls. Emotions have no condition
 * and are sent at the first step.
 */
#include "match/ai/commands/HeroCommands.h"

#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/ai/module/Choices.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/ai/module/LogicPlayEventMaker_AI.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefHero.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

bool hasCharge(const LogicAIModule& bot, int skill_type) {
    // An empty skill entry counts as having no charge.
    const auto& skill = bot.getHeroCard()->skills().at(skill_type);
    return skill && skill->CanUse();
}

}  // namespace

bool LogicAICommand_Return::checkExecuteCondition() const {
    // Returning also has to be paid for; calling it off below needs only the charge.
    return hasCharge(*_owner, Const::HeroSkillType_Return) && checkMana(_owner->CalcReturnCost().cost);
}

void LogicAICommand_Return::execute() {
    maker().controlHero(Const::HeroSkillType_Return, {}, 0);
}

bool LogicAICommand_CancelReturn::checkExecuteCondition() const {
    return hasCharge(*_owner, Const::HeroSkillType_CancelReturn);
}

void LogicAICommand_CancelReturn::execute() {
    maker().controlHero(Const::HeroSkillType_CancelReturn, {}, 0);
}

bool LogicAICommand_Hero_ActiveSkill::doStep() {
    // The result is ignored, so the skill gets a single try: if the hero isn't in the field in
    // this frame, the command is over.
    LogicAICommand::doStep();
    return true;
}

bool LogicAICommand_Hero_ActiveSkill::checkExecuteCondition() const {
    return _owner->getHeroCard()->state() == Const::HeroState_InField &&
           hasCharge(*_owner, Const::HeroSkillType_Active);
}

void LogicAICommand_Hero_ActiveSkill::execute() {
    // The skill can be used unchecked here because doStep has just passed hasCharge for it.
    const bool aimed = _owner->getHeroCard()->skills()[Const::HeroSkillType_Active]->getRefSkill()->need_target;
    const IntVector2 target = aimed ? _param.p_value : IntVector2::zero;
    maker().controlHero(Const::HeroSkillType_Active, Vector2::fromInts(target.x, target.y), 0);
}

void LogicAICommand_Use_Emoticon::execute() {
    constexpr int basic_emotion = 1, emoticon = 2;
    LogicPlayEventMaker& any_maker = _owner->getPlayEventMaker();
    if (_param.i_value == 0) {
        any_maker.sendEmotion(basic_emotion, Random::Range(1, 6));
        return;
    }
    // Chosen once and then kept, so later sends from this command object repeat the same emoticon.
    // With an empty table it stays -1 and the next call looks again.
    if (_register_emotion == -1) {
        std::vector<int> emoticons;
        for (const auto& [id, row] : allRows<RefEmoticon>()) emoticons.push_back(id);
        if (emoticons.empty()) return;
        _register_emotion = ai::anyOf(emoticons);
    }
    any_maker.sendEmotion(emoticon, _register_emotion);
}

}  // namespace tarnhold
