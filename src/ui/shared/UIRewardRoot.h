#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "ui/framework/base/UIOverlay.h"

namespace tarnhold {

struct RewardDataSetForClient;

// Kinds of reward types. What a league decides the amount of is money as well.
bool isGold(int reward_type);
bool isRubies(int reward_type);
bool isMoney(int reward_type);
// Packs, tickets and random cards: the player sees them being opened.
bool opensAsPack(int reward_type);

// Lets rewards fly to where the player keeps them, one flight after the other.
class UIRewardRoot : public UIOverlay<UIRewardRoot, TopOrder::flights> {
public:
    using Action = std::function<void()>;
    using RewardSet = Shared<RewardDataSetForClient>;

    // One reward and where it starts. That place is read at once: the node may be gone by the time it flies.
    struct MoveInfo {
        MoveInfo(int reward_type, int ref_id, int amount, Ref<Node> from, bool canvas_update = false,
                 bool block_scale = true);

        int reward_type, ref_id, amount;
        bool block_scale;
        Float3 position, scale{1, 1, 1};
        Float2 sizedelta{40, 40};
        // In place of those of its type.
        Ref<Node> dest_tr, callback_obj;
        std::string callback_name;
    };

    struct Extras {
        RewardSet rewards = {};  // with it, a pack or a random card opens by itself
        Action end = {}, start = {}, middle = {};
    };
    static void Show(const MoveInfo& info, float end_delay, float move_speed, bool with_screenlock, Extras extras);

    // For routines: ends when the flight has.
    static Routine fly(MoveInfo info, float end_delay, float move_speed, bool with_screenlock, RewardSet rewards = {});
    // For routines: the rewards fly in turn, without a lock; emoticons don't. Then tickets, packs and random cards
    // open, in the order in which their kinds first came.
    static Routine present(std::vector<MoveInfo> rewards, RewardSet reward_set);
    // For routines: opens those of one reward type, and ends when the player is through with them.
    static Routine openPacks(int reward_type, RewardSet reward_set);

    bool reward_card_product = false;  // a card is in the air

    static bool isFlying() { return instance()->_runner.running(); }

    void reset() override;

private:
    struct Flight {
        MoveInfo info;
        Extras extras;
        float end_delay, move_speed;
        bool with_screenlock;
    };

    Routine run();
    Routine play(Flight flight);
    Ref<Node> makeIcon(const MoveInfo& info);

    std::deque<Flight> _flights;
    engine::RoutineHandle _runner;
    bool _running = false;
    bool _counters_moved = false;  // since no flight was under way
};

}  // namespace tarnhold
