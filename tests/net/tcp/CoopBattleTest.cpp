#include <gtest/gtest.h>

#include "core/math/Random.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "server/LocalServers.h"
#include "support/BattlePlayer.h"
#include "support/CoopMatch.h"

namespace tarnhold {
namespace {

using support::CoopMatch, support::CoopTables;

// A player with their own copy of the match.
class Client : public support::Player {
public:
    using Player::Player;

    void begin() {
        start();
        // The game server knows the decks.
        const CoopMatch::Members decks = CoopMatch::coopMembers();
        for (std::size_t i = 0; i < members.size(); ++i) members[i]->array_deck = decks.at(i)->array_deck;
        match.emplace(members);
        match->info->setClientID(client_id);
        match->info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::coop_pvp);
        match->info->setTcpClient(std::shared_ptr<MatchLink>(std::shared_ptr<void>(), &link));
        match->start();
    }
    // Plays the frames that the server has confirmed. Those behind the end come by chance, and are left out.
    void play() {
        link.update();
        LogicMatchRoom& room = match->room();
        for (const auto& message : std::exchange(received, {})) {
            if (message->getID() != TcpMessageID::SyncAck || isOver()) continue;
            room.getSyncWorker().dispatchSyncAck(static_cast<const SyncAck&>(*message));
            if (room.getFrame() % 10 == 0) CoopMatch::command(room.getBrain(member_id));
            match->step();
            hashes.push_back(match->hash());
            skips += match->coop().isProcessingSkip();
        }
    }
    // The end as this client sees it.
    void report() {
        const auto message = TcpMessageFactory::Pop<TcpMapPacket>(TcpMessageID::MatchEndReq);
        match->room().buildMatchEndReq(*message, member_id);
        link.sendMsg(message);
    }
    bool isOver() { return match->room().getMatchStatus() == LogicMatchConst::RoomStatus::end; }

    std::optional<CoopMatch> match;
    std::vector<std::uint64_t> hashes;  // after each frame
    int skips = 0;
};

// Through waves, abilities, and the falls of the other castle.
TEST(CoopBattle, TwoClientsComputeTheSameMatch) {
    CoopTables tables;
    tables.castles[0]->hp = IntFloat::fromInt(50);
    tables.install();
    Random::seed(1);
    support::World world;
    server::LocalServers::Settings settings;
    settings.battle.frame_seconds = 0.002;
    settings.battle.frames_until_ai = support::endless_patience;
    server::LocalServers servers(settings);

    Client first(world, 501), second(world, 502);
    Client* const clients[] = {&first, &second};
    for (Client* client : clients) client->connect(servers.battle().port());
    for (Client* client : clients) client->login(GameConst::MatchType::co_op_pve);
    for (Client* client : clients) client->enter();
    // From here on the server's clock stands still, and the room goes on once both have played its last frame: on a busy
    // machine they would fall behind, and their commands would come too late.
    servers.run([&] { servers.battle().settings().frame_seconds = 1e6; });
    const auto step = [&] {
        bool runs = false;
        servers.run([&] {
            server::BattleRoom& room = *servers.battle().room(first.match_id);
            room.step();
            runs = room.running();
        });
        return runs;
    };
    for (Client* client : clients) client->begin();
    ASSERT_TRUE(world.waitFor(step));
    for (std::size_t frame = 1; !first.isOver() || !second.isOver(); ++frame) {
        ASSERT_TRUE(world.waitFor([&] {
            for (Client* client : clients) client->play();
            return std::ranges::all_of(
                clients, [&](Client* client) { return client->hashes.size() >= frame || client->isOver(); });
        }));
        step();
    }

    EXPECT_EQ(first.hashes, second.hashes);
    EXPECT_GT(first.match->coop().getWaveSequence(), 3);
    EXPECT_GE(first.skips, 30);
    constexpr int ability = GameConst::MatchAbility::Type::artifact_buff_hero;
    for (const int player : {0, 1})
        EXPECT_GT(first.match->brain(player).getAbilityParam1(ability), IntFloat::zero) << player;

    for (Client* client : clients) client->report();
    EXPECT_TRUE(world.waitFor([&] { return !step(); }));
    for (Client* client : clients) EXPECT_EQ(client->await(TcpMessageID::MatchEndFirstAck)->getResult(), 1);
    EXPECT_TRUE(servers.complaints().empty());
}

}  // namespace
}  // namespace tarnhold
