#include "ui/Game.h"

namespace tarnhold {

void ui::registerShopTypes() {}

}  // namespace tarnhold
