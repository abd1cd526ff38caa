#include "ui/Game.h"
#include "ui/startup/UIStartup.h"

namespace tarnhold {

void ui::registerStartupTypes() {
    registerType<UIStartup>();
}

}  // namespace tarnhold
