/*
 * Floods matches with random events and checks that two clients fed the same bytes stay in the
 * same state. AnyEvents makes one frame of events per member; attack() packs them once, lets each
 * client unpack and step, and compares hashes on the way and at the end. Then a replay made from
 * the first client must give the same hashes again. The tests supply tables and a function that
 * makes a match from a seed, one for two sides and one for teams. Events are counted over all
 * matches, so one test may play many seeds.
 */
#include <gtest/gtest.h>

#include <bit>

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "core/math/PrivateRandom.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "net/wire/SyncMessages.h"
#include "support/CoopMatch.h"
#include "support/KindsBattle.h"
#include "support/Replay.h"

// Other players may send anything. No event crashes, stops or bloats a match, and all clients come to the same state.
namespace tarnhold::support {
namespace {

// Any value in any field, with a liking for those that mean something.
class AnyEvents {
public:
    explicit AnyEvents(int seed) : _random(seed) {}

    // Mostly a few events, now and then a flood.
    Shared<SyncFrame> next(int frame) {
        auto made = makeShared<SyncFrame>();
        made->frame = frame;
        // The inner draw sets the limit: up to 999 events in a quarter of the frames, at most 4 in
        // the others. Either may also give none.
        for (int left = _random.Next(0, _random.Next(4) == 0 ? 1000 : 5); left > 0; --left)
            made->event_list.push_back(event());
        return made;
    }

    int below(int end) { return _random.Next(0, end); }

private:
    Shared<PlayEvent> event() {
        auto made = makeShared<PlayEvent>();
        // One event in 200 has any number as its type, the rest have 0 to 14.
        made->type = below(200) == 0 ? anyInt() : below(15);
        // Otherwise no match would last.
        if (made->type == SyncConst::Event_Surrender && below(20000) != 0) made->type = SyncConst::Event_SpawnActor;
        made->data_mask = 15;
        made->param_i = made->type == SyncConst::Event_SpawnActor && below(2) == 0 ? actor() : number();
        // Half of the floats are random bit patterns, which brings in NaN, infinities and
        // denormals.
        made->param_f = below(2) == 0 ? std::bit_cast<float>(anyInt()) : static_cast<float>(number());
        // Values in braces are evaluated from left to right, so a seed gives the same coordinates
        // with any compiler.
        made->param_v = {coordinate(), coordinate()};
        made->param_v2 = {coordinate(), coordinate()};
        return made;
    }

    int anyInt() {
        constexpr int ends[] = {INT32_MIN, INT32_MIN + 1, -1, 0, INT32_MAX - 1, INT32_MAX};
        if (below(4) == 0) return ends[below(std::size(ends))];
        // The shift makes room for one more random bit and lets the draw reach the sign bit, so
        // negative numbers come up too.
        return static_cast<int>(static_cast<std::uint32_t>(_random.Next()) << 1 | static_cast<std::uint32_t>(below(2)));
    }
    int number() {
        switch (below(6)) {
            case 0:
                return anyInt();
            case 1:
                return below(14) - 2;
            case 2:
                return actor();
            case 3:
                return actor() * 10 + below(10);  // for the random spell
            case 4:
                return below(30) * 100 + below(10);  // a card for a slot
        }
        // Draws of 5, 1, 4 and 7 give 5004007. With 0 as the second draw the middle part vanishes,
        // which gives 5000007.
        return below(8) * 1000000 + below(2) * 1000 * below(10) + below(10);  // a custom event
    }
    int actor() {
        constexpr int ids[] = {1, 3, 5, 10, 100, 102, 105, 407, 408, 801, 820, 1000};
        if (below(2) == 0) return ids[below(std::size(ids))];
        // The added 1 lets the draw go one id past a run as long as the table of kinds.
        return KindsTables::first_id + below(std::size(KindsTables::kinds) + 1);
    }
    // Half of the results are -900 to 899, a quarter are 0 to 45, small like the cells that
    // buildings are ordered to, and a quarter are any number at all.
    int coordinate() {
        switch (below(4)) {
            case 0:
                return anyInt();
            case 1:
                return below(46);
        }
        return below(1800) - 900;
    }

