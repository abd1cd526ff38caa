#pragma once

namespace tarnhold::TOVAUtility {

// Empties the device's key-value store, the version folder and the cache of downloaded bundles.
void DeleteAll();

}  // namespace tarnhold::TOVAUtility
