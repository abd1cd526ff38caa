#include "ui/framework/UIHost.h"
#include "ui/hosts/Hosts.h"

namespace tarnhold {
namespace {

class ScreensForFramework : public UIHost {};

}  // namespace

void ui::answerFramework() {
    static ScreensForFramework screens;
    setUIHost(&screens);
}

}  // namespace tarnhold
