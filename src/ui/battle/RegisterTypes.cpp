#include "ui/Game.h"

namespace tarnhold {

void ui::registerBattleTypes() {}

}  // namespace tarnhold
