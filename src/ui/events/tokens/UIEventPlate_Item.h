#pragma once

#include <optional>

#include "ui/framework/base/UISingleton.h"
#include "ui/shared/UIRewardRoot.h"

namespace tarnhold {

struct RewardDataSetForClient;
struct UserEventTokenMetrix;

// A tile of the token board. A tap turns it for a token; the screen is locked from then until its reward has landed.
class UIEventPlate_Item : public Component {
public:
    Ref<Node> icon_front, icon_boom;
    Ref<DButton> icon_back;
    Ref<Image> icon_reward;
    Ref<Text> txt_reward_amount;
    Ref<Animator> item_animator;

    // Without a cell it lies face down.
    void Setup(const Shared<UserEventTokenMetrix>& cell, int column, int line, int event);
    // Shows a reward that belongs to no cell.
    void SetupReward(int reward_type, int reward_count, int reward_ref_id);
    const Shared<UserEventTokenMetrix>& event_matrix() const { return _event_matrix; }
    bool is_top_reward() const;
    bool is_cardpack() const;

    void OnBtnOpen();
    void OnFlip();
    void OnChange();
    void OnAnimationProcess(int index);
    void OnPointDown();
    void onDisabled() override;

    FIELDS(UIEventPlate_Item, icon_front, icon_boom, icon_back, icon_reward, txt_reward_amount, item_animator)
    BUTTONS(UIEventPlate_Item, OnBtnOpen)
    CALLS(UIEventPlate_Item, OnAnimationProcess)
    CUES("flip: 0 1 2")

private:
    struct Content {
        int type = 0, ref_id = 0, amount = 0;
    };
    Content content() const;  // the chosen prize, where the cell holds that
    void showFace(bool is_up);
    void onOpened();
    void letRewardFly();
    Routine release();
    Routine announcePrize();

    Shared<UserEventTokenMetrix> _event_matrix;
    int col = 0, row = 0, event_id = 0;
    Shared<RewardDataSetForClient> reward_data;
    std::optional<UIRewardRoot::MoveInfo> _reward;  // until the tile shows it
    bool _holds_lock = false;
};

}  // namespace tarnhold
