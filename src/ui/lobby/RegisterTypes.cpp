#include "ui/Game.h"

namespace tarnhold {

void ui::registerLobbyTypes() {}

}  // namespace tarnhold
