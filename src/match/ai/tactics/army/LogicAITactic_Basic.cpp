/*
 * Works out a squad's mana budget and scatters its units around _target_pos, which has to be set
 * before any pick. Each pick is first played through without placing anything, because a unit's
 * place depends on how many there will be. The units are then appended to the list, and a pick of
 * more than one marks the whole batch as dragged. batchCommand uses up that mark and gives a
 * dragged batch its order and delays.
 */
#include "match/ai/tactics/army/LogicAITactic_Basic.h"

#include "core/math/Random.h"
#include "core/text/Format.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicAITactic_Basic::adopt(const Temper& temper) {
    const auto count = [](int key, int otherwise) {
        return toInt32(RefMatchConfig::GetValueWithDefault(key, static_cast<float>(otherwise)));
    };
    // The configuration may override the cool time and the two unit limits, but the mana ratio is
    // taken from the temper as it is.
    _cool_time_frames = _owner->getTimer().timeToFrameRound(
        RefMatchConfig::GetValueWithDefault(temper.cool_time_key, temper.cool_time));
    _mana_ratio = temper.mana_ratio;
    _max_unit_count = count(temper.max_unit_count_key, temper.max_unit_count);
    _max_unit_count_total = count(temper.max_unit_count_total_key, temper.max_unit_count_total);
}

int LogicAITactic_Basic::budget(const LogicAIManager::ByTier& spend, const LogicAIManager::ByTier& multiplier,
                                float opponent_population) const {
    // With a spend of 50, a multiplier of 2, populations of 80 against 60 and a capacity ratio of
    // 4, the lag is 5 and the bot wants 60. A bot that is ahead has a negative lag, which takes
    // mana off again.
    const float lag =
        ai::quotient(opponent_population - deck().getPopulationAddHero(), manager().ai_mana_capacity_ratio);
    const float wanted = manager().zeroUnless(spend, tier()) + manager().zeroUnless(multiplier, tier()) * lag;
    return std::min(manaBesideHero(), toInt32(wanted));
}

// ---- the batch

int LogicAITactic_Basic::Pick_n_BuildDragSpawn(ParamList& list, int mana_max, const CardPickerFunction& picker) {
    const int total = CalcTotalSpawnCount(static_cast<int>(list.size()), mana_max, picker);
    // Only ever raised here, so one spread pick keeps the mark through later single-unit picks of
    // the same batch.
    _is_drag_spawn |= total > 1;
    // Height offsets add up within a pick; clearing them keeps an earlier pick from shifting this
    // one.
    _list_random_height.clear();
    return fill(list, mana_max, picker,
                [&](const Card& card, int mana) { return BuildDragSpawn(list, *card, mana, total); });
}

int LogicAITactic_Basic::CalcTotalSpawnCount(int param_count, int mana, const CardPickerFunction& picker) const {
    int total = 0;
    while (const Card card = picker(mana)) {
        const int cost = card->getTrainingCost();
        // Answering 1 makes addSpread put the units in one place. It also keeps a free card from
        // looping forever, as its price would never use up the mana.
        if (cost < 1 || card->isHero()) return 1;
        const int count = countWithin(param_count, cost, mana);
        if (count < 1) break;
        mana -= count * cost;
        total += count;
    }
    return total;
}

int LogicAITactic_Basic::addSpread(ParamList& list, const LogicMatchCard& card, int count, int total_spawn_count,
                                   IntFloat share_of_range) {
    if (total_spawn_count == 1 || count <= 1) return addUnits(list, card, count, share_of_range);
    for (int index = 1; index <= count; ++index)
        list.push_back(Param::Create(card.getIndex(), CalcRandomSpawnPosition(card, index, total_spawn_count)));
    return count * card.getTrainingCost();
}

LogicAITactic::Command LogicAITactic_Basic::batchCommand(ParamList list) {
    // The exchange clears the mark while reading it, so the next batch starts undragged.
    if (!std::exchange(_is_drag_spawn, false)) return squadCommand(std::move(list));
    SortToParmList(list);
    // Delays go by place in the list, so they must be dealt after the sort.
    SetDelayToParamList(list);
    return squadCommand(std::move(list), LogicAIConst::CommandType::drag_spawn_unit);
}

