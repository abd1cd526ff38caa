#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addCollection(Entries& entries) {}

}  // namespace tarnhold::gallery
