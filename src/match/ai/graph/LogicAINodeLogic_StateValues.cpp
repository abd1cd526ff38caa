// What the conditions of a graph can ask about the match.
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildMine.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"

namespace tarnhold {
namespace {

// A deck without a matching spell reports 10 seconds of cooldown rather than 0, so a condition
// doesn't take a missing spell for a ready one. The ratio of 0.7 matters only where mana in hand
// is added to the army.
constexpr float no_spell_seconds = 10, fit_hero_hp_ratio = 0.7f;
// The window includes its edge: at frame 200 an emotion of frame 150 still counts, one of frame
// 149 doesn't.
constexpr int emotion_frames = 50;

// One of the two players, as a bot's graph sees them.
class PlayerValues {
public:
    // Keeps only a pointer and a reference and computes nothing yet. Both must outlive the object,
    // which GetGameStateValue makes anew for each question.
    PlayerValues(Ptr<LogicMatchBrain> brain, const LogicAIManager& tuning) : _brain(brain), _tuning(tuning) {}

    LogicMatchBrain* operator->() const { return &*_brain; }
    const LogicMatchCardDeck& deck() const { return _brain->getCardDeck(); }

    // Cards.
    int registeredCards() const { return ai::unlockCount(deck()); }
    // The test can take its card for granted, because empty slots are sorted out before it runs.
    template <class Test>
    int cardsThat(Test fits) const {
        // The conversion to int matters: sumOf adds up in the type that the lambda returns, and a
        // bool sum would stay at 1 however many cards fit.
        return ai::sumOf(deck().getCards(), [&](const auto& card) { return int{card && fits(*card)}; });
    }
    // Locked cards count as well. The Seer spell is left out whatever type is asked for, as it has
    // a cooldown value of its own.
    int cardsOfType(int type) const {
        return cardsThat([&](const LogicMatchCard& card) {
            return card.getRefActor()->type == type && card.getRefId() != Const::ActorID_Spell_Seer;
        });
    }
    // Unlike cardsOfType, this skips locked cards and keeps the Seer.
    int unlockedOfTier(int tier) const {
        return cardsThat(
            [&](const LogicMatchCard& card) { return !card.isLock() && card.getRefActor()->tier == tier; });
    }
    // The first spell in deck order that is, or isn't, the Seer decides; later ones aren't looked
    // at, even if they are ready sooner. An empty slot gives a null cast and is passed over.
    float spellSeconds(bool of_seer) const {
        for (const auto& card : deck().getCards()) {
            const auto* spell = dynamic_cast<const LogicMatchCard_Spell*>(card.get());
            if (spell && (spell->getRefId() == Const::ActorID_Spell_Seer) == of_seer)
                return _brain->getTimer().frameToTime(spell->getRemainCoolTime());
        }
        return no_spell_seconds;
    }

    // Hero and castle.
    bool isHeroOut() const { return deck().getHero()->state() == Const::HeroState_InField; }
    // A hero without the return skill gives 0, the same as one whose skill is ready.
    float returnSeconds() const {
        const auto& skill = deck().getHero()->skills()[Const::HeroSkillType_Return];
        return skill ? _brain->getTimer().frameToTime(skill->getRemainCoolTime()) : 0;
    }
    bool isUpgrading() const { return _brain->getTownHallActor() && _brain->getTownHallActor()->isUpgrading(); }
    // With no town hall the result is -1, which lies below any real ratio and so differs from a
    // castle at 0.
    float castleHp() const {
        return _brain->getTownHallActor() ? _brain->getTownHallActor()->getHpRatio().toFloat() : -1;
    }

