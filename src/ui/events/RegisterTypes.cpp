#include "ui/Game.h"

namespace tarnhold {

void ui::registerEventsTypes() {}

}  // namespace tarnhold
