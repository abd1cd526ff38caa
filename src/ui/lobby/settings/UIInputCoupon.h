#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIInputCoupon : public UnbuiltScreen<UIInputCoupon> {};

}  // namespace tarnhold
