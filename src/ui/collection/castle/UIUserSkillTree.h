#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIUserSkillTree : public UnbuiltScreen<UIUserSkillTree> {};

}  // namespace tarnhold
