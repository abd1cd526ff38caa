// What nearly every file of the simulation, the player's data and the servers includes. Compiled once; no source
// includes this file.
#include "std.h"

#include "core/codec/JsonObject.h"
#include "core/codec/MsgPackMessage.h"
#include "core/text/Format.h"
#include "match/sim/LogicMatchRoom.h"
#include "net/wire/ApiRecords.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
