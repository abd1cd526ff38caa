#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addLeague(Entries& entries) {}

}  // namespace tarnhold::gallery
