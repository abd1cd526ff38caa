/*
 * Plays a match to its end while it collects state hashes, and turns the record of an ended match
 * into the input of a second one. A test plays the first match, passes both to makeReplay(), plays
 * the second and can then compare the two lists of hashes.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackReflectionCache.h"
#include "core/codec/MsgPackWriter.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/log/MatchLog.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

// Plays a match to its end. Answers its state after each hundred frames.
inline std::vector<std::uint64_t> playToEnd(TinyMatch& match, const std::function<void(TinyMatch&)>& act = {}) {
    std::vector<std::uint64_t> hashes;
    match.start();
    while (match.room().getMatchStatus() == LogicMatchConst::RoomStatus::start) {
        // Runs before the step and at frame 0 too, so what it sends is there for the step that
        // follows.
        if (act && match.room().getFrame() % 10 == 0) act(match);
        match.step();
        // A last stretch of less than a hundred frames adds no hash.
        if (match.room().getFrame() % 100 == 0) hashes.push_back(match.hash());
    }
    return hashes;
}

// The first member sends what they can pay, one card of the hand after the other.
inline void playHand(TinyMatch& match) {
    LogicMatchBrain& player = match.brain(0);
    // Takes turns between the first two cards when called every ten frames: frame 0 gives card 0,
    // frame 10 card 1, frame 20 card 0 again.
    const Shared<LogicMatchCard>& card = player.getCardDeck().getCards()[match.room().getFrame() / 10 % 2];
    // Both arguments name the same place: on a field that begins at -500, -900 with cells of 40
    // units, the point 0, -500 lies in cell 12, 10.
    player.getPlayEventMaker().spawnActor(card, Vector2::fromInts(0, -500), {12, 10}, 0);
}

// The same match from the bytes that were recorded of one that has ended.
inline void makeReplay(TinyMatch& replay, TinyMatch& match) {
    MsgPackReflectionCache::Register<BattleUserData>();
    MsgPackReflectionCache::Register<BattleCardItem>();
    MsgPackReflectionCache::Register<BattleGuildData>();
    MsgPackReflectionCache::Register<MatchResultMember>();
    LogicMatchRoomSyncWorker& worker = match.room().getSyncWorker();
    auto answer = TcpMapPacket::create(15);
    match.room().buildMatchEndReq(*answer, 0);
    // The end request is built and handed over before the log is packed, so the order of these
    // steps matters.
    worker.setMatchEndFirstAck(answer);
    std::string bytes;
    MsgPackWriter writer(bytes);
    worker.getMatchLog()->Pack(writer);
    MsgPackReader reader(bytes);
    const Shared<MatchLog> log = MatchLog::Create(reader);
    replay.info->setMatchLog(log);
    // The replay needs at least as many start members as the log has.
    for (std::size_t id = 0; id < log->members.size(); ++id) {
        MatchStartMember& member = *replay.info->getMatchStartMember(static_cast<int>(id));
        member.client_id = log->members[id]->client_id;
        member.user_data = log->members[id]->user_data;
        member.array_deck = log->members[id]->deck_list;
    }
    if (reader.left() != 0) throw Error("the record holds more than the match");
    // Replaces the singleplay type from TinyMatch's constructor, so the replay's room must not
    // have been used yet.
    replay.info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::replay);
}

}  // namespace tarnhold::support
