/*
 * Checks what abilities do to a player and the team: how levels replace one another, how points
 * turn into picks and offers, and how spells and hero bonuses work. The fixture installs a small
 * ability table, starts a match of three members and works on the first one's brain and its
 * ability manager. Some tests call addAbility directly, which needs no pick; others send the event
 * a client would send, which is checked against the remaining picks or the abilities held. Spells
 * also need their card in the hand and end after a number of frames.
 */
#include "match/sim/brain/LogicMatchAbilityManager.h"

#include <gtest/gtest.h>

#include "match/actors/kinds/LogicHero.h"
#include "match/field/LogicField.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "net/wire/SyncMessages.h"
#include "refdata/modes/RefCoopPvE.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;
namespace Type = GameConst::MatchAbility::Type;

// Cheaper units in two levels, a stronger hero, and a spell that lasts; members 0 and 1 are a team.
class LogicMatchAbilityManagerTest : public testing::Test {
protected:
    static constexpr int discount = 11, discount2 = 12, strong_hero = 21, rage = 31, quick_spells = 41;

    struct Tables : TinyTables {
        Tables() {
            // The second level is added before the one it depends on, so its condition must be
            // found by id and not by the order of the rows.
            add(discount2, Type::training_cost_discount_tier2, 0.5f, discount);
            add(discount, Type::training_cost_discount_tier2, 0.25f);
            add(strong_hero, Type::artifact_buff_hero, 2);
            add(rage, Type::spell_rage, 0).actor_id = Const::ActorID_Coop_Spell_Rage;
            // The weight of 0 only keeps it out of offers; addAbility still accepts it.
            add(quick_spells, Type::spell_cool_time, 0.5f).weight = 0;  // never offered
            actor(Const::ActorID_Coop_Spell_Rage, "LogicSpell_Berserk", Const::ActorType_Spell, 0, 1, 0)
                .attack_cool_time = IntFloat::fromInt(10);
            // The spell lasts 1.05 seconds. At ten frames a second that is 10.5 frames, which
            // makes the rounding visible.
            params(Const::ActorID_Coop_Spell_Rage, {1.05f});
            config("coop.pve.ingame.accumlate.ability.max.count", 2);
            config("coop.pve.ingame.ability.point.max", 10);
            config("coop.pve.ingame.ability.max.show.count", 3);
            install();
        }
        // The row is returned so that a caller can change single fields before install(). A
        // condition makes it tier 2, none makes it tier 1.
        RefCoopPvEAbility& add(int id, int type, float param1, int condition = 0) {
            auto& made = row<RefCoopPvEAbility>();
            made.id = id;
            made.type = type;
            made.tier = condition == 0 ? 1 : 2;
            made.weight = 1;
            made.condition = condition;
            made.param1 = IntFloat(param1);
            return made;
        }
        void config(std::string_view name, float value) {
            auto& made = row<RefCoopPvEConfig>();
            // Settings are found by the hash of their name, so the names above must match the
            // expected ones letter for letter.
            made.id = hash31(name);
            made.value = value;
        }
    } tables;

    static TinyMatch::Members team() {
        TinyMatch::Members members{TinyMatch::member(0, 1), TinyMatch::member(1, 2), TinyMatch::member(2, 3)};
        // The comparison gives 0 or 1 as the team, so only the last member is on the other side.
        for (const auto& member : members) member->user_data->team_type = member == members.back();
        // Only member 0 has the spell in the deck; the mate gets its effect without having the
        // card.
        members[0]->array_deck.push_back(makeShared<BattleCardItem>(Const::ActorID_Coop_Spell_Rage, 1, 0));
        return members;
    }

    // The order of these members matters. The tables are installed first, then the match is made,
    // then start() runs while brain is bound, and abilities needs the started brain.
    TinyMatch match{GameConst::MatchType::ranked, 1000, team()};
    LogicMatchBrain& brain = match.start().brain(0);
    LogicMatchAbilityManager& abilities = *brain.getPlayerAbility();
};

TEST_F(LogicMatchAbilityManagerTest, LevelsReplaceOneAnother) {
    EXPECT_EQ(brain.addAbility(99), GameConst::CheckAbilityResult::not_found_ability);
    EXPECT_EQ(brain.addAbility(discount), 0);
    const auto held = abilities.getAbility(Type::training_cost_discount_tier2);
    EXPECT_EQ(brain.addAbility(discount2), 0);
    EXPECT_EQ(abilities.getAbilities().size(), 1u);
    // The object held is the same one as before with another id, so whoever keeps a pointer to it
    // sees the new level.
    EXPECT_EQ(abilities.getAbility(Type::training_cost_discount_tier2), held);
    EXPECT_EQ(held->getRefID(), discount2);
    // The second level counts alone: the rate is 1 - 0.5. Both together would give 0.25 or 0.375.
    EXPECT_EQ(brain.getTrainingCostDiscountRate(2), IntFloat::half);
    abilities.removeAbility_ID(discount2);
    // Removing the second level doesn't bring the first one back.
    EXPECT_EQ(brain.getTrainingCostDiscountRate(2), IntFloat::one);
}

TEST_F(LogicMatchAbilityManagerTest, TheGaugesOfSpellsFollowTheirShorterWait) {
    const auto card =
        brain.getCardDeck().AddDeck(0, makeShared<BattleCardItem>(Const::ActorID_Coop_Spell_Rage, 1, 0), false);
    auto& spell = dynamic_cast<LogicMatchCard_Spell&>(*card);
    // Ten seconds are 100 frames. The ability halves them, and a use after that starts the wait at
    // 50.
    EXPECT_EQ(spell.getCoolTime(), 100);
    brain.addAbility(quick_spells);
    spell.Use();
    EXPECT_EQ(spell.getCoolTime(), 50);
    EXPECT_EQ(spell.getRemainCoolTime(), 50);
}

