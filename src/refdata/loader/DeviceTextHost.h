#pragma once

#include "refdata/text/StringManager.h"

namespace tarnhold {

// The device as the texts see it. One for the whole run: StringManager::host = &deviceTextHost().
TextHost& deviceTextHost();

}  // namespace tarnhold
