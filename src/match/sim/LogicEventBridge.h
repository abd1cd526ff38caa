#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "match/Forward.h"

namespace tarnhold {

// Numbered events are all that a match tells its views. Numbers mean something for the kind of their
// owner only.
namespace LogicEventConst {
namespace Actor {
inline constexpr int start_deploy = 1, end_deploy = 2, start_activating = 3, end_activating = 4,
                     start_townhall_upgrade = 5, end_townhall_upgrade = 6, start_sudden_death_mode = 7, refill_mana = 8,
                     start_attack = 10, start_dead = 11, start_disappear = 12, start_special_event = 13,
                     add_damage = 20, heal = 21, add_buff = 22, reset_buff = 23, remove_buff = 24,
                     add_damage_range = 25, start_petrificacation = 26, start_disappear_petrificacation = 27,
                     broken_shield = 28, start_ = 29, hero_use_active_skill = 30, hero_use_return_skill = 31,
                     hero_use_cancel_return = 32, hero_end_active_skill = 33, hero_rune_notice = 34,
                     artifact_spawn_effect = 40, artifact_dostep_effect = 41, artifact_despawn_effect = 42,
                     spell_despawn = 50, add_damage_effect = 60, spell_hit_target = 100, bat_fly_event = 101,
                     townhall_orc_start_upgrade_tier = 500, townhall_orc_end_upgrade_tier = 501,
                     co_op_boss_appear = 502, force_erase = 503, boss_immediate_run = 504,
                     spell_active_challenge_plague = 1000;
}
namespace Projectile {
inline constexpr int hit_target = 1, complete_flight = 2;
}
namespace Brain {
inline constexpr int custom_play_event = 1, custom_event_emotion = 2, custom_event_start_select_ability = 3,
                     custom_event_change_random_spell = 4, custom_event_skill_return = 5,
                     custom_event_co_op_move_card = 6, custom_event_skill_cancel_return = 7,
                     custom_event_refill_mana_unit_return = 9;
}
namespace Room {
inline constexpr int custom_event_coop_skip_unit_delete = 100, custom_event_coop_spawn_unit = 101;
}
namespace ClientField {
inline constexpr int spawn_actor = 1, despawn_actor = 2;
}
}  // namespace LogicEventConst

// What comes with an event; it belongs to the handler afterwards.
struct LogicEvent {
    virtual ~LogicEvent() = default;

    // The value of an event that holds exactly a T, else an error.
    template <class T>
    static const T& getValue(const Shared<LogicEvent>& event);
};

template <class T>
struct LogicEventT : LogicEvent {
    LogicEventT() = default;
    explicit LogicEventT(T value_) : value(std::move(value_)) {}
    T value{};
};

template <class T>
const T& LogicEvent::getValue(const Shared<LogicEvent>& event) {
    if (const auto* found = dynamic_cast<const LogicEventT<T>*>(event.get())) return found->value;
    throw InvalidCast("event holds another value");
}

struct LogicEventBuff : LogicEvent {
    static Shared<LogicEventBuff> create(const LogicField& field, Shared<LogicBuffEffect> buff_effect);

    Ptr<LogicActor> attacker;
    Shared<LogicBuffEffect> buff_effect;
};

struct LogicEventDead : LogicEvent {
    static Shared<LogicEventDead> create(const LogicActor& actor);

    int attacker_id = 0;  // a ref id
    int add_dead_animation_frame = 0;
};

// The targets of each hit.
struct LogicEventMeleeAttack : LogicEvent {
    explicit LogicEventMeleeAttack(int hit_count);
    ~LogicEventMeleeAttack() override;

    std::vector<std::vector<LogicActorSoftLink>> target_list;
};

struct LogicEventSalamanderAttack : LogicEvent {
    explicit LogicEventSalamanderAttack(int hit_count);
    ~LogicEventSalamanderAttack() override;

    std::vector<std::vector<LogicActorSoftLink>> target_list;
    std::vector<int> hit_delay_list;
};

using LogicEventHandler = std::function<void(const Shared<LogicEvent>&)>;

// One handler for each number; without one nothing happens, so a match runs alike with and without
// views. Handlers run inside invoke(); an error ends the handler, never the frame.
class LogicEventBridge {
public:
    // The last registration wins.
    void register_(int type, LogicEventHandler handler) { _handlers.set(type, std::move(handler)); }
    bool hasHandler(int type) const { return _handlers.contains(type); }

    void invoke(int type, const Shared<LogicEvent>& event = {}) const;
    // An event that holds the value; made only when somebody listens.
    template <class T>
    void invokeValue(int type, T value) const {
        if (hasHandler(type)) invoke(type, makeShared<LogicEventT<T>>(std::move(value)));
    }

private:
    OrderedMap<int, LogicEventHandler> _handlers;
};

}  // namespace tarnhold
