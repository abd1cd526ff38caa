#pragma once

// The numbers that client, servers and design tables share: GameConst in groups, Const with flat names.
// A group may repeat values or leave gaps; the values are binding.
#include "core/constants/ActorConst.h"
#include "core/constants/BattlePassConst.h"
#include "core/constants/ConfigKeys.h"
#include "core/constants/GuildConst.h"
#include "core/constants/LobbyConst.h"
#include "core/constants/MatchConfigKeys.h"
#include "core/constants/MatchConst.h"
#include "core/constants/PrefKeys.h"
#include "core/constants/ShopConst.h"
