#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISelectLanguage : public UnbuiltScreen<UISelectLanguage> {};

}  // namespace tarnhold
