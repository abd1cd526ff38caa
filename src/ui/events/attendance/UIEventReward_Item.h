#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICard;
struct UserAttendanceSlot;

// One day of an attendance board. A tap claims it, or tells what it holds. Its template is "gift_day".
class UIEventReward_Item : public Component {
public:
    Ref<Node> tr_check, tr_selected, tr_effect, tr_hero_effect, tr_refresh_effect, tr_basic_reward_root;
    Ref<Image> icon_reward;
    std::vector<Ref<Image>> img_childs;  // those that turn grey on a day that was missed
    Ref<Text> text_day, txt_reward_name, text_amount, txt_card_amount, txt_card_rarity;
    Ref<DButton> btn_get_reward;
    Ref<UICard> ui_reward_card;
    Ref<Animator> animator;

    Shared<UserAttendanceSlot> attendance_slot;
    bool is_rewardabe = false, is_last_reward = false;

    void Setup(const Shared<UserAttendanceSlot>& att_slot, bool last_reward, bool cameback);
    // For the banner of event coins.
    void Setup(const Shared<engine::Sprite>& icon_coin, int reward_amount);
    void GetComplete();

    void OnBtnClickItem();
    void OnPointDown();
    void OnPointUp();
    void OnDownCardPack();
    void OnAnimationProcess(int index);

    FIELDS(UIEventReward_Item, tr_check, tr_selected, tr_effect, tr_hero_effect, tr_refresh_effect,
           tr_basic_reward_root, icon_reward, img_childs, text_day, txt_reward_name, text_amount, txt_card_amount,
           txt_card_rarity, btn_get_reward, ui_reward_card, animator)
    BUTTONS(UIEventReward_Item, OnBtnClickItem)
    CALLS(UIEventReward_Item, OnDownCardPack, OnAnimationProcess)
    CUES("appear: 2 1")

private:
    void SetupReward(int type, int ref_id, int amount);
    void showCard(int ref_id, int amount);
    void SetupSkin();
    void RefreshIconSize();
    void SetupState();
    void SetupMaterial(bool grey);
    void toggleCardTooltip();

    int _reward_card_pack_id = -1;
    bool _came_back = false;
};

}  // namespace tarnhold
