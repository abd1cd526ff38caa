#pragma once

#include "match/ai/coop/LogicCoopAIFieldStatus.h"
#include "match/ai/coop/LogicCoopAIManager.h"
#include "match/ai/module/LogicAIModule.h"

namespace tarnhold {

// The mind of a co-op partner, whose castle stands at the bottom. It does nothing but what its graphs say.
class LogicCoopAIModule : public LogicAIModule {
public:
    // An error for another kind of module.
    static LogicCoopAIModule& of(LogicAIModule& module) { return *Ptr(dynamic_cast<LogicCoopAIModule*>(&module)); }

    LogicCoopAIFieldStatus& getCoopAIFieldStatus() const { return *_coop_ai_field_status; }
    LogicCoopAIManager& getCoopAIManager() const { return static_cast<LogicCoopAIManager&>(getAIManager()); }
    Ptr<const RefBotBuildOrder> getCurrentBuildOrder() const override { return nullptr; }

private:
    void createFieldStatus() override;
    void createAIManager() override;
    void setupCommands() override;
    void setupTactics() override;
    void gatherInformation() override;
    void DecideCommand() override {}

    Shared<LogicCoopAIFieldStatus> _coop_ai_field_status;
};

}  // namespace tarnhold
