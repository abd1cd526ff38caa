/*
 * Loads the design tables and builds match rooms that run without a client. loadTables() has to
 * come before any member is made from card ids, since a card's highest level is looked up in those
 * tables. The constructors turn two decks, or a recorded log, into a list of start members.
 * create() puts that list into a packet, from which the platform's factories make first the info
 * and then the room. Whatever shapes the match therefore has to be set on the info before the room
 * is made.
 */
#include "balance/HeadlessMatch.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/field/nav/native/HWNative.h"
#include "match/sim/LogicPlatform.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "packer/Package.h"
#include "packer/TableSource.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::balance {
namespace {

using LogicMatchConst::field_height, LogicMatchConst::field_width;

// Rarer cards have fewer levels, and the tables have no rows beyond the last.
Shared<BattleCardItem> cardAt(int id, int level) {
    const int highest = RefActorLevelConfig::getCardMaxLevel(RefActor::GetActor(id)->rarity);
    return makeShared<BattleCardItem>(id, std::min(level, highest), 0);
}

}  // namespace

void loadTables(const std::string& data_folder) {
    RefDataManager::InitRefDatas();
    TcpMessageFactory::Init();  // knows the records of match logs
    const packer::TableSource source(data_folder + "/tables");
    RefDataManager::InstallRefDatas(RefDataFile::loadRefData(packer::allInOne(source)));
    const int revision = packer::revisionOf(source);
    RefDataManager::setRevision(revision, revision);
}

Shared<MatchStartMember> memberWith(int id, int team_type, const std::vector<int>& deck, int castle_level,
                                    const LevelOf& levelOf) {
    auto made = makeShared<MatchStartMember>();
    // Members count from 0 and clients from 1, so member 0 is client 1, the one that create() sets
    // on the info.
    made->client_id = id + 1;
    made->user_data = makeShared<BattleUserData>();
    made->user_data->member_id = id;
    made->user_data->team_type = team_type;
    made->user_data->castle_level = castle_level;
    for (const int card : deck) made->array_deck.push_back(cardAt(card, levelOf(card)));
    for (const int card :
         {Const::ActorID_TownHall, Const::ActorID_Mine, Const::ActorID_Camp, Const::ActorID_Spell_Seer})
        made->array_deck.push_back(cardAt(card, castle_level));
    return made;
}

HeadlessMatch::HeadlessMatch(std::int64_t match_id, int map_id, const std::vector<int>& deck0,
                             const std::vector<int>& deck1, int level, const MatchMode& mode) {
    std::vector<Shared<MatchStartMember>> members;
    for (const int side : {0, 1}) {
        const auto add = [&](const std::vector<int>& deck) {
            // The size before the push is the new member's id. With one partner on each side,
            // deck0 gets id 0, its partner 1, deck1 2 and its partner 3.
            members.push_back(
                memberWith(static_cast<int>(members.size()), side, deck, level, [=](int) { return level; }));
        };
        add(side == 0 ? deck0 : deck1);
        for (const auto& deck : mode.partners[side]) add(deck);
    }
    create(match_id, map_id, std::move(members), {}, mode);
}

HeadlessMatch::HeadlessMatch(Shared<MatchLog> log, const MatchMode& mode) {
    std::vector<Shared<MatchStartMember>> members;
    for (const auto& player : log->members) {
        auto& member = members.emplace_back(makeShared<MatchStartMember>());
        member->client_id = player->client_id;
        member->user_data = player->user_data;
        member->array_deck = player->deck_list;
    }
    // The log is copied here, not moved, because the other arguments still read from it and the
    // order in which arguments are evaluated is not fixed.
    create(log->match_id, log->training_field, std::move(members), log, mode);
}

void HeadlessMatch::create(std::int64_t match_id, int map_id, std::vector<Shared<MatchStartMember>> members,
                           Shared<MatchLog> log, const MatchMode& mode) {
    HWNative::context::init();
    TcpMapPacket packet;
    packet.put("map_id", map_id);
    packet.put("array_member", Value::of(std::move(members)));
    const LogicPlatform& platform = LogicPlatform::getSingleton();
    info = platform.getMatchInfoFactory().createMatchInfo(match_id, mode.match_type, packet);
    info->setClientID(1);
    namespace SyncWorkerType = LogicMatchConst::SyncWorkerType;
    // Has to ask for the log before the next line moves it away.
    info->setSyncWorkerType(log ? SyncWorkerType::replay : SyncWorkerType::singleplay);
    info->setMatchLog(std::move(log));
    // The field is centred on the origin: a width of 10 would give corners at -5 and 5. Halves are
    // rounded down, so the sizes should be even, or the corners would span less than the field
    // size.
    constexpr int x = field_width / 2, y = field_height / 2;
    info->setFieldCorners({{-x, -y}, {-x, y}, {x, y}, {x, -y}});
    info->setFieldSize(Vector2::fromInts(field_width, field_height));
    info->setFieldPosition(Vector2::fromInts(-x, -y));
    // Runs after all the settings above, so it can override any of them, and before the room is
    // made from them.
    if (mode.prepare) mode.prepare(*info);
    room = platform.getMatchRoomFactory().createMatchRoom(info);
}

}  // namespace tarnhold::balance