    PrivateRandom _random;
};

// Two players compute one match after another from the same bytes.
template <class MakeMatch>
void attack(int event_count, MakeMatch make) {
    // The count is a budget for all matches together. A match that has begun is played on when the
    // budget runs out, so the checks after the loop see a finished one, unless an ASSERT has
    // already left the function.
    for (int seed = 0; event_count > 0; ++seed) {
        AnyEvents events(seed);
        // Both matches come from the same seed and must not be started yet, as the client id is
        // set first. That id is all that differs between them, so a hash that depended on it would
        // fail here.
        std::unique_ptr<TinyMatch> clients[] = {make(seed), make(seed)};
        for (const int i : {0, 1}) {
            clients[i]->info->setClientID(i + 1);
            clients[i]->start();
        }
        std::vector<std::uint64_t> hashes;  // every hundred frames
        const auto& members = clients[0]->info->getMatchStartMembers();
        for (int frame = 2; clients[0]->room().getMatchStatus() == LogicMatchConst::RoomStatus::start; ++frame) {
            SyncAck sent;
            sent.frame = frame;
            for (std::size_t member = 0; member < members.size(); ++member) {
                sent.members.push_back(makeShared<SyncFrameMember>(static_cast<int>(member)));
                sent.members.back()->frame_list = {events.next(frame)};
                event_count -= static_cast<int>(sent.members.back()->frame_list[0]->event_list.size());
            }
            std::string bytes;
            MsgPackWriter writer(bytes);
            sent.Pack(writer);
            for (const auto& client : clients) {
                // Each client unpacks a copy of its own. With shared event objects, a change made
                // by the first client would reach the second one too.
                MsgPackReader reader(bytes);
                SyncAck received;
                received.Unpack(reader);
                client->room().getSyncWorker().dispatchSyncAck(received);
                client->step();
                // One message must move the room by exactly one frame, whatever it holds; a client
                // that waits or stops shows up here.
                ASSERT_EQ(client->room().getFrame(), frame);
            }
            for (const auto& brain : clients[0]->room().getBrains()) {
                // Mana below zero would mean that something was bought without being paid for, and
                // the limit of 200 actors per team catches a match that bloats.
                ASSERT_GE(brain->getMana(), IntFloat::zero);
                ASSERT_LT(brain->getField().getActorList(brain->getTeamType()).size(), 200u);
            }
            if (frame % 10 == 0) ASSERT_EQ(clients[0]->hash(), clients[1]->hash()) << "match " << seed << " " << frame;
            if (frame % 100 == 0) hashes.push_back(clients[0]->hash());
        }
        ASSERT_EQ(clients[0]->hash(), clients[1]->hash()) << "match " << seed;

        // A third match, fresh from the same seed, plays what the first client recorded. The
        // result has to have the same length too, so playToEnd must take a hash at the same
        // frames, one in a hundred.
        const auto replay = make(seed);
        makeReplay(*replay, *clients[0]);
        ASSERT_EQ(playToEnd(*replay), hashes) << "match " << seed;
    }
}

class HostileEvents : public testing::Test {
protected:
    HostileEvents() {
        setLogSink([](LogLevel, std::string_view) {});
    }
    ~HostileEvents() override { setLogSink(nullptr); }
};

void addSpells(TinyTables& tables) {
    for (const int id : {Const::ActorID_Spell_Seer, Const::ActorID_Spell_Random})
        tables.actor(id, "LogicSpell_Seer", Const::ActorType_Spell, 1, 0, 0);
}

TEST_F(HostileEvents, AreRefusedOrAppliedAlikeByAllClients) {
    KindsTables tables;
    addSpells(tables);
    tables.config("match_time", 40);
    tables.config("mana.refill.amount", 20);
    tables.install();
    attack(700000, [](int seed) {
        auto match = std::make_unique<TinyMatch>(GameConst::MatchType::ranked, seed);
        match->info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::pvp);
        for (const auto& member : match->info->getMatchStartMembers()) {
            auto& deck = member->array_deck;
            // Seed 5 gets hero first_hero + 4 and the kinds from first_id + 15 to first_id + 29.
            // Heroes come round after nine matches and kinds after four, so a pairing repeats only
            // after 36.
            deck[0] = makeShared<BattleCardItem>(KindsTables::first_hero - 1 + seed % 9, 1, 0);
            for (const int id : {Const::ActorID_Spell_Seer, Const::ActorID_Spell_Random})
                deck.push_back(makeShared<BattleCardItem>(id, 1, 0));
            for (int i = 0; i < 15; ++i)  // in four matches everything comes up
                deck.push_back(makeShared<BattleCardItem>(KindsTables::first_id + seed % 4 * 15 + i, 1, 0));
        }
        return match;
    });
}

TEST_F(HostileEvents, AreRefusedOrAppliedAlikeInTeams) {
    constexpr int ability_buff = 801, immune = 410;
    CoopTables tables;
    addSpells(tables);
    tables.actor(ability_buff, "LogicAbilityBuff", Const::ActorType_Artifact, 0, 100, 0);
    tables.actor(immune, "LogicSpell_Immune", Const::ActorType_Spell, 0, 100, 0);
    // The ids 4 and 5 are small enough for number() to draw them often, also as the last digit of
    // a custom event.
    for (const int id : {4, 5}) {
        auto& ability = tables.row<RefCoopPvEAbility>();
        ability.id = id;
        ability.type = id == 4 ? GameConst::MatchAbility::Type::artifact_buff_unit
                               : GameConst::MatchAbility::Type::spell_all_immune;
        ability.actor_id = id == 4 ? ability_buff : immune;
        ability.weight = 1;
    }
    tables.install();
    // The seed isn't used here: the matches start alike and differ only through the events.
    attack(300000, [](int) {
        auto match = std::make_unique<CoopMatch>();
        match->info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::coop_pvp);
        for (const auto& member : match->info->getMatchStartMembers())
            for (const int id : {ability_buff, immune, int{Const::ActorID_Spell_Random}})
                member->array_deck.push_back(makeShared<BattleCardItem>(id, 1, 0));
        return match;
    });
}

}  // namespace
}  // namespace tarnhold::support
