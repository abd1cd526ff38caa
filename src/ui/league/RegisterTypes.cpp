#include "ui/Game.h"

namespace tarnhold {

void ui::registerLeagueTypes() {}

}  // namespace tarnhold
