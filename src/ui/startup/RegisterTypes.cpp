/*
 * Hands the startup windows and the command console to registerType in one call; a new startup
 * component belongs in this list.
 */
#include "ui/Game.h"
#include "ui/startup/CommandLine.h"
#include "ui/startup/UIAgreement.h"
#include "ui/startup/UIAgreementOption.h"
#include "ui/startup/UIIntro.h"
#include "ui/startup/UISelectServer.h"
#include "ui/startup/UIStartup.h"

namespace tarnhold {

void ui::registerStartupTypes() {
    registerType<UIStartup, UISelectServer, UIAgreement, UIAgreementOption, UIIntro, CommandLine>();
}

}  // namespace tarnhold
