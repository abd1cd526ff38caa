#include "ui/Game.h"

namespace tarnhold {

void ui::registerTutorialTypes() {}

}  // namespace tarnhold
