#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIMail_Notice : public UnbuiltScreen<UIMail_Notice> {};

}  // namespace tarnhold