TEST_F(LogicMatchAbilityManagerTest, ASpellWorksForTheWholeTeamAsLongAsItLasts) {
    EXPECT_EQ(brain.addAbility(rage), GameConst::CheckSpawnResult::card_is_null);  // not in the hand
    brain.UnlockCardNow(0, Const::ActorID_Coop_Spell_Rage);
    EXPECT_EQ(brain.addAbility(rage), 0);
    const LogicMatchAbilityManager& mate = *match.brain(1).getPlayerAbility();
    // The mate finds the spell only by asking for the team; getAbility looks at what the mate
    // holds, and the other side finds nothing.
    EXPECT_TRUE(mate.getAbility_Team(Type::spell_rage));
    EXPECT_FALSE(mate.getAbility(Type::spell_rage));
    EXPECT_FALSE(match.brain(2).getPlayerAbility()->findAbility(Type::spell_rage));
    match.step(10);  // 1.05 seconds are eleven frames
    EXPECT_TRUE(abilities.getAbility(Type::spell_rage));
    match.step();
    EXPECT_TRUE(abilities.getAbilities().empty());
    EXPECT_TRUE(mate.getAbilities().empty());
}

TEST_F(LogicMatchAbilityManagerTest, ASpellComesOnlyWhenItWasPicked) {
    brain.UnlockCardNow(0, Const::ActorID_Coop_Spell_Rage);
    // Sends the order first and counts afterwards, so the count includes what the order itself
    // did.
    const auto countAfterOrder = [&] {
        brain.ProcessSync_Event(
            PlayEvent::createReq(SyncConst::Event_SpawnActor, {int{Const::ActorID_Coop_Spell_Rage}, IntVector2()}));
        return match.room().getField().getActorCountByRefID(Const::TeamType{0}, Const::ActorID_Coop_Spell_Rage);
    };
    EXPECT_EQ(countAfterOrder(), 0);
    brain.addAbility(rage);
    // The pick and the order after it bring one spell between them, not two.
    EXPECT_EQ(countAfterOrder(), 1);
}

TEST_F(LogicMatchAbilityManagerTest, AStrongerHeroHasMoreHitPoints) {
    brain.addAbility(strong_hero);
    const LogicMatchCard_Hero& card = *brain.getHeroCard();
    // A param1 of 2 is added to one: 150 * (1 + 2) = 450.
    EXPECT_EQ(card.hp(), IntFloat::fromInt(450));
    EXPECT_EQ(brain.SpawnHero({}, card.hp())->getHpMax(), IntFloat::fromInt(450));
}

TEST_F(LogicMatchAbilityManagerTest, AWoundedHeroWhoBecomesStrongerKeepsItsShareOfHitPoints) {
    const LogicActor& hero = *brain.SpawnHero({}, IntFloat::fromInt(75));
    brain.addAbility(strong_hero);
    EXPECT_EQ(hero.getHpMax(), IntFloat::fromInt(450));
    // 75 of 150 is one half, and half of 450 is 225. The card follows the hero only with the next
    // step, which is why one comes before the last check.
    EXPECT_EQ(hero.getHp(), IntFloat::fromInt(225));
    match.step();
    EXPECT_EQ(brain.getHeroCard()->hp(), hero.getHp());
}

TEST_F(LogicMatchAbilityManagerTest, NobodyPicksALevelBeforeTheOneBelow) {
    namespace Custom = GameConst::SyncEventCustom;
    // Returns the picks that are left, so an unchanged number means that the pick was refused and
    // cost nothing.
    const auto pick = [&](int id) {
        brain.ProcessSync_Event(PlayEvent::createReq(SyncConst::Event_Custom,
                                                     {Custom::makeParamIValue(Custom::Type::select_ability_end, id)}));
        return abilities.getRemainSelectCount();
    };
    abilities.addRemainSelectCount(2);
    // The second level is refused while the first isn't held. It goes through as the last pick,
    // once the first is there.
    EXPECT_EQ(pick(discount2), 2);
    EXPECT_EQ(pick(discount), 1);
    EXPECT_EQ(pick(discount), 1);  // a second one was on its way
    EXPECT_EQ(pick(discount2), 0);
}

TEST_F(LogicMatchAbilityManagerTest, PointsAddUpToPicksFromAnOffer) {
    EXPECT_FALSE(brain.addAbilityPoint(4));
    EXPECT_FALSE(brain.addAbilityPoint(4));
    // 4 + 4 + 4 = 12 reaches the 10 needed, and the 2 left over count towards the next pick.
    EXPECT_TRUE(brain.addAbilityPoint(4));
    EXPECT_EQ(abilities.getCurrentAbilityPoint(), 2);
    for (int i = 0; i < 3; ++i) brain.startSelectAbility();
    // Picks pile up to the configured 2 only, so the third start adds none.
    EXPECT_EQ(abilities.getRemainSelectCount(), 2);

    // Holding the first level takes it out of the offers and lets the second one in.
    brain.addAbility(discount);
    const std::uint64_t generator = brain.getRandom().stateHash();
    for (int i = 0; i < 3; ++i) {
        std::vector<int> offer;
        for (const auto& row : abilities.getSelectableAbilityList()) offer.push_back(row->id);
        // The offer comes in random order, so it is sorted before the comparison.
        std::ranges::sort(offer);
        EXPECT_EQ(offer, (std::vector{discount2, strong_hero, rage}));
    }
    // Only spells are shown more than three times. The match's own generator isn't touched by what one client shows.
    EXPECT_EQ(abilities.getSelectableAbilityList().size(), 1u);
    EXPECT_EQ(brain.getRandom().stateHash(), generator);
}

}  // namespace
}  // namespace tarnhold