    // The actors of the player's team.
    template <class Value>
    auto sum(Value value) const {
        // The return type of the given function is also the type of the total: int for costs and
        // counts, IntFloat for population. A team without actors gives that type's zero.
        return ai::sumOf(_brain->getField().getActorList(_brain->getTeamType()),
                         [&](const LogicActor* actor) { return value(*actor); });
    }
    template <class Test>
    bool has(Test fits) const {
        // Counts every match instead of stopping at the first; int is needed for the same reason
        // as in cardsThat.
        return sum([&](const LogicActor& actor) { return int{fits(actor)}; }) > 0;
    }
    bool isReturning() const {
        return has([](const LogicActor& actor) { return actor.isReturning(); });
    }
    int mines() const { return _brain->getField().getActorCountByRefID(_brain->getTeamType(), Const::ActorID_Mine); }
    // Adds up in IntFloat and converts once at the end, so the single steps don't go through
    // float.
    float buildingPopulation() const {
        return sum([](const LogicActor& a) { return a.isBuilding() ? a.getRefData().population : IntFloat(); })
            .toFloat();
    }
    // The hero's share comes from the tuning for the player's tier and is added only while the
    // hero is in the field.
    float populationWithHero() const {
        return deck().getPopulation().toFloat() +
               (isHeroOut() ? _tuning.getHeroPopulationByTier(_brain->getTier()) : 0);
    }
    // The deck's figure includes buildings, so their part is taken off: 30 with the hero, 8 of it
    // in buildings, leaves 22 that can fight.
    float fightingPopulation() const { return deck().getPopulationAddHero() - buildingPopulation(); }
    float latentFightingPopulation() const { return deck().getPopulationLatent() - buildingPopulation(); }

    // In mana; an army includes its buildings.
    float army() const { return revalued(getTotalManaCost()); }
    // A limit of 0 lets a hero count at any health, as long as it can be picked.
    float armyWithHero() const { return army() + getHeroActorManaCost(0); }
    // Mana in hand is added before the tier factor, as if it were already spent on troops: with a
    // factor of 1.5, a cost of 300 and 100 mana give 600. The hero's value comes on top without
    // that factor, and only from a health ratio of 0.7.
    float armyWithHeroAndMana() const {
        return revalued(getTotalManaCost() + _brain->getMana().toInt()) + getHeroActorManaCost(fit_hero_hp_ratio);
    }
    float towers() const { return revalued(getTotalTowerManaCost()); }

private:
    // The factor depends on this player's own tier, so equal costs can weigh differently for bot
    // and user when their tiers differ.
    float revalued(int mana) const {
        return static_cast<float>(mana) * _tuning.getManaRevaluationTier(_brain->getTier());
    }
    int getTotalManaCost() const {
        return sum([](const LogicActor& actor) { return actor.getRefData().training_cost; });
    }
    // Mines and camps are buildings but no towers, so they are missing here although the army
    // value includes them.
    int getTotalTowerManaCost() const {
        return sum([](const LogicActor& actor) {
            const int id = actor.getRefId();
            const bool is_tower = actor.isBuilding() && id != Const::ActorID_Mine && id != Const::ActorID_Camp;
            return is_tower ? actor.getRefData().training_cost : 0;
        });
    }
    // The null check has to stay first. A hero that is absent, can't be picked or is below the
    // ratio adds 0; with a limit of 0.7, one at 0.65 is left out and one at 0.8 counts in full.
    float getHeroActorManaCost(float compare_hp_ratio) const {
        const Ptr<LogicHero> hero = _brain->getHeroActor();
        const bool counts = hero && hero->canPick() && hero->getHpRatio().toFloat() >= compare_hp_ratio;
        return counts ? _tuning.heroManaValue(_brain->getTier()) : 0;
    }

