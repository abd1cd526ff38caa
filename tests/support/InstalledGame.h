#pragma once

#include <string>

namespace tarnhold::support {

// The package and the content that the build has made.
std::string builtPackage();
std::string builtContent();

// Brings the present World to where start-up leaves the assets: the built package, its catalogue, the bundle manager
// and the preloaded bundles. Downloads are read from the built content. Classes that preloaded data name need no
// registering; those of templates do, before they are loaded.
class InstalledGame {
public:
    InstalledGame();

    // Frames until no bundle is on its way.
    static void settle();
};

}  // namespace tarnhold::support
