#include "match/client/BattleHud.h"

#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

namespace {
Ptr<BattleHud> current_hud;
}

BattleHud& battleHud() {
    static BattleHud nobody;
    return current_hud ? *current_hud : nobody;
}

void setBattleHud(Ptr<BattleHud> hud) {
    current_hud = hud;
}

}  // namespace tarnhold
