/*
 * Runs either side of a challenge, the human one or the script, told apart by the client ID. The
 * script turns waves into units in two stages: changeStateChallengeAI works out what the wave pays
 * for and only notes kinds and counts in _dic_reserve_spawn_actor, and the next doStep requests
 * them as spawn events. Each wave ends with the draw for the following one, so the coming kind is
 * known in advance. That draw uses the room's random source, so all clients must make it equally
 * often.
 */
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/units/LogicChallengeBoss.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck_Open.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/DrawFrom.h"
#include "match/sim/modes/OrcArmy.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefChallengeMode.h"

namespace tarnhold {

namespace Config = GameConst::ChallengeMode::Config;

bool LogicMatchBrain_Challenge::isAI() const {
    return _client_id == Const::AI_Client_ID;
}

// ---- cards

void LogicMatchBrain_Challenge::InitDeckList(const std::vector<Shared<BattleCardItem>>& array_deck) {
    _deck_list = array_deck;
    if (isAI()) {
        const int level = RefMatchConfig::GetValueInt(Const::MatchConfig_Challenge_CardLevel);
        // The script ignores the deck it is given. Its own holds whatever a wave may send, since
        // units are later looked up there by ID.
        _deck_list = OrcArmy::makeDeck(level);
        const auto add = [&](const RefChallengeActor& row) {
            _deck_list.push_back(OrcArmy::makeItem(row.id, row.rarity, level));
        };
        for (const auto& [id, row] : allRows<RefChallengeActor>())
            if ((id != 0 && row->isReleasedUnit() && !row->logic_actor.empty()) ||
                id == Const::ActorID_Challenge_Spell_Poison)
                add(*row);
        // The boss is looked up by its ID and added apart from the loop; without its row the deck
        // simply has none.
        if (const auto boss = RefDataManager::GetRefData<RefChallengeActor>(Const::ActorID_Challenge_Boss)) add(*boss);
    }
    for (const auto& item : _deck_list) item->use_challenge_data = getMatchRoom().getUseDataType() != 0;
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_Challenge::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_Open>();
}

// ---- mana

void LogicMatchBrain_Challenge::startGame() {
    LogicMatchBrain::startGame();
    // Both sides get the player's income and starting mana first; _startGameAI then takes them
    // away again from the script, so it has to come last.
    RefreshManaState(false);
    _mana = RefChallengeModeConfig::GetValueIntFloat(Config::start_mana);
    _startUnlockCardNow();
    if (isAI()) _startGameAI();
}

void LogicMatchBrain_Challenge::_startGameAI() {
    _mana = {};
    _refill_mana_interval = 0;
    RefreshManaState(true);
    _next_spawn_actor = _SelectSpawnUnit(1);
}

void LogicMatchBrain_Challenge::RefreshManaState(bool stop) {
    _refill_mana_amount =
        stop ? IntFloat::zero : RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Chellenge_Castle_Refill_Mana);
}

// ---- the script's waves

void LogicMatchBrain_Challenge::changeStateChallengeAI(const RefChallengeModeWave& ref_cur_wave) {
    const IntFloat wave_mana = IntFloat::fromInt(ref_cur_wave.ai_mana);
    setAddMana(MatchLog_Summery::ManaGainType::Unknown, wave_mana);
    // The budget counts the wave's mana on top of _mana, capped at the maximum. With 1 mana left,
    // a wave of 10 and a cost of 3, it is 11 and pays for 11 / 3 = 3 units.
    const int budget = std::min((_mana + wave_mana).toInt(), _mana_max.toInt());
    // The check prevents a division by zero and also covers the case of no drawn kind, which must
    // not yield a positive cost.
    if (const int cost = getTrainingCost(_next_spawn_actor); cost > 0)
        _ReserveSpawnActor(_next_spawn_actor->ref_id, budget / cost);

    if (ref_cur_wave.isBossWave()) _ReserveSpawnActor(Const::ActorID_Challenge_Boss, 1);
    // The spell goes out ahead of the plague's own wave: with an interval of 2, wave 3 sends it if
    // wave 5 has the poison event. The room adds the same interval to find how long the plague
    // waits.
    const int plague_wave =
        ref_cur_wave.wave_id + RefChallengeModeConfig::GetIntValue(Config::event_poison_notice_interval);
    if (RefChallengeModeWave::checkFieldEvent(GameConst::ChallengeMode::FieldEventType::spawn_poison, plague_wave))
        _ReserveSpawnActor(Const::ActorID_Challenge_Spell_Poison, 1);

    // This replaces the kind only after it has been reserved above. When the last row repeats,
    // wave_id + 1 has no row, so the new kind is not kept out of later draws.
    _next_spawn_actor = _SelectSpawnUnit(ref_cur_wave.wave_id + 1);
}

