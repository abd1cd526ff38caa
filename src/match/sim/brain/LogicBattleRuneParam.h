#pragma once

#include <initializer_list>
#include <memory>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/math/IntFloat.h"
#include "match/Forward.h"
#include "match/sim/brain/RuntimeRuneOption.h"

namespace tarnhold {

class RuneState;
struct RefRuneOption;
struct RefRuneSetOption;

// What the runes of a member's hero change in a match. It never changes; without runes every value is
// neutral. Where a comment says "share", the base is multiplied by one plus the value.
class LogicBattleRuneParam {
public:
    explicit LogicBattleRuneParam(Shared<RuneState> rune_state);

    // by option group; none when the hero has no such option
    Ptr<const RuntimeRuneOption> operator[](int option_group_id) const {
        return apply_rune_options.find(option_group_id);
    }
    // the group that belongs to this hero alone
    Ptr<const RuntimeRuneOption> GetHeroRuneParam(int hero_id) const;

    IntFloat hero_attack_power() const { return value(2001); }                 // share
    IntFloat hero_max_hp() const { return value(3001); }                       // share
    IntFloat regist_card_duration() const { return value(4001); }              // share
    IntFloat hero_hp_refill_intaval_in_castle() const { return value(4002); }  // share, taken off
    IntFloat hero_move_speed() const { return value(4003); }                   // share
    IntFloat sear_skill_cooltime() const { return value(4004); }               // seconds
    IntFloat tier_up_duration() const { return value(4005); }                  // share
    IntFloat spell_cooltime() const { return value(4006); }                    // share, all spells but the Seer
    IntFloat hero_revive_time() const { return value(5002); }                  // share
    IntFloat castle_suddendeath_damage() const { return value(5003); }         // share
    IntFloat castle_max_hp() const { return value(5004); }                     // share
    IntFloat spell_mana_cost() const { return value(5005); }                   // share
    IntFloat spell_cooltime_reset_on_rate() const { return value(5006); }      // nothing uses it
    IntFloat castle_attack_power() const { return value(5007); }               // share
    IntFloat add_population_limit() const { return value(5008); }
    IntFloat mine_building_time() const { return value(5009); }  // share
    IntFloat camp_building_time() const { return value(5010); }  // share
    // the change to a tower's building time, both in seconds
    IntFloat attack_tower_build_time(IntFloat orgin) const;

    // From complete sets.
    IntFloat camp_population_add() const { return setValue(0, {600142, 600144}); }
    IntFloat castle_mana_add_gen_over_one_tier() const { return setValue(0, {600242, 600243, 600244}); }
    IntFloat hero_revive_hp_rate() const { return setValue(1, {600342, 600343, 600344}); }
    IntFloat return_cooltime() const { return setValue(0, {600442, 600444}); }  // seconds
    IntFloat return_mana_fee() const { return setValue(0, {600542, 600544}); }  // share
    IntFloat building_stasrt_hp_rate() const { return IntFloat::one; }

    const Shared<RuneState>& hero_rune_state() const { return _hero_rune_state; }

    // Options with a limit each: equal ones count together.
    class MultiBoundOption {
    public:
        struct Bound {
            float ratio = 0;
            float bound = 0;
            int count = 0;
        };
        explicit MultiBoundOption(bool minus_ratio_ = false) : minus_ratio(minus_ratio_) {}
        void AddOption(float ratio, float bound);
        float BoundedValue(float orgin) const;

        bool minus_ratio;
        std::vector<Bound> bounds;
    };

    OrderedMap<int, MultiBoundOption> rune_option_bounds;
    OrderedMap<int, RuntimeRuneOption> apply_rune_options;
    OrderedMap<int, Row<RefRuneSetOption>> active_set_options;

private:
    void ApplyOption(const RefRuneOption& ref_opt);
    IntFloat value(int option_group_id) const;
    IntFloat setValue(float base, std::initializer_list<int> keys) const;

    Shared<RuneState> _hero_rune_state;
};

}  // namespace tarnhold
