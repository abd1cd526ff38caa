#include "gallery/Gallery.h"

namespace tarnhold::gallery {

void addLobby(Entries& entries) {}

}  // namespace tarnhold::gallery
