#include "ui/Game.h"

namespace tarnhold {

void ui::registerGuildTypes() {}

}  // namespace tarnhold
