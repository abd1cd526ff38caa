/*
 * Plays the events of a scene for one team, turning them into actors on the field and orders for
 * the hero and the army. A spawn event builds its card on the spot and passes through spawnHero or
 * spawnOther; the event handler then sets the hit points for both. A hero spawn leaves its card in
 * _hero, where later control events look up their skills, so the spawn has to come first for those
 * skills to be found. Orders to the army go through eachCharacter.
 */
#include "match/sim/modes/preview/LogicMatchBrain_Preview.h"

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

using namespace Const;

// The table value is passed on as it stands, with no correction for level.
IntFloat LogicMatchBrain_Preview::getRefBasePowerParam(const RefActorBasePower& power, int paramIndex) const {
    return power.GetParam(paramIndex);
}

// ---- spawning

int LogicMatchBrain_Preview::ProcessSync_Event_SpawnActor(const PlayEvent& event) {
    constexpr int nothing_spawned = -1;
    // An id without a row ends here, before a card is built from it.
    if (!RefActor::GetActor(event.param_i)) return nothing_spawned;
    // The card is made for this one event at the highest level and is not looked up in the deck.
    const auto card = makeShared<LogicMatchCard>(&getCardDeck(), 0, event.param_i, RefActorLevelConfig::Card_Max_Level);
    const Vector2 position = Vector2::fromInts(event.param_v.x, event.param_v.y);
    const IntFloat param_f(event.param_f);
    // Buildings still have to respect the dominated ground; heroes and other units skip this test.
    if (card->isBuilding() &&
        !getDominationData().CanDominateBuilding(getTeamType(), event.param_v, card->getRefActor()->dominationType()))
        return GameConst::CheckSpawnResult::cannot_dominate;

    const Ptr<LogicActor> actor =
        card->isHero() ? spawnHero(event.param_i, position, param_f) : spawnOther(card, position);
    if (!actor) return nothing_spawned;
    const bool has_ratio = event.data_mask & SyncConst::EventMask_FloatParam;
    // The float counts as a share of full hit points only if the mask says it was sent: 0.5 on 800
    // gives 400. Without that bit the actor starts full, whatever param_f holds.
    actor->setHP(has_ratio ? actor->getHpMax() * param_f : actor->getHpMax());
    return GameConst::CheckSpawnResult::ok_but_not_record;
}

Ptr<LogicActor> LogicMatchBrain_Preview::spawnHero(int ref_id, Vector2 position, IntFloat hp) {
    _hero = makeShared<LogicMatchCard_Hero>(&getCardDeck(), LogicMatchCard_Hero::valid_hero_slot_index,
                                            makeShared<BattleCardItem>(ref_id, 1, 0));
    auto* hero = dynamic_cast<LogicHero*>(SpawnCard(_hero, position).get());
    if (!hero) return {};
    _hero_actor = hero;
    hero->OnHeroSpawn(_hero, hp);
    _hero->OnSpawn();
    return hero;
}

// Only a spawn that brought an actor adds to the population.
Ptr<LogicActor> LogicMatchBrain_Preview::spawnOther(const Shared<LogicMatchCard>& card, Vector2 position) {
    const Ptr<LogicActor> actor = SpawnCard(card, position);
    if (actor) getCardDeck().addPopulation(actor->getRefData().total_population());
    return actor;
}

// ---- commands

Shared<LogicMatchHeroSkill> LogicMatchBrain_Preview::skillOfHero(Const::HeroSkillType type) const {
    // The type comes unchecked from the event, so its range is tested before it becomes an index.
    if (!_hero || type < 0 || type >= HeroSkillType_Count) return {};
    return _hero->skills()[type];
}

bool LogicMatchBrain_Preview::canUseHero() const {
    return !IsHeroDead() && getHeroActor()->canUseActiveSkill() == GameConst::CheckControlHeroResult::ok;
}

// The size is read anew on each pass because a command may change the list. Actors that are not a
// LogicCharacter are passed over. The template's body is in this .cpp, so it can be used only from
// here.
template <class F>
void LogicMatchBrain_Preview::eachCharacter(F&& command) {
    const auto& actors = getField().getActorList(getTeamType());
    for (std::size_t i = 0; i < actors.size(); ++i)
        if (auto* character = dynamic_cast<LogicCharacter*>(actors[i])) command(*character);
}

// Every slot works without its skill; the ones that need a hero refuse without one.
int LogicMatchBrain_Preview::ProcessSync_Event_ControlHero(const Shared<PlayEvent>& event) {
    constexpr int refused = 1;
    const Const::HeroSkillType type{event->param_i};
    const Vector2 position = Vector2::fromInts(event->param_v.x, event->param_v.y);
    const Shared<LogicMatchHeroSkill> skill = skillOfHero(type);
    auto use = [&] {
        if (skill) skill->UseSkill();
    };
    const int until_the_end = getMatchRoom().getSyncWorker().getReservedFrame();
    const auto& deck_skills = getHeroCard()->skills();

    switch (type) {
        case HeroSkillType_Return:
            use();
            eachCharacter([&](LogicCharacter& unit) {
                // A provoked unit keeps fighting and ignores the call, unless its target is the
                // scarecrow.
                const auto target = unit.getAttackTarget();
                if (unit.GetBuffCounts(BuffType_Provocation) < 1 || (target && target->getRefId() == ActorID_ScareCrow))
                    unit.StartCommand_Return(until_the_end);
            });
            return 0;
        case HeroSkillType_Gather:
            // This order cannot do without its skill, as the length of the gathering comes from
            // param1 of the skill's row.
            if (!skill) return refused;
            use();
            UseHeroSkill_Gather(position, getTimer().timeToFrameRound(skill->getRefSkill()->param1));
            return 0;
        case HeroSkillType_CancelReturn:
            use();
            eachCharacter([](LogicCharacter& unit) {
                // The return has to be called off before the new order is given.
                unit.CancelCommand_Return();
                unit.startCommandAttackMove();
            });
            return 0;
        case HeroSkillType_CancelActive:
            if (!canUseHero()) return refused;
            use();
            getHeroActor()->CancelActiveSkill();
            // Breaking off the active skill still costs its cooldown.
            if (const auto& active = deck_skills[HeroSkillType_Active]) active->ResetToCoolTime();
            return 0;
        case HeroSkillType_FocusMap:
            use();
            return 0;
        case HeroSkillType_OnlyHeroReturn:
            use();
            eachCharacter([&](LogicCharacter& unit) {
                // Units are matched by ref id with the last hero card; before a hero spawn nobody
                // is sent back.
                if (_hero && unit.getRefId() == _hero->getRefId()) unit.StartCommand_Return(until_the_end);
            });
            return 0;
        case HeroSkillType_Active:
            if (!canUseHero()) return refused;
            break;
        default:
            break;
    }
    // The active slot arrives here, and so does a slot without a case of its own.
    if (type < 0 || !getHeroActor()) return refused;
    // If the hero must walk into reach first, the skill is not marked as used here. The question
    // is put before UseActiveSkill, which may change the answer.
    if (!getHeroActor()->isNeedMovingForUseActiveSkill()) use();
    getHeroActor()->UseActiveSkill(position);
    if (const auto& cancel = deck_skills[HeroSkillType_CancelActive]) cancel->ResetToStartupCoolTime();
    return 0;
}

}  // namespace tarnhold