// Returns none when every kind is left out.
Shared<BattleCardItem> LogicMatchBrain_Challenge::_SelectSpawnUnit(int wave_sequence) {
    std::vector<int> candidates;
    for (const auto& card : _card_deck->getCards())
        if (card && card->getRefActor()->isReleasedUnit() && !_prev_units.contains(card->getRefId()))
            candidates.push_back(card->getRefId());
    // The pointer leads into candidates, so it is good only until this method returns.
    const int* selected = drawFrom(getMatchRoom().getRandom(), candidates);
    _prev_units.afterDraw(selected, wave_sequence);
    return selected ? FindBattleCardItem(*selected) : nullptr;
}

void LogicMatchBrain_Challenge::doStep() {
    LogicMatchBrain::doStep();
    _doStep_AI();
}

void LogicMatchBrain_Challenge::_doStep_AI() {
    // Each unit gets a position and an event of its own. The map is cleared afterwards, or the
    // same units would be requested again every frame.
    for (const auto& [ref_id, count] : _dic_reserve_spawn_actor)
        for (int i = 0; i < count; ++i)
            reqEventSpawnCardAI(ref_id, 1, OrcArmy::drawDeployPosition(getDominationData()));
    _dic_reserve_spawn_actor.clear();
}

// ---- bosses

Ptr<LogicActor> LogicMatchBrain_Challenge::SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) {
    const Ptr<LogicActor> actor = LogicMatchBrain::SpawnCard(card, position);
    if (card->getRefId() == Const::ActorID_Challenge_Boss) _AddStartBuff(*actor);
    return actor;
}

void LogicMatchBrain_Challenge::_AddStartBuff(LogicActor& logic_actor) {
    constexpr auto boss_add_damage = GameConst::BuffID::makeID("boss.add.damage");
    constexpr auto boss_add_hp_max = GameConst::BuffID::makeID("boss.add.maxhp");
    auto* boss = dynamic_cast<LogicChallengeBoss*>(&logic_actor);
    if (!boss) return;
    boss->setModeLevel(_current_boss_level);
    const auto strengthen = [&](int key, Const::BuffID buff_id, Const::BuffType type) {
        // The first boss gets nothing, as its factor is 0. With a configured 0.2, the third has
        // level 3 and gains 0.2 * 2 = 0.4.
        const IntFloat share(RefChallengeModeConfig::GetValue(key) * static_cast<float>(_current_boss_level - 1));
        if (share > IntFloat::zero)
            boss->AddBuffEffect(_team_type, boss->getID(), buff_id, type, getTimer().timeToFrame(3600.0f), share, {});
    };
    strengthen(Config::boss_increase_attack, boss_add_damage, Const::BuffType_AttackPower);
    strengthen(Config::boss_increase_hp, boss_add_hp_max, Const::BuffType_Hp_Max);
    if (_current_boss_level > 1) boss->ForceStartBuffUpdate();
    // Counted up last, because the level and both shares above belong to this boss, not the next.
    ++_current_boss_level;
}

void LogicMatchBrain_Challenge::hashState(StateHash& hash) const {
    LogicMatchBrain::hashState(hash);
    hash.add(_next_spawn_actor ? _next_spawn_actor->ref_id : 0, _current_boss_level);
    for (const auto& [ref_id, count] : _dic_reserve_spawn_actor) hash.add(ref_id, count);
    _prev_units.hashState(hash);
}

}  // namespace tarnhold
