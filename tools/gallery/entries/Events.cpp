#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addEvents(Entries& entries) {}

}  // namespace tarnhold::gallery
