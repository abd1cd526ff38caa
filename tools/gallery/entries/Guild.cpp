#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addGuild(Entries& entries) {}

}  // namespace tarnhold::gallery
