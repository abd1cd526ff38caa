#pragma once

#include "core/GameConst.h"
