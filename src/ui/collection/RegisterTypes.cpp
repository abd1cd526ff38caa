#include "ui/Game.h"

namespace tarnhold {

void ui::registerCollectionTypes() {}

}  // namespace tarnhold
