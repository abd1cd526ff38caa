/*
 * Declares the chest widget: a title and badge that are always there, and a popup that is filled
 * on demand. Its state is small: the number of chests to collect, the time left of a press, and
 * the leagues that title and popup were last made for.
 */
#pragma once

#include <string>

#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

class UICardPackInfo_Item;
struct UserCoin;
struct UserMatchReward;

// The victory chest of the player's league. While a finger rests on it, it tells what the chest holds.
class MainBattle_Others_MatchRewardCoin : public Component {
public:
    Ref<Text> reward_title, notice_count;
    Ref<Node> root_noti, effect_out_line, effect_guage_outline, effect_base_outline;
    Ref<Button> btn_reward;
    Ref<Animator> anim_controller;
    Ref<Image> img_cardpack;
    Ref<Slider> for_next_aquire_gauge;
    Ref<Node> root_reward_info, root_gold_info, root_fixed_rewardables;
    Ref<Text> txt_reward_info_title, gold_reward_amount, reward_amount;
    Ref<UICardPackInfo_Item> fixed_item_source;
    // The upper end of the gauge. UpdateConfigValue() copies it into the slider, so a later change
    // needs another call.
    int cfg_one_time_payment_amount = 0;
    // popup_delay is how long the button must be held before the popup opens, in the time unit of
    // engine::delta().
    float popup_delay = 0.5f, progress_eff_prepare_time = 0.25f, progress_eff_counting_time = 1;

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;

    void Setup();
    void Refresh() {}
    void RefreshTitle();
    void UpdateConfigValue();
    int aquirable_count() const { return _aquirable_count; }
    // Besides storing the count, it switches the badge, the outline and the animation; a count
    // below 1 turns them off.
    void set_aquirable_count(int count);

    void OnPointerDown();
    void OnPointerUp();
    void OnBtnRewardCardPack() {}
    void UpdatePopupViewControl();
    void UpdateCardpackRewardInfo();
    void AddFixedSlot(int rarity_index, const std::string& count_string);

    Ref<Button> reward_button() const { return btn_reward; }
    static Shared<UserMatchReward> match_reward();
    static Shared<UserCoin> user_coin();

    FIELDS(MainBattle_Others_MatchRewardCoin, reward_title, notice_count, root_noti, effect_out_line,
           effect_guage_outline, effect_base_outline, btn_reward, anim_controller, img_cardpack, for_next_aquire_gauge,
           root_reward_info, root_gold_info, root_fixed_rewardables, txt_reward_info_title, gold_reward_amount,
           reward_amount, fixed_item_source, cfg_one_time_payment_amount, popup_delay, progress_eff_prepare_time,
           progress_eff_counting_time)

private:
    // Two separate markers, because the title is renewed as soon as the league changes but the
    // popup only at its next opening. The -1 stands for "not made yet".
    int applied_league_id = -1, build_league_id_rev = -1;
    int _aquirable_count = 0;
    // Time left until the popup opens; zero or less when no press is being counted.
    double cur_delay = 0;
    bool view_reward_info = false;
    // Emptied and filled again on each rebuild of the popup, with fixed_item_source as the
    // template.
    PooledRows<UICardPackInfo_Item> list_build_fixed_card_infos;
};

}  // namespace tarnhold
