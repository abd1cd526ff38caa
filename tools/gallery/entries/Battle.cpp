#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addBattle(Entries& entries) {}

}  // namespace tarnhold::gallery