    // Set from the address of a brain that the module hands out; this class doesn't own it.
    Ptr<LogicMatchBrain> _brain;
    const LogicAIManager& _tuning;
};

// A battle configuration wins by being there, even if its goal is 0. Local data is asked only
// without one, and 0 stands for neither.
int goalOf(const LogicAIModule& bot) {
    if (bot.getBattleAIConfig()) return bot.getBattleAIConfig()->goal;
    const auto& local = bot.getAIManager().getLocalData();
    return local ? local->ai_goal : 0;
}

}  // namespace

// Everything comes back as a float so that conditions can compare any two values: yes and no
// become 1 and 0, counts become whole numbers. Differences are bot minus user, so a positive one
// means that the bot has more.
float LogicAINodeLogic::GetGameStateValue(int value_type) const {
    using namespace AIConst::GameStateValue;
    const LogicAIModule& module = *_owner_module;
    const LogicAIManager& tuning = module.getAIManager();
    const LogicAIFieldStatus& status = module.getAIFieldStatus();
    // The same class serves both sides, which keeps each pair of AI and User values on the same
    // formula unless its case says otherwise.
    const PlayerValues bot(&module.getOwner(), tuning), user(module.getUserBrain(), tuning);
    // clang-format off
    switch (value_type) {
        case AI_Mana: return bot->getMana().toInt();
        case User_Mana: return user->getMana().toFloat();
        case AI_Tier: return bot->getTier();
        case User_Tier: return user->getTier();
        case AI_Tier_Upgrade_ing: return bot.isUpgrading();
        case User_Tier_Upgrade_ing: return user.isUpgrading();
        case AI_Remain_CastleHp: return bot.castleHp();
        case User_Remain_CastleHp: return user.castleHp();
        case AI_Enemy_Target_OurBuilding: return status.isEnemyTargetOurBuilding();
        case User_EventEmotion:
            // -1 stands for no emotion so far and needs its own check: at frame 30 the window
            // begins at -20, and -1 would fall into it.
            return user->getLastEmotionFrame() != -1 && user->getLastEmotionFrame() >= module.getFrame() - emotion_frames;

        case AI_MineCount: return bot->getMineCount();
        case User_MineCount: return user->getMineCount();
        // Counts mine actors in the field, while the two cases above use the count kept by each
        // brain.
        case Calc_Each_Mine_Count: return bot.mines() - user.mines();
        case AI_AISide_EmptyMine_Count:
            return std::ranges::count_if(status.getEmptyMinePositionList(), ai::isOnOwnSide);
        case AI_Immediately_Build_Mine_Count: return module.getTacticBuildMine().GetImmediatelyBuildMineCount();
        case AI_Optimum_Build_Mine_Count: return module.getTacticBuildMine().GetOptimumBuildMineCount();
        case AI_Complete_Build_Camp_Count: return bot.deck().getCampCount();
        case AI_IsActivatingCamp:
            return bot.has([](const LogicActor& a) { return a.getRefId() == Const::ActorID_Camp && ai::isActivating(a); });

        case AI_Deck_Reg_Count: return bot.registeredCards();
        case User_Deck_Reg_Count: return user.registeredCards();
        case AI_RemainCardSlot: return LogicAIConst::deck_slots - bot.registeredCards();
        case User_RemainCardSlot: return LogicAIConst::deck_slots - user.registeredCards();
        case AI_CardCount_Unit: return bot.cardsOfType(Const::ActorType_Character);
        case User_CardCount_Unit: return user.cardsOfType(Const::ActorType_Character);
        case AI_CardCount_Spell: return bot.cardsOfType(Const::ActorType_Spell);
        case User_CardCount_Spell: return user.cardsOfType(Const::ActorType_Spell);
        case AI_UnlockCard_Count_Tier1: return bot.unlockedOfTier(1);
        case AI_UnlockCard_Count_Tier2: return bot.unlockedOfTier(2);
        case AI_UnlockCard_Count_Tier3: return bot.unlockedOfTier(3);
        case User_UnlockCard_Count_Tier1: return user.unlockedOfTier(1);
        case User_UnlockCard_Count_Tier2: return user.unlockedOfTier(2);
        case User_UnlockCard_Count_Tier3: return user.unlockedOfTier(3);
        case AI_UnlockCard_ID:
        // No deck is searched here. The result is a number built from value_type alone, so it
        // differs between the two cases but says nothing about any card.
        case User_UnlockCard_ID: return AIConst::GameState_BasicRefValue + value_type;
        case AI_Have_AirUnit: return bot.deck().hasAirUnit();
        case User_Have_AirUnit: return user.deck().hasAirUnit();
        case AI_Have_AirAttackUnit: return bot.deck().hasAirAttackUnit();
        case User_Have_AirAttackUnit: return user.deck().hasAirAttackUnit();
        case AI_CoolTime_Spell_Seer: return bot.spellSeconds(true);
        case AI_CoolTime_Spell: return bot.spellSeconds(false);

        case AI_InFieldHero: return bot.isHeroOut();
        case User_InFieldHero: return user.isHeroOut();
        // Read from the deck's hero, so it needs no hero actor, unlike the mana values of armies.
        case AI_HeroHP_Ratio: return bot.deck().getHero()->hp_ratio();
        case AI_CoolTime_Return: return bot.returnSeconds();
        // The bot also counts as returning when its brain says so, before any actor does; for the
        // user only the actors tell.
        case AI_Is_Unit_Return: return bot->isReturningAILogic() || bot.isReturning();
        case User_Is_Unit_Return: return user.isReturning();

        case AI_Population: return bot.deck().getPopulation().toFloat();
        case User_Population: return user.deck().getPopulation().toFloat();
        case AI_Population_AddHero: return bot.deck().getPopulationAddHero();
        case User_Population_AddHero: return user.deck().getPopulationAddHero();
        case AI_Population_Latent: return bot.deck().getPopulationLatent();
        case User_Population_Latent: return user.deck().getPopulationLatent();
        case AI_PopulationByTower: return bot.buildingPopulation();
        case AI_Population_About_Attack: return bot.fightingPopulation();
        case User_Population_About_Attack: return user.fightingPopulation();
        case AI_Population_Latent_Attack: return bot.latentFightingPopulation();
        case User_Population_Latent_Attack: return user.latentFightingPopulation();
        // These four differ in what they set against each other. The last takes the bot's latent
        // population with its buildings but the user's without: 40 against 30, of which 8 are
        // buildings, gives 40 - 22 = 18.
        case Calc_Population: return bot.populationWithHero() - user.populationWithHero();
        case Calc_Population_2: return bot.deck().getPopulationLatent() - user.deck().getPopulationAddHero();
        case Calc_Population_3: return bot.deck().getPopulationLatent() - user.deck().getPopulationLatent();
        case Calc_Population_4: return bot.deck().getPopulationLatent() - user.fightingPopulation();

        case AI_Unit_ManaCost: return bot.army();
        case User_Unit_ManaCost: return user.army();
        case AI_Unit_ManaCost_With_Hero: return bot.armyWithHero();
        case User_Unit_ManaCost_With_Hero: return user.armyWithHero();
        case AI_Unit_ManaCost_With_Hero_AIMana: return bot.armyWithHeroAndMana();
        // Uses the user's own mana, not the bot's.
        case User_Unit_ManaCost_With_Hero_AIMana: return user.armyWithHeroAndMana();
        case AI_Tower_ManaCost: return bot.towers();
        case User_Tower_ManaCost: return user.towers();
        // The hero counts on both sides in all three; the second adds mana for the bot only, the
        // third for both. With a factor of 1 and no heroes, armies of 500 and 600 and mana of 200
        // and 300 give -100, 100 and -200.
        case AI_Unit_ManaCost_Subtract_User: return bot.armyWithHero() - user.armyWithHero();
        case AI_Unit_ManaCost_With_Hero_Subtract_User: return bot.armyWithHeroAndMana() - user.armyWithHero();
        case AI_Unit_ManaCost_With_Hero_AIMana_Subtract_User:
            return bot.armyWithHeroAndMana() - user.armyWithHeroAndMana();

        // Both thresholds follow the bot's tier, never the user's.
        case Config_WeakTroops: return tuning.nearestOf(tuning.ai_config_weak_troops_tier, bot->getTier());
        case Config_WeakTroops_Hero: return tuning.nearestOf(tuning.ai_config_weak_troops_hero_tier, bot->getTier());
        case Config_Can_DeployHero_HpRatio: return tuning.ai_can_deploy_hero_hp_ratio;
        case Config_ManaCapacity_Ratio: return tuning.ai_mana_capacity_ratio;
        case AI_GoalType: return goalOf(module);
        default: return 0;
    }
    // clang-format on
}

}  // namespace tarnhold
