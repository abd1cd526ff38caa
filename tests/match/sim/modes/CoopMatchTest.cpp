/*
 * Plays matches of two allied players against a scripted opponent, frame by frame, and checks when
 * waves come, what they consist of and how the match ends. The fixture holds the tables and an
 * optional match: a test changes table rows first, then makes and starts the match, waits for a
 * wave and compares frame numbers, at ten frames a second. Teams are 0 for the players and 1 for
 * the opponent, but brains are numbered by member, which makes the opponent brain 2. One test
 * plays the server itself, and another repeats a finished match from its record.
 */
#include "support/CoopMatch.h"

#include <gtest/gtest.h>

#include <set>
#include <tuple>

#include "core/math/Random.h"
#include "match/actors/kinds/castles/LogicTownHall_Co_op_AI.h"
#include "match/ai/coop/LogicMatchBrain_Coop2_AI.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/cards/LogicMatchCardDeck_Coop_Pve.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "net/wire/MatchLink.h"
#include "net/wire/SyncMessages.h"
#include "support/BrainState.h"
#include "support/Replay.h"

namespace tarnhold {
namespace {

using support::BrainState;
using support::CoopMatch;
using support::CoopTables;
namespace RoomStatus = LogicMatchConst::RoomStatus;

class CoopMatchTest : public testing::Test {
protected:
    // The tables go in before the match is made. Tests that need other members or a connection
    // don't call this; they repeat the two steps with their own changes in between.
    void start() {
        tables.install();
        match.emplace().start();
    }
    // Waves in which nobody comes.
    void sendNobody() {
        // A wave without mana can't buy units. The boss comes on top of what mana buys, so it
        // needs a ban of its own.
        for (RefCoopPvEWave* wave : tables.waves) wave->ai_mana = 0;
        (*tables.cards.find(CoopTables::boss))->ai_ban = true;
    }
    // Throws std::bad_cast if team 1 has another kind of castle.
    LogicTownHall_Co_op_AI& orcCastle() { return dynamic_cast<LogicTownHall_Co_op_AI&>(match->castle(1)); }
    // The castle is in the list as well, hence one less. It must be there: with an empty list the
    // unsigned result would wrap round to a huge number.
    std::size_t armyOf(int team_type) { return match->room().getField().getActorList(team_type).size() - 1; }

