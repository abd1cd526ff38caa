/*
 * Adds up the options of a hero's runes once, at construction, and answers queries from the sums.
 * ApplyOption sorts each main and sub option by its group: ordinary ones are summed, while the
 * attack tower's building time keeps its separate limits. Options of complete sets are stored by
 * key and read through setValue.
 */
#include "match/sim/brain/LogicBattleRuneParam.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "refdata/battle/RefRune.h"
#include "refdata/battle/RuneState.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

// The parameter is empty after the move, so the body reads the member. It must not be null.
LogicBattleRuneParam::LogicBattleRuneParam(Shared<RuneState> rune_state) : _hero_rune_state(std::move(rune_state)) {
    for (const auto& rune : _hero_rune_state->arr_equips()) {
        if (const auto main = RefDataManager::GetRefData<RefRuneOption>(rune->MainOptId())) ApplyOption(*main);
        Rows<RefRuneOption> sub_options;
        GetSubOtpion(rune->AddictiveOptId(), sub_options);
        for (const auto& option : sub_options) ApplyOption(*option);
    }
    for (const auto& option : _hero_rune_state->activeated_set_option())
        active_set_options.set(option->GetKey(), option);
}

void LogicBattleRuneParam::ApplyOption(const RefRuneOption& ref_opt) {
    const int group = RefRuneOptionExtention::GetGroupId(ref_opt);
    // These options each have a limit, which a plain sum of the parameters would lose.
    if (group == GameConst::RuneOptId::sub_opt_id_attack_tower_build_time) {
        if (!rune_option_bounds.contains(group)) rune_option_bounds.add(group, MultiBoundOption(true));
        rune_option_bounds.at(group).AddOption(ref_opt.param1, ref_opt.param2);
        return;
    }
    if (!apply_rune_options.contains(group)) apply_rune_options.add(group, RuntimeRuneOption(group));
    RuntimeRuneOption& sum = apply_rune_options.at(group);
    sum.sum_param1 += ref_opt.param1;
    sum.sum_param2 += ref_opt.param2;
    sum.sum_param3 += ref_opt.param3;
}

// Only heroes with a group of their own get a lookup; the result is also none when no rune gives
// that option.
Ptr<const RuntimeRuneOption> LogicBattleRuneParam::GetHeroRuneParam(int hero_id) const {
    const bool has_group = (hero_id >= Const::ActorID_Hero_Jaenne && hero_id <= Const::ActorID_Hero_Lana) ||
                           hero_id == Const::ActorID_Hero_Scalet;
    if (!has_group) return {};
    return (*this)[hero_id * 10 + 1];  // hero 1003: group 10031
}

IntFloat LogicBattleRuneParam::value(int option_group_id) const {
    const RuntimeRuneOption* option = apply_rune_options.find(option_group_id);
    return option ? option->AppliableValue1() : IntFloat::zero;
}

// Active sets add up on top of the base: base 1 with sets of 0.1 and 0.2 gives 1.3. The sum is
// made in float and converted once.
IntFloat LogicBattleRuneParam::setValue(float base, std::initializer_list<int> keys) const {
    for (const int key : keys)
        if (const auto* option = active_set_options.find(key)) base += (*option)->param1;
    return IntFloat(base);
}

// Returns the change to be added, not the new time.
IntFloat LogicBattleRuneParam::attack_tower_build_time(IntFloat orgin) const {
    const auto* option = rune_option_bounds.find(GameConst::RuneOptId::sub_opt_id_attack_tower_build_time);
    if (!option || orgin == IntFloat::zero) return IntFloat::zero;
    return IntFloat(option->BoundedValue(orgin.toFloat()));
}

void LogicBattleRuneParam::MultiBoundOption::AddOption(float ratio, float bound) {
    for (Bound& same : bounds) {
        // Both numbers must match exactly; options with the same ratio but another bound stay
        // separate.
        if (same.ratio == ratio && same.bound == bound) {
            ++same.count;
            return;
        }
    }
    bounds.push_back({ratio, bound, 1});
}

float LogicBattleRuneParam::MultiBoundOption::BoundedValue(float orgin) const {
    float sum = 0;
    for (const Bound& b : bounds) {
        const float count = static_cast<float>(b.count);
        const float change = orgin * b.ratio * count;
        const float limit = b.bound * count;
        // Reductions are negative, so max keeps the smaller cut. For 60 seconds, ratio -0.1, bound
        // -5 and count 2, the change is -12 and the limit -10, which gives -10.
        sum += minus_ratio ? std::max(change, limit) : std::min(change, limit);
    }
    return sum;
}

}  // namespace tarnhold
