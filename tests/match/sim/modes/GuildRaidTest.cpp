/*
 * Plays a raid until the player's castle falls and checks the opponent's timetable of waves, boss
 * and spell, with the calls that announce them. The base class supplies the match and its
 * preparation; a test then starts it, steps to exact frames and counts what stands on the field.
 * The opponent's choices come from a random generator that one test copies to foretell them, and a
 * replay of the record must give the same states.
 */
#include <gtest/gtest.h>

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "support/GuildRaid.h"
#include "support/Replay.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

class GuildRaidTest : public testing::Test, protected support::GuildRaid {
protected:
    LogicMatchBrain_GuildHunting_AI& bossSide() { return room().ai_brain(); }
    int countOf(int ref_id) { return room().getField().getActorCountByRefID(Const::TeamType{1}, ref_id); }
};

TEST_F(GuildRaidTest, WavesBossesAndSpellsComeInTheirTimeUntilTheCastleFalls) {
    std::vector<int> announced, boss_levels;
    int warnings = 0;
    // Set before the start, because the first wave is announced by the time that start() returns.
    room().SetNextWaveEventListeners([&](int ref_id) { announced.push_back(ref_id); },
                                     [&](int level) { boss_levels.push_back(level); });
    room().SetAISpellWArningListeners([&] { ++warnings; });
    match.start();
    LogicMatchBrain& player = match.brain(0);
    EXPECT_EQ(player.getTownHallActor()->getCellPosition(), IntVector2(12, 3));
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(25));
    EXPECT_EQ(player.getCardDeck().getCards()[1]->getRefId(), TinyTables::archer);
    ASSERT_EQ(announced.size(), 1u);

    match.step(299);
    EXPECT_EQ(bossSide().getMana(), IntFloat::zero);
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(39));  // one every two seconds
    match.step(4);                                       // frame 301, then the command's way
    // As many whole units as 22 mana buy: at 4 mana that is five, with 2 left over.
    const int count = 22 / bossSide().getTrainingCost(announced[0]);
    EXPECT_EQ(countOf(announced[0]), count);

    match.step(250);  // a gap of thirty seconds, shortened by five
    EXPECT_EQ(countOf(boss), 1);
    EXPECT_EQ(room().getField().FindActor_ActorRefID(Const::TeamType{1}, boss)->getMatchCard()->getLevel(), 3);
    // The listener hears one more than the level of the card, 4 for 3.
    EXPECT_EQ(boss_levels, std::vector{4});
    EXPECT_EQ(warnings, 1);
    EXPECT_EQ(countOf(plague), 1);
    // 25 + 19: one mana at every twentieth frame from 20 to 380, and none at 400.
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(44));  // the income ended after forty seconds
    EXPECT_LT(room().remain_support_time(), 0);

    LogicActor& raider = match.spawn(TinyTables::fighter, 0, {});
    LogicActor& orc_castle = *bossSide().getTownHallActor();
    orc_castle.AddDamage(raider, IntFloat::fromInt(10000), Const::DamageType_Melee, false);
    room()
        .getField()
        .FindActor_ActorRefID(Const::TeamType{1}, boss)
        ->AddDamage(raider, IntFloat::fromInt(70), Const::DamageType_Melee, false);
    // The opponent's castle takes no harm, even from 10000, so the raid can't be won that way.
    EXPECT_EQ(orc_castle.getHpRatio(), IntFloat::one);
    for (int frames = 0; room().getMatchStatus() == LogicMatchConst::RoomStatus::start && frames < 6000; ++frames)
        match.step();
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    EXPECT_FALSE(room().isSuddenDeathMode());
    auto request = TcpMapPacket::create(15);
    room().buildMatchEndReq(*request, 0);
    // The 70 points are the damage done to the boss above; the raider may have added to them.
    EXPECT_GE(request->get<std::int32_t>("point"), 70);
}

TEST_F(GuildRaidTest, TheDrawSaysWhereTheSearchForACardBegins) {
    constexpr int cards[] = {TinyTables::fighter, TinyTables::flyer, TinyTables::archer};  // for 4, 5 and 6 mana
    match.start();
    for (int i = 0; i < 100; ++i) {
        // The number is drawn from a temporary copy. The generator itself doesn't move, so the
        // pick below draws the same number.
        const int draw = PrivateRandom(bossSide().getRandom()).Next(0, 100);
        const int first = draw < 30 ? 0 : draw < 80 ? 1 : 2;
        const int mana = 3 + i % 4;
        const auto picked = bossSide().GetNextPick(mana);
        if (mana == 3) {
            EXPECT_FALSE(picked);
            continue;
        }
        // The search goes on from the drawn card and wraps round. From the archer for 6, 5 mana
        // lead back to the fighter for 4.
        const int expected = first + 4 <= mana ? first : 0;
        EXPECT_EQ(picked->ref_id, cards[expected]) << draw << " with " << mana;
    }
}

TEST_F(GuildRaidTest, AReplayIsTheSameRaid) {
    const auto states = playToEnd(match, support::playHand);
    TinyMatch replay(GameConst::MatchType::guild_raid);
    // The replay needs the same preparation as the raid, and gets it before the record.
    prepare(replay);
    makeReplay(replay, match);
    EXPECT_EQ(playToEnd(replay), states);
    EXPECT_EQ(replay.room().getFrame(), room().getFrame());
}

TEST_F(GuildRaidTest, GivingUpLosesAndAMissingSlotIsNamed) {
    match.start().step(5);
    match.brain(0).getPlayEventMaker().sendSurrender();
    // A step for the call and two for the command's way.
    match.step(3);
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::Surrender);

    // This match hasn't gone through prepare(), so asking for its room throws.
    TinyMatch other(GameConst::MatchType::guild_raid);
    EXPECT_THROW(other.room(), NoObject);
}

}  // namespace
}  // namespace tarnhold
