#include "ui/Game.h"

namespace tarnhold {

void ui::registerModesTypes() {}

}  // namespace tarnhold
