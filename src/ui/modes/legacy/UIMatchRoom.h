/*
 * An empty screen class that adds nothing to its singleton base.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIMatchRoom : public UISingleton<UIMatchRoom> {};

}  // namespace tarnhold
