#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addShop(Entries& entries) {}

}  // namespace tarnhold::gallery
