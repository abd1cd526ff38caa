/*
 * Checks how unlock times, runes, a relic and confirmed events change the cards of a deck, in a
 * tiny match run on tables made up here. The fixture installs its tables, gives both members four
 * more spells and a rune, and only then starts the match, so that the brains begin with them. The
 * tests act on member 0 and count in frames, ten to the second.
 */
#include <gtest/gtest.h>

#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "net/wire/SyncMessages.h"
#include "refdata/battle/RefRune.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

class LogicMatchCardTest : public testing::Test {
protected:
    static constexpr int bolt = 400, frost = 401;

    // Gives the spells a price of 3 and a cooldown of 30 seconds for the Seer and 10 for the
    // others. Members are built in the order of their declaration, so these rows are installed
    // before match is created.
    struct Tables : TinyTables {
        Tables() {
            for (const int id : {bolt, frost, int{Const::ActorID_Spell_Seer}, int{Const::ActorID_Spell_Random}}) {
                RefActor& spell = actor(id, "LogicSpell_MagicBullet", Const::ActorType_Spell, 3, 1, 1);
                spell.attack_cool_time = IntFloat::fromInt(id == Const::ActorID_Spell_Seer ? 30 : 10);
                // Two seconds are 20 steps, the wait that the Seer test counts out.
                spell.unlock_time = 2;
            }
            rune(40060, -0.1f);  // spells cool down faster,
            rune(40040, -2);     // the Seer by two seconds,
            rune(50050, -0.2f);  // and they are cheaper;
            rune(30010, 0.5f);   // the hero endures more
            install();
        }
        void rune(int id, float param1) {
            auto& option = row<RefRuneOption>();
            option.rune_option_id = id;
            option.param1 = param1;
        }
    } tables;
    TinyMatch match;

    void SetUp() override {
        for (const auto& member : match.info->getMatchStartMembers()) {
            for (const int id : {bolt, frost, int{Const::ActorID_Spell_Seer}, int{Const::ActorID_Spell_Random}})
                member->array_deck.push_back(makeShared<BattleCardItem>(id, 1, 0));
            auto rune = makeShared<BattleRuneData>();
            rune->rune_id = 1;
            rune->main_option_id = 40060;
            rune->additional_option_id = "40040,50050,30010";
            member->array_rune.push_back(rune);
        }
        match.start();
    }
    LogicMatchCardDeck& deck() { return match.brain(0).getCardDeck(); }
    // The cast to a reference throws if the card found is of another class.
    LogicMatchCard_Spell& spell(int id) { return dynamic_cast<LogicMatchCard_Spell&>(*deck().FindCard(id)); }
};

TEST_F(LogicMatchCardTest, TheSeerWaitsInTheDefaultSlotAndCountsNowhere) {
    const auto seer = deck().FindCard(Const::ActorID_Spell_Seer);
    EXPECT_EQ(seer->getIndex(), 6);
    // The Seer is waiting for its unlock here, yet neither this count nor that of the unlocked
    // cards below includes it.
    EXPECT_EQ(deck().getUnlockingCount(), 0);
    match.step(19);
    EXPECT_TRUE(seer->isLock());
    match.step();
    EXPECT_FALSE(seer->isLock());
    EXPECT_EQ(deck().getUnlockedCount(), 0);
    // The Seer holds slot 6, so the bolt is turned away.
    EXPECT_FALSE(deck().AddDeck(6, match.brain(0).FindBattleCardItem(bolt), false));
}

TEST_F(LogicMatchCardTest, RunesShortenCooldownsAndPrices) {
    match.brain(0).UnlockCardNow(0, bolt);
    match.step(21);
    spell(bolt).Use();
    // 10 seconds less a tenth are 9, or 90 frames.
    EXPECT_EQ(spell(bolt).getRemainCoolTime(), 90);
    EXPECT_EQ(spell(bolt).getTrainingCost(), 2);  // 2.4 cut off
    spell(Const::ActorID_Spell_Seer).Use();
    // 30 seconds less 2 are 280 frames. The tenth of rune 40060 is not taken off as well, which
    // would leave 250 or 252.
    EXPECT_EQ(spell(Const::ActorID_Spell_Seer).getRemainCoolTime(), 280);
    match.step(90);
    EXPECT_TRUE(spell(bolt).CanUse());
    EXPECT_FALSE(spell(Const::ActorID_Spell_Seer).CanUse());
}

