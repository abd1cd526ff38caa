#include "ui/Game.h"
#include "ui/shop/packages/UISaleItem.h"

namespace tarnhold {

void ui::registerShopTypes() {
    registerType<UISaleItem>();
}

}  // namespace tarnhold
