#pragma once

#include <array>
#include <map>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
class UIBattlePassItemOwner;
class UIBattlePassItemOwnerBase;
class UIBattlePassItemOwnerBonus;
class UIBattlePassItemReward;
class UIBattlePassItemRewardBonus;
struct UserBattlePassStepReward;

// The bubble that explains the mark of a highlighted reward. Any touch closes it.
class UIBattlePassRewardToolTip : public Component {
public:
    Ref<Node> rt_board;
    std::array<float, 2> pos_y{};  // of the board: for a target in the lower half of the view, and in the upper
    bool redirection = false;

    void changeShowState(bool active, Ref<Node> rt_target);
    void OnTouchEvent(int type);
    void onFrame() override;

    FIELDS(UIBattlePassRewardToolTip, rt_board, pos_y)
    CALLS(UIBattlePassRewardToolTip, OnTouchEvent)

private:
    void setDirection();

    Ref<Node> _rt_target;
};

// The steps of the battle pass from the top down, below the reward for points beyond the last. Two buttons jump to
// the player's step, or to the nearest highlighted one, while that is out of view.
class UIBattlePassPageReward : public Component {
public:
    Ref<Node> tr_reward_all, tr_effect_active_premium;
    Ref<Text> txt_free_title, txt_premium_title;
    std::array<Ref<Node>, 2> arr_tr_fast_move;  // up, down
    std::array<Ref<Image>, 2> arr_img_fast_move;
    Ref<Animator> burn_active_ani;
    Ref<UIBattlePassItemOwner> source_owner_normal;
    Ref<UIBattlePassItemOwnerBonus> source_owner_bonus;
    Ref<UIBattlePassItemReward> source_normal, source_burn;
    Ref<UIBattlePassItemRewardBonus> source_bonus;
    Ref<UIBattlePassRewardToolTip> tooltip_highlight;
    Ref<LoopScrollRect> lsr_reward;
    float scroll_move_speed = 2000;

    void ininSingleTon();
    void initUserData();
    void showPage();
    void setup();
    void hidePage() { node()->setActive(false); }
    void refreshRootCells();
    void activeBurnNotiAni();

    void MoveScroll(int target_step, float move_speed);
    void moveMyStep();
    // Returns none while it is out of view.
    Ref<UIBattlePassItemOwner> getCurrentStepItem(int step) const;

    // ---- for its rows and cells
    void setupRewardItem(int index, UIBattlePassItemOwnerBase& item);
    void refreshMoveBtn(const Shared<UserBattlePassStepReward>& step_reward, bool item_active);
    void changeToolTipState(Ref<Node> rt_target);
    void productGetReward(Ref<UIBattlePassItemReward> item_reward, const MsgPackMessage& result_ack);

    void productLevelChange_Start();
    void productLevelChange_RefreshItem();
    void productLevelChange_End();

    void OnBtnMoveTop() { jump(top); }
    void OnBtnMoveBottom() { jump(bottom); }
    void OnBtnRewardAll();

    FIELDS(UIBattlePassPageReward, tr_reward_all, tr_effect_active_premium, txt_free_title, txt_premium_title,
           arr_tr_fast_move, arr_img_fast_move, burn_active_ani, source_owner_normal, source_owner_bonus, source_normal,
           source_burn, source_bonus, tooltip_highlight, lsr_reward, scroll_move_speed)
    BUTTONS(UIBattlePassPageReward, OnBtnMoveTop, OnBtnMoveBottom, OnBtnRewardAll)
    CALLS(UIBattlePassPageReward, refreshRootCells, activeBurnNotiAni)

private:
    static constexpr int top = 0, bottom = 1, no_target = -1;

    void refreshRewardData();
    void refill(int offset);
    Ref<Node> LsrItemCheck(int index) const;
    int count() const { return static_cast<int>(_list_reward.size()); }
    void refreshFastMoveBtn(int lowest_shown, int highest_shown);
    void showFastMove(int button, int step, bool is_my_step);
    void jump(int button);
    Routine playGauges();
    Routine refreshCellsSoon();

    std::vector<Shared<UserBattlePassStepReward>> _list_reward;
    std::map<int, bool> _dic_reward_show_state;  // of the highlighted steps: whether they are in view
    std::array<int, 2> _fast_move_step{no_target, no_target};
    bool _product_level_up = false;
};

}  // namespace tarnhold
