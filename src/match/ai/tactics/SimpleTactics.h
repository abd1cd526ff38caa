#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// Calls the army home, as soon as the hero's skill is ready.
class LogicAITactic_Return : public TacticOfType<LogicAIConst::TacticType::return_to_townhall> {
public:
    void analyze() override { reset(); }
    bool analyzeCustom() override;
    Command makeCommand() override { return command(LogicAIConst::CommandType::return_to_townhall); }
};

class LogicAITactic_CancelReturn : public TacticOfType<LogicAIConst::TacticType::cancel_return> {
public:
    bool analyzeCustom() override { return want(true); }
    Command makeCommand() override { return command(LogicAIConst::CommandType::cancel_return); }
};

// Releases its graph when that has waited long enough.
class LogicAITactic_Delay : public TacticOfType<LogicAIConst::TacticType::delay> {
public:
    bool analyzeCustom() override;
};

// Casts the scouting spell at the opponent's castle.
class LogicAITactic_Scout : public TacticOfType<LogicAIConst::TacticType::scout> {
public:
    void init(LogicAIModule& owner) override;
    void analyze() override;
    bool analyzeCustom() override;
    Command makeCommand() override;

private:
    bool looksAgain();

    Shared<LogicMatchCard_Spell> _scout_spell_card;
    bool _can_scout = true;
};

class LogicAITactic_UseEmoticon : public TacticOfType<LogicAIConst::TacticType::use_emotion> {
public:
    bool analyzeCustom() override { return want(true); }
    Command makeCommand() override;
};

}  // namespace tarnhold
