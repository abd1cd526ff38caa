/*
 * Keeps the current BattleHud in a Host, where the battle finds and replaces it.
 */
#include "match/client/BattleHud.h"

#include "core/base/Host.h"
#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

BattleHud& battleHud() {
    return Host<BattleHud>::current();
}
void setBattleHud(Ptr<BattleHud> hud) {
    Host<BattleHud>::set(hud);
}

}  // namespace tarnhold
