#include "ui/Game.h"

namespace tarnhold {

void ui::registerSharedTypes() {}

}  // namespace tarnhold
