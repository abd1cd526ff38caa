#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addTutorial(Entries& entries) {}

}  // namespace tarnhold::gallery