TEST_F(LogicMatchCardTest, TheRandomSpellStandsForWhatTheConfirmedEventSays) {
    LogicMatchBrain& brain = match.brain(0);
    brain.UnlockCardNow(0, Const::ActorID_Spell_Random);
    const auto request = brain.getPlayEventReqContainer().flush();
    ASSERT_TRUE(request);
    // The parameter holds the id times ten, as confirm() builds it below.
    const int drawn = request->event_list.at(0)->param_i / 10;
    EXPECT_TRUE(drawn == bolt || drawn == frost);
    const auto card = deck().FindCard(Const::ActorID_Spell_Random);
    // The draw alone changes nothing: until it is confirmed, the card stands for itself.
    EXPECT_EQ(card->getRefActor()->id, Const::ActorID_Spell_Random);

    // Hands the event straight to the brain and answers the id that the card stands for
    // afterwards.
    auto confirm = [&](int spell_id) {
        brain.ProcessSync_Event(PlayEvent::createReq(SyncConst::Event_Changed_RandomSpell, {spell_id * 10}));
        return card->getRefActor()->id;
    };
    EXPECT_NE(confirm(drawn == bolt ? frost : bolt), drawn == bolt ? frost : bolt);  // not what was drawn
    EXPECT_EQ(confirm(drawn), drawn);
    EXPECT_EQ(confirm(TinyTables::castle), drawn);  // no spell: refused
    EXPECT_EQ(confirm(77777), drawn);
    // Only the actor behind the card is exchanged. Its own id stays, and the deck watcher below
    // goes by that one.
    EXPECT_EQ(card->getRefId(), Const::ActorID_Spell_Random);

    // What it casts gives away this card, not the one of that spell.
    const LogicMatchOpponentDeckWatcher& seen = match.room().getTeam(0).getDeckWatcher();
    ASSERT_FALSE(seen.isRevealed(0, Const::ActorID_Spell_Random));
    brain.SpawnCard(card, {});
    match.step();
    EXPECT_TRUE(seen.isRevealed(0, Const::ActorID_Spell_Random));
    EXPECT_FALSE(seen.isRevealed(0, drawn));
}

TEST_F(LogicMatchCardTest, AWaitingHeroHasWhatRunesRelicsAndTiersGiveIt) {
    LogicMatchBrain& brain = match.brain(0);
    LogicMatchCard_Hero& hero = *brain.getHeroCard();
    EXPECT_EQ(hero.hp(), IntFloat::fromInt(225));
    LogicActor& relic = match.spawn(TinyTables::fighter, 0, {});  // its first number is 1
    hero.SetArousal(relic.getMatchCard()->getRefActor(), &relic);
    brain.SetCurrentTier(2);
    hero.OnTownHallUpgraded();
    // This is 1.5 more than before: the relic's 1 is raised by the half of rune 30010 too.
    EXPECT_EQ(hero.hp(), IntFloat(226.5));
    const LogicActor& actor = *brain.SpawnHero({}, hero.hp());
    EXPECT_EQ(actor.getHp(), IntFloat(226.5));
    EXPECT_EQ(actor.getHpMax(), IntFloat(226.5));
}

TEST_F(LogicMatchCardTest, AFullSkillRechargesFromItsUse) {
    // This skill is moved on by its own doStep() alone; the match does not run here.
    LogicMatchHeroSkill skill(match.brain(0), TinyTables::hero, Const::HeroSkillType_Active);
    auto step = [&](int frames) {
        for (int i = 0; i < frames; ++i) skill.doStep();
    };
    skill.SetAddictiveStack(1);
    step(20);  // one second each
    EXPECT_EQ(skill.getStackCount(), 2);
    skill.UseSkill();
    step(5);
    skill.UseSkill();  // leaves the running countdown alone
    EXPECT_EQ(skill.canUse(), GameConst::CheckControlHeroResult::cool_time);
    step(5);
    EXPECT_EQ(skill.getStackCount(), 1);
    // The first charge is back after 5 + 5 frames, and a full countdown of 10 begins for the
    // second.
    EXPECT_EQ(skill.getRemainCoolTime(), 10);
    // Taken as frames, -5 would leave 5 of the 10 and the count at 1. It reaches further and
    // completes the charge at once.
    skill.CoolTimeChangeDelta(-5);
    EXPECT_EQ(skill.getStackCount(), 2);
}

}  // namespace
}  // namespace tarnhold
