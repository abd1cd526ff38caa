/*
 * Fills three tables that map a number to a create info, a room or a sync worker, and builds the
 * objects from them. createMatchInfo makes the info of a match type, createMatchRoom reads the
 * type back from that info to pick the room, and createSyncWorker goes by a number of its own. All
 * three look up the number, throw ArgumentError if it is unknown, construct the object and run its
 * init before handing it out.
 */
#include "match/sim/LogicPlatform.h"

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "match/sim/modes/tutorial/LogicMatchRoom_Tutorial.h"
#include "net/wire/TcpMapPacket.h"

namespace tarnhold {

using namespace GameConst::MatchType;

LogicMatchCreateInfoFactory::LogicMatchCreateInfoFactory() {
    // The challenge type shares the common create info although its room class is its own, so this
    // list is not the same as the one for the plain rooms.
    for (const int match_type : {ranked, casual, training, friendship, private_normal, private_casual, challenge,
                                 guildship_normal, guildship_casual, team_3v3, arena, preview, card_preview})
        addFNCreateInfo<LogicMatchRoomCreateInfo_Common>(match_type);
    addFNCreateInfo<LogicMatchRoomCreateInfo_Tutorial>(tutorial);
    addFNCreateInfo<LogicMatchRoomCreateInfo_SingleMode>(single_mode);
    addFNCreateInfo<LogicMatchRoomCreateInfo_Coop_Pve>(co_op_pve);
    addFNCreateInfo<LogicMatchRoomCreateInfo_Coop_Pve>(guild_coop_pve);
    addFNCreateInfo<LogicMatchRoomCreateInfo_GuildHunting>(guild_raid);
}

Shared<LogicMatchRoomCreateInfo> LogicMatchCreateInfoFactory::createMatchInfo(std::int64_t match_id, int match_type,
                                                                              const TcpMapPacket& match_start,
                                                                              Shared<MatchServices> services) const {
    // The entry is a plain function pointer and find gives a pointer to it, null when the type is
    // missing; hence the double step of check and dereference.
    const auto* create = _dic_create_info.find(match_type);
    if (!create) throw ArgumentError(formatText("invalid match type : {0}", match_type));
    Shared<LogicMatchRoomCreateInfo> info = (*create)();
    // Set before init, so that init can already use them. Without any given, the info keeps what
    // it was constructed with.
    if (services) info->setServices(std::move(services));
    info->init(match_id, match_type, match_start);
    return info;
}

LogicMatchRoomFactory::LogicMatchRoomFactory() {
    // Together with the lines below, this covers the same match types as the create info table. A
    // type that is only in the other table would get its info and then fail in createMatchRoom.
    for (const int match_type : {ranked, casual, training, friendship, private_normal, private_casual, guildship_normal,
                                 guildship_casual, team_3v3, arena, preview, card_preview})
        addFNCreateRoom<LogicMatchRoom>(match_type);
    addFNCreateRoom<LogicMatchRoom_Challenge>(challenge);
    addFNCreateRoom<LogicMatchRoom_GuildHunting>(guild_raid);
    addFNCreateRoom<LogicMatchRoom_SingleMode>(single_mode);
    addFNCreateRoom<LogicMatchRoom_Tutorial>(tutorial);
    for (const int match_type : {co_op_pve, guild_coop_pve}) addFNCreateRoom<LogicMatchRoom_Coop_Pve_Re>(match_type);
}

Shared<LogicMatchRoom> LogicMatchRoomFactory::createMatchRoom(Shared<LogicMatchRoomCreateInfo> create_info) const {
    const int match_type = create_info->getMatchType();
    const auto* create = _dic_create_room.find(match_type);
    if (!create) throw ArgumentError(formatText("invalid match type : {0}", match_type));
    Shared<LogicMatchRoom> room = (*create)();
    // The create info moves into the room here, so it can't be used after this line.
    room->init(std::move(create_info));
    return room;
}

LogicMatchRoomSyncWorkerFactory::LogicMatchRoomSyncWorkerFactory() {
    namespace Type = LogicMatchConst::SyncWorkerType;
    // The key is a sync worker type, not a match type: the caller picks the worker separately from
    // the room.
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_PvP>(Type::pvp);
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_SinglePlay>(Type::singleplay);
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_Replay>(Type::replay);
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_Watch>(Type::watch);
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_CardPreview>(Type::card_preview);
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_Preview>(Type::preview);
    addFNCreateSyncWorker<LogicMatchRoomSyncWorker_Coop_PvP>(Type::coop_pvp);
}

Shared<LogicMatchRoomSyncWorker> LogicMatchRoomSyncWorkerFactory::createSyncWorker(LogicMatchRoom& match_room,
                                                                                   int sync_worker_type) const {
    const auto* create = _dic_create_sync_worker.find(sync_worker_type);
    if (!create) throw ArgumentError(formatText("invalid sync worker type : {0}", sync_worker_type));
    Shared<LogicMatchRoomSyncWorker> worker = (*create)();
    // The table's functions construct without arguments, so the room can only be passed in here.
    // The call is virtual and runs the set-up of the kind that was chosen.
    worker->init(match_room);
    return worker;
}

const LogicPlatform& LogicPlatform::getSingleton() {
    // Built on the first call, once even with several threads. It is const, and the add functions
    // are not, so new entries belong in the constructors of the factories.
    static const LogicPlatform platform;
    return platform;
}

}  // namespace tarnhold
