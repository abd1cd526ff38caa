#pragma once

#include "engine/objects/Ref.h"
#include "match/Forward.h"

// The classes of a match on the screen, for headers that only point at them.
namespace tarnhold {

namespace engine {
class Node;
}

// flow
class MatchClient;
class MatchClientFSM;
class MatchParams;
class MatchTcpClient;
class LogicBattleWatchContext;

// input
class MatchClientCardHelper;
class MatchClientInputFSM;
class MatchClientInputModule;
class MatchClientWaitSpawn;
class MatchClient_EventRecorder;
class MatchClient_PlayEventMaker;

// field
class FieldOverlay;
class MatchClientActor;
class MatchClientActorFactory;
class MatchClientDomination;
class MatchClientField;
class MatchClientFogCache;
class MatchClientMinePosition;

// of the rooms below
class UIFadeInOut;
struct UserMatchLog4;

}  // namespace tarnhold
