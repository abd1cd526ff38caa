#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Holds effects of the HUD, which a recording can do without.
class UIBattleEffectRoot : public UISingletonBattle<UIBattleEffectRoot> {
public:
    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
};

}  // namespace tarnhold
