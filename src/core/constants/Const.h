#pragma once

#include "core/constants/GameConst.h"
