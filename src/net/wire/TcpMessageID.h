/*
 * Numbers the messages of the battle link and tells which of them share one generic class. The
 * number stands at the head of a frame, where TcpMessageFactory::ParseMessage reads it to choose
 * the object for the body, so both ends of the link must agree on it. TcpMessageFactory::Init
 * walks map_messages and registers a TcpMapPacket pool for each id in it. The causes at the end
 * are a separate set of codes.
 */
#pragma once

namespace tarnhold {

namespace TcpMessageID {
// Nine of these 24 aren't in map_messages: 4, 5, 9 to 13, 17 and 18. Init registers classes of the
// same names for them. A new id needs either an entry in the list or a class with a Register call,
// else Pop returns none for it. With both, the map packet would win, as Init runs through the list
// last.
inline constexpr int LoginReq = 1, LoginAck = 2, MatchedNotify = 3, HeartBeatReq = 4, HeartBeatAck = 5,
                     EnterRoomReq = 6, EnterRoomAck = 7, MatchStart = 8, SyncReq = 9, SyncAck = 10,
                     SyncReq_SinglePlay = 11, PingReq = 12, PingAck = 13, MatchEndReq = 14, MatchEndFirstAck = 15,
                     MatchEndSecondAck = 16, SummeryData = 17, MatchStatus = 18, ReconnectReq = 19, ReconnectAck = 20,
                     MatchReadyReq = 21, MatchReadyAck = 22, MatchCancelled = 23, QuickMatchMakingExpired = 24;
// Each action has a block of ten: the request comes first, its answer is one higher and the notice
// two higher, as in 120, 121 and 122. ForceLeaveInfo (114) and CompleteMatchInfo (153) are notices
// without a request, and reconnecting has no notice. All of these are in map_messages, and a new
// one has to be added there too.
inline constexpr int WaitingRoomEnterReq = 100, WaitingRoomEnterAck = 101, WaitingRoomEnterInfo = 102,
                     WaitingRoomLeaveReq = 110, WaitingRoomLeaveAck = 111, WaitingRoomLeaveInfo = 112,
                     WaitingRoomForceLeaveInfo = 114, WaitingRoomChangeHeroReq = 120, WaitingRoomChangeHeroAck = 121,
                     WaitingRoomChangeHeroInfo = 122, WaitingRoomChangeStatusReq = 130,
                     WaitingRoomChangeStatusAck = 131, WaitingRoomChangeStatusInfo = 132,
                     WaitingRoomStartMatchReq = 140, WaitingRoomStartMatchAck = 141, WaitingRoomStartMatchInfo = 142,
                     WaitingRoomCompleteMatchInfo = 153, WaitingRoomRematchReq = 160, WaitingRoomRematchAck = 161,
                     WaitingRoomRematchInfo = 162, WaitingRoomReconnectReq = 170, WaitingRoomReconnectAck = 171;

// Those whose body is a map. All others have a layout of their own.
inline constexpr int map_messages[] = {LoginReq,
                                       LoginAck,
                                       MatchedNotify,
                                       EnterRoomReq,
                                       EnterRoomAck,
                                       MatchStart,
                                       MatchEndReq,
                                       MatchEndFirstAck,
                                       MatchEndSecondAck,
                                       ReconnectReq,
                                       ReconnectAck,
                                       MatchReadyReq,
                                       MatchReadyAck,
                                       MatchCancelled,
                                       QuickMatchMakingExpired,
                                       WaitingRoomEnterReq,
                                       WaitingRoomEnterAck,
                                       WaitingRoomEnterInfo,
                                       WaitingRoomLeaveReq,
                                       WaitingRoomLeaveAck,
                                       WaitingRoomLeaveInfo,
                                       WaitingRoomForceLeaveInfo,
                                       WaitingRoomChangeHeroReq,
                                       WaitingRoomChangeHeroAck,
                                       WaitingRoomChangeHeroInfo,
                                       WaitingRoomChangeStatusReq,
                                       WaitingRoomChangeStatusAck,
                                       WaitingRoomChangeStatusInfo,
                                       WaitingRoomStartMatchReq,
                                       WaitingRoomStartMatchAck,
                                       WaitingRoomStartMatchInfo,
                                       WaitingRoomCompleteMatchInfo,
                                       WaitingRoomRematchReq,
                                       WaitingRoomRematchAck,
                                       WaitingRoomRematchInfo,
                                       WaitingRoomReconnectReq,
                                       WaitingRoomReconnectAck};
}  // namespace TcpMessageID

// Why a search for a match or a waiting room ended.
namespace MatchMakingExpiredCause {
// None is 1 and not 0, so a cause can't be tested as true or false, and a 0 matches none of these.
inline constexpr int unhandled_exeption = -1, none = 1, timeout = 2, schedule_out = 3;
}

}  // namespace tarnhold
