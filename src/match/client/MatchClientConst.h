/*
 * Defines the typed parameter bag that carries a match client's settings, with its keys and the
 * numbers of the flow states. A key knows its value type at compile time, while the map underneath
 * holds just the key's 32-bit hash and a type-erased box. Reading therefore works only because put
 * and get go through the same key constant. Several int parameters hold StateType numbers, and
 * that is how the creator of a client lays out its way through the flow.
 */
#pragma once

#include <string>
#include <vector>

#include "core/codec/MsgPackMessage.h"
#include "core/math/IntVector.h"
#include "match/client/Forward.h"

namespace tarnhold {

// The key of a parameter, which knows the kind of its value.
template <class T>
struct ParamKey {
    using Type = T;
    // The map is searched by this number alone, so the names of two keys must not hash alike: they
    // would share one entry and read each other's box as the wrong type.
    std::int32_t hash;
    // Being consteval, the hash is worked out while compiling, and a key cannot be made from a
    // string known only at run time.
    consteval explicit ParamKey(std::string_view name) : hash(hash31(name)) {}
};

// What a match client is created with, and what its states hand to each other.
//
//     param.put(Param::map_id, 11);
//     const int map_id = param.get(Param::map_id);  // 0, false, empty or none when it is absent
class MatchParams {
public:
    // The value is typed as ParamKey<T>::Type to keep it out of template deduction. T comes from
    // the key alone and the argument converts to it, so put(Param::match_id, 5) boxes a
    // std::int64_t, which is what get will cast back to.
    template <class T>
    void put(ParamKey<T> key, typename ParamKey<T>::Type value) {
        _map.put(key.hash, Value(&boxed, std::make_shared<T>(std::move(value))));
    }
    template <class T>
    T get(ParamKey<T> key, typename ParamKey<T>::Type otherwise = {}) const {
        const Value* value = _map.param_map.find(key.hash);
        // The cast is unchecked and relies on put having boxed exactly this T. The caller gets a
        // copy; for a Shared value that is a copy of the handle, not of the object behind it.
        return value ? *static_cast<const T*>(value->data()) : otherwise;
    }
    template <class T>
    bool contains(ParamKey<T> key) const {
        // Tells an absent key from one stored as 0, false or none, which get alone cannot.
        return _map.contains(key.hash);
    }

private:
    // Static storage gives the boxes one descriptor whose address stays valid however long a value
    // made with it lives.
    static constexpr FieldType boxed{FieldKind::other, "Object"};
    MsgPackMessage _map;
};

namespace MatchClientConst::Param {

// which match, and where it runs
inline constexpr ParamKey<int> match_type{"match_type"};
inline constexpr ParamKey<std::int64_t> match_id{"match_id"};  // 0 while unknown
inline constexpr ParamKey<std::string> match_code{"match_code"}, guild_message{"guild_message"};
inline constexpr ParamKey<std::string> server_addr{"server_addr"};
inline constexpr ParamKey<int> server_id{"server_id"}, server_port{"server_port"};
inline constexpr ParamKey<int> estimate_time{"estimate_time"};      // seconds
inline constexpr ParamKey<int> wait_match_time{"wait_match_time"};  // milliseconds

// who plays; in a replay or a watched match the client is the one whose view is shown
inline constexpr ParamKey<int> client_id{"client_id"}, session_id{"session_id"};
inline constexpr ParamKey<int> client_code_version{"client_code_version"}, refdata_revision{"refdata_revision"};
inline constexpr ParamKey<int> map_id{"map_id"}, hero_ref_id{"hero_ref_id"};
inline constexpr ParamKey<int> bot_hero_ref_id{"bot_hero_ref_id"}, bot_id{"bot_id"}, bot_difficulty{"bot_difficulty"};
// The hashed text differs from the constant's name, so a search by the constant's name would miss
// the entry.
inline constexpr ParamKey<Shared<MsgPackMessage>> request_match_dyn_param{"dynm_param"};

// its way through the states
inline constexpr ParamKey<int> start_state_type{"start_state_type"}, run_battle_state_type{"run_battle_state_type"},
    end_battle_state_type{"end_battle_state_type"}, show_match_start_ui_state_type{"show_match_start_ui_state_type"};
// A LogicMatchConst::SyncWorkerType value.
inline constexpr ParamKey<int> sync_worker_type{"sync_worker_type"};
inline constexpr ParamKey<bool> has_player_event_maker{"has_player_event_maker"},
    has_player_event_recorder{"has_player_event_recorder"};
inline constexpr ParamKey<bool> show_error_popup{"show_error_popup"};
inline constexpr ParamKey<int> error_cleanup_type{"error_cleanup_type"};  // a state, or -1: delete the client

// the field
inline constexpr ParamKey<bool> render_fog_both_sight{"render_fog_both_sight"}, disable_fog{"disable_fog"};
inline constexpr ParamKey<std::vector<IntVector2>> field_corners{"field_corners"};
inline constexpr ParamKey<Vector2> field_position{"field_position"}, field_size{"field_size"};
inline constexpr ParamKey<engine::Ref<engine::Node>> field_root{"field_root"}, field_clipper{"field_clipper"};

// what recorded matches run from
inline constexpr ParamKey<engine::Ref<MatchClient>> old_match_client{"old_match_client"};
inline constexpr ParamKey<Shared<UserMatchLog4>> match_log_for_replay{"match_log_for_replay"};
inline constexpr ParamKey<Shared<TcpMapPacket>> match_start_ack_for_replay{"match_start_ack_for_replay"};
inline constexpr ParamKey<std::vector<Shared<SyncFrameMember>>> match_logevent_for_preview{
    "match_logevent_for_preview"};
inline constexpr ParamKey<Shared<LogicBattleWatchContext>> battlewatch_context{"battlewatch_context"};
inline constexpr ParamKey<engine::Ref<UIFadeInOut>> fadeinout_object{"fadeinout_object"};

}  // namespace MatchClientConst::Param

// The states of the match flow.
namespace StateType {
// Keep these numbers distinct and above 0: getStateType returns 0 before the first frame, and the
// factory takes an intro of 0 for none.
inline constexpr int open_search_ui = 1, request_match = 2, connect_to_battle_server = 3, login = 4, wait_match = 5,
                     enter_room = 6, wait_match_start = 7, cancel_match = 13;
inline constexpr int show_match_start_ui = 8, ready_match = 9, prepare_ai_config = 10, create_logic_match_room = 11,
                     create_client_field = 12;
inline constexpr int reconnectToBattleServer = 14, reconnectToMatch = 15, windup_reconnect = 16;
inline constexpr int run_battle_tcp_networked = 20, run_battle_replay = 21, run_battle_watch = 22,
                     run_battle_card_preview = 23, run_battle_replay_preview = 24;
inline constexpr int request_match_end = 30, wait_match_end_second_ack = 32, match_end_first_ack = 40,
                     match_end_second_ack = 41;
inline constexpr int replay_match_end = 50, open_replay_ui_from_match_over = 51,
                     show_match_start_ui_replay_from_match_over = 52, start_replay = 54,
                     show_match_start_ui_replay = 55;
inline constexpr int prepare_preview_scene = 53, start_card_preview = 60, end_card_preview = 61;
inline constexpr int privatematch_request_createroom = 70, privatematch_request_joinroom = 71,
                     privatematch_show_match_start = 72, privatematch_cancel_createroom = 73;
inline constexpr int guildshipmatch_request_createroom = 75, guildshipmatch_request_joinroom = 76,
                     guildshipmatch_cancel_createroom = 77;
inline constexpr int guildshipcoop_cancel_createroom = 74, guildshipcoop_request_createroom = 78,
                     guildshipcoop_request_joinroom = 79, guildshipmatch_coop_match_start = 80;
inline constexpr int battlewatch_enter = 90, battlewatch_create_logic_match_room = 91,
                     battlewatch_windup_logic_match_room = 92, battlewatch_show_match_start_ui = 93,
                     battlewatch_end_battle = 94;
inline constexpr int error = 100, noop = 101, error_goback_to_castle = 102;
}  // namespace StateType

}  // namespace tarnhold