    CoopTables tables;
    // Declared after the tables, so it is destroyed before them.
    std::optional<CoopMatch> match;
};

TEST_F(CoopMatchTest, WavesFollowOneAnotherUntilNoneIsLeft) {
    sendNobody();
    start();
    struct Begin {
        int frame, pause, level;
    };
    // A pause of two seconds, three more for a boss, four more when players choose an ability; ten seconds; and the two
    // frames of the request.
    const Begin expected[] = {{53, 20, 0},  {174, 50, 0}, {325, 60, 0}, {486, 20, 1},
                              {607, 60, 1}, {768, 20, 1}, {889, 60, 2}};
    int wave = 0;
    // From one beginning to the next it takes the pause, a hundred frames and one more: 53 + 20 +
    // 101 = 174, then 174 + 50 + 101 = 325.
    for (const Begin& begin : expected) {
        EXPECT_EQ(match->awaitWave(++wave), begin.frame) << wave;
        // The frame in which the wave began has already taken one off the pause, while the hundred
        // frames haven't started to run.
        EXPECT_EQ(match->coop().getWaitDelayFrame(), begin.pause - 1) << wave;
        EXPECT_EQ(match->coop().getNextWaveRemainFrame(), 100);
        EXPECT_EQ(match->coop().getAiModeLevel(), begin.level) << wave;
    }
    // There is no eighth wave, so this wait ends with the match.
    match->awaitWave(8);
    // An eighth wave would have begun at 889 + 60 + 101 = 1050. The end comes at 1048, without the
    // two frames of a request.
    EXPECT_EQ(match->room().getFrame(), 889 + 159);
    // Holding out to the last wave is a draw; -1 means that no team has won.
    EXPECT_EQ(match->room().getWinnerTeamType(), -1);
    EXPECT_EQ(match->room().getMatchEndReason(), GameConst::MatchEndReason::Draw);
    TcpMapPacket report;
    match->room().buildMatchEndReq(report, 0);
    // The report names the last wave that came, not the one that was awaited.
    EXPECT_EQ(report.get<int>("coop_pve_wave"), 7);
}

// A server that confirms what the client asks for.
struct Server : MatchLink {
    bool isConnected() const override { return true; }
    void sendMsg(const Shared<TcpMessage>& message) override {
        // A message of another kind would make this cast throw.
        const auto& request = dynamic_cast<const SyncReq&>(*message);
        const auto member = makeShared<SyncFrameMember>(request.member_id);
        const auto frame = member->frame_list.emplace_back(makeShared<SyncFrame>());
        // Confirmed for two frames later, the same delay that the expected frames of the test
        // above include.
        frame->frame = request.frame + 2;
        frame->event_list = request.event_list;
        asked.push_back(member);
    }
    // Answers wait here until the test delivers them, so the test decides when the players are
    // away.
    std::vector<Shared<SyncFrameMember>> asked;
};

TEST_F(CoopMatchTest, AWaveThatWasDueWhileBothPlayersWereAwayIsAskedForAgain) {
    sendNobody();
    tables.install();
    const auto server = makeShared<Server>();
    // The worker type and the connection are set after the match is made and before it starts.
    match.emplace().info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::coop_pvp);
    match->info->setTcpClient(server);
    match->start();
    LogicMatchRoomSyncWorker& worker = match->room().getSyncWorker();

