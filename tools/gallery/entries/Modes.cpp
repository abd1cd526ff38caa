#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addModes(Entries& entries) {}

}  // namespace tarnhold::gallery