void LogicAITactic_Basic::SortToParmList(ParamList& list) {
    // Descending: the highest card index first, and within one card the units from greater to
    // smaller x.
    std::ranges::stable_sort(list, std::greater(), [](const Param& p) { return std::pair(p.i_value, p.p_value.x); });
}

void LogicAITactic_Basic::SetDelayToParamList(ParamList& list) const {
    const int interval = toInt32(manager().depoly_interval), deviation = toInt32(manager().depoly_interval_deviation);
    // The plain interval stands in twice to make it twice as likely as either deviation. An
    // interval of 3 with a deviation of 1 gives 2, 4, 3 and 3. The first unit gets no delay.
    const int delays[] = {interval - deviation, interval + deviation, interval, interval};
    for (int index = 1; index < std::ssize(list); ++index)
        list[index].i_value2 = delays[PrivateRandom(ClacSeed(index)).Next(4)];
}

// ---- places

int LogicAITactic_Basic::ClacSeed(int index) const {
    // The same frame, match seed and index give the same seed again. The mask keeps the shift
    // within 0 to 31, as a shift by the full width of an int is undefined; index 33 shifts by 1.
    return (frame() + _owner->getMatchRoom().getRandomSeed()) >> (index & 31);
}

IntVector2 LogicAITactic_Basic::CalcRandomSpawnPosition(const LogicMatchCard& card, int spawn_index,
                                                        int total_spawn_count) {
    return {CalcSpawnWidth(spawn_index, total_spawn_count), CalcSpawnHeight(card, spawn_index, total_spawn_count)};
}

// All but the last unit stand at the line's left end: the step is a whole number.
int LogicAITactic_Basic::CalcSpawnWidth(int spawn_index, int total_spawn_count) const {
    // Turns a draw of 0 to 100 into a signed fraction of up to a half: 40 becomes 0.2 or -0.2.
    const auto upToHalf = [](int per_cent) { return per_cent * 0.01f * 0.5f * (Util::BoolRandom(0.5f) ? 1 : -1); };
    const int gaps = total_spawn_count - 1;
    float width = grid().size_x().toFloat() * static_cast<float>(manager().depoly_width_cur_tier());
    width += width * upToHalf(PrivateRandom(ClacSeed(spawn_index)).Next(101));
    const int step = spawn_index < 2 || gaps == 0 ? 0 : (spawn_index - 1) / gaps;
    const int left = toInt32(_target_pos.x - width * 0.5f);
    // The last term moves a unit by at most half of one gap, the width divided by gaps.
    return toInt32(left + width * step + ai::quotient(width * upToHalf(Random::Range(0, 101)), gaps));
}

int LogicAITactic_Basic::CalcSpawnHeight(const LogicMatchCard&, int spawn_index, int) {
    return toInt32(manager().depoly_height_modifer + _target_pos.y +
                   CalcDeviationRand(spawn_index, -drawHeight(spawn_index)));
}

float LogicAITactic_Basic::drawHeight(int seed_index) const {
    return (PrivateRandom(ClacSeed(seed_index)).Next(201) - 100) * 0.01f;
}

float LogicAITactic_Basic::CalcDeviationRand(int spawn_index, float offset) {
    // Units have to come in order from 1. The next card starts at 1 again, which cuts the list
    // back and drops the offsets of the card before. With a deviation of 10, offsets of 0.5 and
    // -0.2 give 5 and then 3.
    _list_random_height.resize(spawn_index);
    _list_random_height.back() = offset;
    return ai::sumOf(_list_random_height, [&](float height) { return manager().depoly_height_deviation * height; });
}

void LogicAITactic_Basic::WriteLogRandomSapwnPosition(const ParamList& list,
                                                      const std::function<void(std::string)>& write) const {
    if (!_is_drag_spawn) return;
    for (const Param& entry : list) {
        // The hero is told by its index before the deck's cards are consulted.
        const Card card = entry.i_value == hero()->getIndex() ? hero() : deck().getCards().at(entry.i_value);
        const IntVector2 cell = grid().MakeCellPos(Vector2::fromInts(entry.p_value.x, entry.p_value.y));
        write(formatText("유닛 이름 : {0} 위치 : {1},{2}", card->getRefActor()->name, cell.x, cell.y));
    }
}

}  // namespace tarnhold