    // Before the last one the other castle falls, which skips a wave.
    for (const int wave : {1, 2, 4}) {
        const int before = match->coop().getWaveSequence();
        // The first wave is due at a fixed frame. A later one is due after the rest of the pause,
        // the hundred frames and one more.
        int due = wave == 1 ? 50 : match->room().getFrame() + match->coop().getWaitDelayFrame() + 101;
        if (wave == 4) {
            orcCastle().AddDamage(match->castle(0), IntFloat::fromInt(2000), Const::DamageType_Melee, false);
            // The fall of the castle puts the due time off by thirty frames.
            due += 30;
        }
        // An answer without events that reaches ten frames past the due time: the room can run
        // that far, but nothing in it confirms the wave.
        TcpMapPacket missed;
        missed.put("frame", due + 10);
        missed.put("member_sync_list", Value::of(std::vector<Shared<SyncFrameMember>>()));
        worker.onReconnectAck(missed);
        match->step(due + 10 - match->room().getFrame());
        EXPECT_EQ(match->coop().getWaveSequence(), before);
        // The countdown has run out, yet the sequence hasn't moved. A wave begins with its
        // confirmed event, not with the clock.
        EXPECT_EQ(match->coop().getNextWaveRemainFrame(), 0);

        // The limit on frames ends the loop if the wave is not asked for again.
        while (match->coop().getWaveSequence() < wave && match->room().getFrame() < due + 200) {
            SyncAck ack;
            ack.frame = match->room().getFrame() + 1;
            // The exchange empties the list, so a request is delivered once.
            ack.members = std::exchange(server->asked, {});
            worker.dispatchSyncAck(ack);
            match->step();
        }
        EXPECT_EQ(match->coop().getWaveSequence(), wave);
        // The request is repeated about ten seconds after the due time; the margin leaves room for
        // its way.
        EXPECT_NEAR(match->room().getFrame(), due + 100, 5);
    }
}

TEST_F(CoopMatchTest, PlayersLoseWithTheCastleThatTheyShare) {
    for (RefCoopPvEWave* wave : tables.waves) wave->ai_mana = 20;
    // How many waves the players survive depends on random draws, so the seed is fixed before the
    // match is made.
    Random::seed(1);
    start();
    // Both brains hold the very same actor, not two equal castles.
    EXPECT_EQ(match->brain(0).getTownHallActor(), match->brain(1).getTownHallActor());
    const auto hashes = support::playToEnd(*match, CoopMatch::commandAll);
    EXPECT_GT(match->coop().getWaveSequence(), 3);
    EXPECT_EQ(match->room().getWinnerTeamType(), 1);
    EXPECT_EQ(match->room().getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);
    EXPECT_GT(match->brain(0).getAbilityParam1(GameConst::MatchAbility::Type::artifact_buff_hero), IntFloat::zero);

    // The replay takes its events from the finished match and gets no command function. Equal
    // results mean that the record is enough to repeat the match.
    CoopMatch replay;
    support::makeReplay(replay, *match);
    EXPECT_EQ(support::playToEnd(replay), hashes);
}

TEST_F(CoopMatchTest, TheSharedCastleLeavesEachMemberTheirLevel) {
    tables.install();
    CoopMatch::Members members = CoopMatch::coopMembers();
    // The deck must hold a castle, because the result of the search is dereferenced. The item is
    // shared with the deck, so a level set through it changes the member's deck.
    const auto castleOf = [&](int member) {
        return *std::ranges::find(members[member]->array_deck, Const::ActorID_TownHall,
                                  [](const auto& item) { return item->ref_id; });
    };
    castleOf(0)->level = 0;
    castleOf(1)->level = 2;
    match.emplace(members).start();
    // Levels 0 and 2 give the shared castle level 1, halfway between them.
    EXPECT_EQ(match->brain(0).getTownHallActor()->getMatchCard()->getBattleCardItem()->level, 1);
    // The shared level must not be written into the members' own items: the log still has the
    // first member's deck, and the castle in it is still at level 0.
    EXPECT_EQ(MatchLog::Create(match->room())->members[0]->deck_list, members[0]->array_deck);
    EXPECT_EQ(castleOf(0)->level, 0);
}

TEST_F(CoopMatchTest, ThePartnerMayBeAComputer) {
    tables.install();
    CoopMatch::Members members = CoopMatch::coopMembers();
    // Set before the match is made, since this id decides which kind of brain the member gets.
    members[1]->client_id = Const::AI_Client_ID;
    match.emplace(members).start();
    match->awaitWave(2);
    EXPECT_TRUE(dynamic_cast<LogicMatchBrain_Coop2_AI*>(&match->brain(1)));
    EXPECT_TRUE(match->brain(1).getCardDeck().getViewCards().at(1));
    // A computer as partner doesn't move the opponent, who is still brain 2.
    EXPECT_EQ(&match->opponent(), &match->brain(2));
}

TEST_F(CoopMatchTest, TheFallOfTheOtherCastleSkipsWaves) {
    start();
    match->awaitWave(1);
    match->step(30);
    match->spawn(CoopTables::fighter, 0, {});
    // The fighter was spawned just now, so it is the last in its team's list.
    LogicActor& killer = *match->room().getField().getActorList(0).back();
    ASSERT_GT(armyOf(1), 0u);
    EXPECT_EQ(orcCastle().getHpMax(), IntFloat::fromInt(1000));
    orcCastle().AddDamage(killer, IntFloat::fromInt(2000), Const::DamageType_Melee, false);
    // A castle that has fallen takes no further damage, and the call says so with false.
    EXPECT_EQ(orcCastle().AddDamage(killer, IntFloat::one, Const::DamageType_Melee, false), false);

    EXPECT_TRUE(match->coop().isProcessingSkip());
    EXPECT_FALSE(orcCastle().canPick());
    match->step(2);
    match->spawn(CoopTables::fighter, 1, {});  // too late
    match->step(27);
    // After 29 frames both armies are gone, the killer and the latecomer included.
    EXPECT_EQ(armyOf(0) + armyOf(1), 0u);

    // To the next wave of a new tier; two waves are skipped.
    for (const int player : {0, 1}) BrainState::mana(match->brain(player)) = {};
    match->awaitWave(4);
    match->step();
    EXPECT_EQ(match->coop().getWaveSequence(), 4);
    // The mana was set to zero before the wait, so what is found here came in during the skip.
    for (const int player : {0, 1}) EXPECT_GE(match->brain(player).getMana(), IntFloat::fromInt(5 + 2));

    // Meanwhile it is built up again.
    const int frames = orcCastle().getUpgradeRemainFrame();
    EXPECT_EQ(frames, 100 + 19);
    // Until the countdown is over the castle has its old tier and can't be picked. Then it stands
    // at tier 2, with 1500 hit points where it had 1000.
    EXPECT_EQ(orcCastle().GetCurrentTier(), 1);
    EXPECT_FALSE(orcCastle().canPick());
    match->step(frames);
    EXPECT_EQ(orcCastle().GetCurrentTier(), 2);
    EXPECT_EQ(orcCastle().getHp(), IntFloat::fromInt(1500));
    // Unlike the castle of the players, this one doesn't end the match when it falls.
    EXPECT_EQ(match->room().getMatchStatus(), RoomStatus::start);
}

TEST_F(CoopMatchTest, ACastleThatFallsAtTheEndOfAWaveBringsTheNextOneOnce) {
    start();
    match->awaitWave(1);
    while (match->coop().isWaitTime() || match->coop().getNextWaveRemainFrame() > 1) match->step();
    // One frame is left of the wave, so the regular next wave and the skip are due almost
    // together.
    match->spawn(CoopTables::fighter, 0, {});
    LogicActor& killer = *match->room().getField().getActorList(0).back();
    orcCastle().AddDamage(killer, IntFloat::fromInt(2000), Const::DamageType_Melee, false);
    match->awaitWave(4);
    // If the wave were started a second time, the pause would be set anew. Ten frames must take
    // exactly ten off it.
    const int pause = match->coop().getWaitDelayFrame();
    match->step(10);
    EXPECT_EQ(match->coop().getWaitDelayFrame(), pause - 10);
}

TEST_F(CoopMatchTest, ABossWhoIsSentHomeMakesRoomForTheNext) {
    RefActor& gorgon = tables.actor(CoopTables::boss + 1, "LogicMedusa", Const::ActorType_Character, 10, 300, 30);
    gorgon.role_type = Const::ActorRoleType_Coop_Boss;
    tables.params(gorgon.id, {0, 0, 0, 0, 1});
    (*tables.cards.find(CoopTables::boss))->ai_wave_max = 1;
    // This bans the boss too, so the ban is lifted again after the call and not before it.
    sendNobody();
    (*tables.cards.find(CoopTables::boss))->ai_ban = false;
    start();
    match->awaitWave(1);
    EXPECT_EQ(match->coop().getBossID(), CoopTables::boss);
    auto& boss = match->spawn<LogicCharacter>(gorgon.id, 2, {});
    const auto first = match->brain(0).getCardDeck().FindCard_FromViewIndex(0);
    // The player's first card is locked while the second boss is on the field. When that boss is
    // sent home the lock goes, and no boss is named any more.
    EXPECT_TRUE(first->isLock_Mode());
    while (boss.isDeploying()) match->step();
    boss.StartCommand_Return(1);
    match->step();
    EXPECT_FALSE(first->isLock_Mode());
    EXPECT_EQ(match->coop().getBossID(), -1);
}

TEST_F(CoopMatchTest, ATowerThatASkippedWaveTakesOffGivesItsBuilderBackOnce) {
    RefActor& tower =
        tables.actor(Const::ActorID_TowerofDoom, "LogicTowerOfDoom", Const::ActorType_Building, 5, 100, 9);
    tower.domination_type = Const::DominationType_DefenseTower;
    tower.training_time = IntFloat::two;
    sendNobody();
    start();
    LogicMatchBrain& player = match->brain(0);
    const int builders = player.getBuilderRemain();
    // The tower is erased directly, so no castle has to fall. Its builder isn't free at once but
    // returns within the next forty frames; if he were given back twice, the count would be
    // builders + 1.
    match->spawn(tower.id, 0, Vector2::fromInts(12, 10)).ForceErase();
    EXPECT_EQ(player.getBuilderRemain(), builders - 1);
    match->step(40);
    EXPECT_EQ(player.getBuilderRemain(), builders);
}

using Group = std::tuple<int, int, int, int, int>;  // unit, count, place, partition, frames to wait

// Turns the plan into tuples, which can be sorted and compared as a whole.
std::vector<Group> groupsOf(const LogicMatchBrain_Coop_Pve_Re::SpawnPlan& plan) {
    std::vector<Group> groups;
    for (const SpawnActorInfo& info : plan)
        groups.emplace_back(info.ref_id, info.count, info.pos_index, info.partition_index, info.remain_spawn_frame);
    return groups;
}

TEST_F(CoopMatchTest, TheScriptPlansGroupsThatItsManaPays) {
    // With 4 as its first wave the flyer can't be drawn for wave 1. The combination in wave 2
    // brings it all the same.
    constexpr int fighter = CoopTables::fighter, archer = CoopTables::archer, flyer = CoopTables::flyer;
    (*tables.cards.find(flyer))->ai_wave_min = 4;
    tables.waves[1]->ai_mana = 40;
    tables.cards.find(fighter)[0]->ai_mana_max = 30;
    start();
    match->awaitWave(1);

    // 30 mana for each group, 12 for each partition, and a boss behind them.
    std::vector<Group> groups = groupsOf(match->opponent().getReserveActorList());
    // Chance decides which unit is planned first, so the places are read off before the sorting
    // below loses that order.
    const int left = std::get<0>(groups.at(0)) == fighter ? 0 : 1, right = 1 - left;
    std::ranges::sort(groups);
    // The counts fit a price of 4 for a fighter and 6 for an archer. Two partitions of 12 hold
    // three fighters or two archers, and the 6 that are left of 30 hold one of either.
    EXPECT_EQ(groups, (std::vector<Group>{{fighter, 1, left, 2, 40},
                                          {fighter, 3, left, 0, 0},
                                          {fighter, 3, left, 1, 20},
                                          {archer, 1, right, 2, 40},
                                          {archer, 2, right, 0, 0},
                                          {archer, 2, right, 1, 20},
                                          {CoopTables::boss, 1, 2, 0, 15}}));

    // Both groups of a combination wave take half of half the mana, and not the same sub-wave.
    match->awaitWave(2);
    // Of 40 mana, half is 20, and half of that leaves 10 for a group.
    groups = groupsOf(match->opponent().getReserveActorList());
    // Both groups are indexed below, so another number has to stop the test here.
    ASSERT_EQ(groups.size(), 2u);
    std::ranges::sort(groups);
    EXPECT_EQ(std::get<0>(groups[0]), fighter);
    EXPECT_EQ(std::get<4>(groups[0]), 10);
    EXPECT_EQ(std::get<0>(groups[1]), flyer);
    EXPECT_EQ(std::get<4>(groups[1]), 20);

    // Units of a group come one by one.
    match->step(3);
    const auto countFighters = [&] {
        return match->room().getField().getActorCountByRefID(Const::TeamType{1}, fighter);
    };
    const int fighters = countFighters();
    match->step(5);
    EXPECT_EQ(countFighters(), fighters + 1);
}

// The hand's two cards, and the two that wait.
std::vector<int> orderOf(const LogicMatchBrain& player) {
    // A place without a card stays 0 and so shows up in a comparison.
    std::vector<int> order(4);
    for (const auto& card : player.getCardDeck().getCards())
        if (card && card->getViewIndex() < 4) order.at(card->getViewIndex()) = card->getRefId();
    return order;
}

TEST_F(CoopMatchTest, PlayedCardsGoBehindThoseThatWait) {
    sendNobody();
    tables.cards.find(CoopTables::fighter)[0]->spawn_count = 3;
    start();
    LogicMatchBrain& player = match->brain(0);
    match->step(3);
    std::vector<int> order = orderOf(player);
    // The cards are shuffled. The test checks which ones are there and then works with the order
    // that it finds.
    EXPECT_EQ(std::set(order.begin(), order.end()),
              (std::set{CoopTables::tower, CoopTables::fighter, CoopTables::archer, CoopTables::flyer}));
    const auto waiting = player.getCardDeck().FindCard(order[2]);
    // Place 2 is the first one behind the hand of two, so this card can't be played yet.
    EXPECT_EQ(player.canSpawnCard(waiting), GameConst::CheckSpawnResult::coop_wating_card);

    const auto play = [&](int card) {
        const IntVector2 place = card == CoopTables::tower ? IntVector2(12, 6) : IntVector2(0, -500);
        // Handed straight to the brain, the event takes effect without the two frames of a
        // request.
        player.ProcessSync_Event(PlayEvent::createReq(SyncConst::Event_SpawnActor, {card, place}));
    };
    // Both at once: each makes room for another one.
    BrainState::mana(player) = IntFloat::fromInt(60);
    // The third card takes the first place and the played one goes to the end: 2, 1, 3, 0. The
    // second play does the same with the fourth card: 2, 3, 0, 1.
    play(order[0]);
    play(order[1]);
    EXPECT_EQ(orderOf(player), (std::vector{order[2], order[3], order[0], order[1]}));
    EXPECT_EQ(player.getCardDeck().getViewCards().size(), 2u);

    BrainState::mana(player) = IntFloat::fromInt(60);
    const auto countFighters = [&] {
        return match->room().getField().getActorCountByRefID(Const::TeamType{0}, CoopTables::fighter);
    };
    // The fighter may have been one of the first two. If not, it is in the hand by now, and the
    // mana has been filled up again to pay for it.
    if (countFighters() == 0) {
        play(order[2]);
        play(order[3]);
    }
    EXPECT_EQ(countFighters(), 1);  // of three that cost 3 each
    // The counts fit a unit every three frames: the second is there after five frames, the third
    // after six.
    match->step(5);
    EXPECT_EQ(countFighters(), 2);
    match->step();
    EXPECT_EQ(countFighters(), 3);
}

// Places may come from other clients.
TEST_F(CoopMatchTest, OnlyCardsThatExistAreMoved) {
    sendNobody();
    start();
    match->step(3);
    LogicMatchCardDeck& deck = match->brain(0).getCardDeck();
    // Undoes the shuffle, so that the card in slot n has place n.
    for (const int slot : {0, 1, 2, 3}) deck.changeCardViewIndex(slot, *deck.getCards()[slot]);
    const auto idAt = [&](int slot) { return deck.getCards()[slot]->getRefId(); };

    deck.changeViewIndex(1, 3, -1);  // both change places
    EXPECT_EQ(orderOf(match->brain(0)), (std::vector{idAt(0), idAt(3), idAt(2), idAt(1)}));
    // Place 3 is behind the hand, so the card that went there is locked, and the one that came
    // forward is free.
    EXPECT_TRUE(deck.getCards()[1]->isLock_Mode());
    EXPECT_FALSE(deck.getCards()[3]->isLock_Mode());
    deck.changeViewIndex(-7, 1, 1);  // one moves; there is no other
    // Together with the call before, this puts cards 1 and 3 back, although the first argument
    // names no place.
    deck.changeViewIndex(LogicMatchCardDeck::no_view_index, 3, 3);
    // Numbers below zero or far too large must leave the order as it is.
    for (const int slot : {-1, 5, 99, 1 << 30}) deck.changeViewIndex(0, slot, 2);
    EXPECT_EQ(orderOf(match->brain(0)), (std::vector{idAt(0), idAt(1), idAt(2), idAt(3)}));
}

}  // namespace
}  // namespace tarnhold
