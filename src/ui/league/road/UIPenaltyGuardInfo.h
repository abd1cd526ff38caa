/*
 * Declares the penalty guard screen on UnbuiltScreen, adding nothing of its own.
 */
#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIPenaltyGuardInfo : public UnbuiltScreen<UIPenaltyGuardInfo> {
public:
};

}  // namespace tarnhold
