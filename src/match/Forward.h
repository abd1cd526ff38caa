#pragma once

#include "core/base/Ptr.h"
#include "match/ActorPtr.h"

// The classes of a match, for headers that only point at them.

namespace tarnhold {

// what the program around a match offers it
struct MatchServices;
class StateHash;

// sim
class LogicMatchRoom;
class LogicMatchRoomCreateInfo;
class LogicMatchRoomSyncWorker;
class LogicMatchTeam;
class LogicMatchOpponentDeckWatcher;
class LogicMatchEventRecorder;
class LogicMatchStatistics;
class LogicTimer;
class LogicEventBridge;
struct LogicEvent;
class LogicPlayEventMaker;
class LogicPlayEventReqContainer;
class LogicPlayEventContainer;
struct BattleWatchFeed;

// sim/brain
class LogicMatchBrain;
class LogicMatchBrainFactory;
class LogicMatchAbilityManager;
class LogicBattleRuneParam;
class RuntimeRuneOption;
class LogicAIModule;

// sim/cards
class LogicMatchCard;
class LogicMatchCard_Hero;
class LogicMatchCard_Spell;
class LogicMatchCardDeck;
class LogicMatchHeroSkill;

// sim/log
class MatchLog;
class MatchLog_Player;
class MatchLog_Summery;

// actors
class LogicActor;
class LogicActorFactory;
class LogicActorSoftLink;
class LogicCharacter;
class LogicHero;
class LogicBuilding;
class LogicTownHall;
class LogicMine;
class LogicCamp;
class LogicBuffEffect;
class LogicProjectile;
class LogicAuraField;

// A Ptr to any other kind of actor is refused until the kind stands here.
template <OneOf<LogicActor, LogicCharacter, LogicHero, LogicBuilding, LogicTownHall, LogicMine, LogicCamp> T>
inline constexpr bool is_actor_class<T> = true;

// field
class LogicField;
class LogicDominationData;
class LogicMatchFog;
class LogicRangeHitData;

// messages and records of the battle link
class TcpMessage;
class TcpMapPacket;
class SyncReq;
class SyncAck;
struct PlayEvent;
struct SyncFrame;
struct SyncFrameMember;
struct MatchStartMember;
struct MatchResultMember;
struct BattleCardItem;
struct BattleUserData;
struct BattleGuildData;
struct BattleRuneData;

// rows of design tables
struct RefActor;
struct RefActorBasePower;
struct RefHero;
struct RefHeroSkill;
struct RefMatchMap;

}  // namespace tarnhold
