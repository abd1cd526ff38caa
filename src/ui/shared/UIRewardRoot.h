#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIOverlay.h"

namespace tarnhold {

class UIItem;
struct RewardDataSetForClient;

// Kinds of reward types. What a league decides the amount of is money as well.
bool isGold(int reward_type);
bool isRubies(int reward_type);
bool isMoney(int reward_type);
// Packs, tickets and random cards: the player sees them being opened.
bool opensAsPack(int reward_type);

struct RewardManner {
    Ref<Component> after_box = {};  // the first flies once that is closed
    bool greets_new_cards = false;
};

// Lets rewards fly to where the player keeps them, one flight after the other.
class UIRewardRoot : public UIOverlay<UIRewardRoot, TopOrder::flights> {
public:
    using Action = std::function<void()>;
    using RewardSet = Shared<RewardDataSetForClient>;

    // One reward and where it starts. That place is read at once: the node may be gone by the time it flies.
    struct MoveInfo {
        MoveInfo(int reward_type, int ref_id, int amount, Ref<Node> from);
        // A card for which there is no room, such as a hero whom the player has, was paid out in gold. That flies.
        void takeGoldForCard(const RewardSet& granted);

        int reward_type, ref_id, amount;
        Float3 position, scale{1, 1, 1};
        Float2 sizedelta{40, 40};
        // In place of those of its type.
        Ref<Node> dest_tr, callback_obj;
        std::string callback_name;
        std::shared_ptr<void> money = {};  // of the account bar
    };

    struct Extras {
        RewardSet rewards = {};  // with it, a pack or a random card opens by itself
        Action end = {}, start = {};
    };
    static void Show(MoveInfo info, float move_speed, bool with_screenlock, Extras extras);

    // For routines: all fly at once, and it ends when the last has landed.
    static Routine fly(std::vector<MoveInfo> rewards, bool with_screenlock);
    // For routines: the rewards fly under a lock; emoticons don't. Then tickets, packs
    // and random cards open, in the order in which their kinds first came.
    static Routine present(std::vector<MoveInfo> rewards, RewardSet reward_set, RewardManner manner = {});
    // Until they have flown, the account bar leaves out what they bring. It is called at once after the merge where
    // something else comes before the first flight.
    static void expect(std::span<MoveInfo> rewards);
    // For routines: opens those of these reward types, and ends when the player is through with them.
    static Routine openPacks(std::vector<int> reward_types, RewardSet reward_set);

    bool reward_card_product = false;  // a card is in the air

    static bool isFlying() { return instance()->_runner.running(); }

    void reset() override;

private:
    struct Flight {
        std::vector<MoveInfo> rewards;
        Extras extras;
        float move_speed;
        bool with_screenlock;
    };

    void add(Flight flight);
    Routine run();
    Routine play(Flight flight);
    Ref<Node> makeIcon(const MoveInfo& info);

    std::deque<Flight> _flights;
    engine::RoutineHandle _runner;
    bool _running = false;
};

// One from each tile.
std::vector<UIRewardRoot::MoveInfo> flightsOf(const PooledRows<UIItem>& tiles);

}  // namespace tarnhold
