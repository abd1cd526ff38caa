/*
 * Declares the tooltip on league rewards and the lines it is made of. Each line carries a viewtype
 * that, together with the league id given to Show, selects its growth row and how that row is
 * written.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefLeagueGrowthView;

// One line of what a league adds to rewards. It has only the parts that its view type fills.
class Reward_League_desc : public Component {
public:
    int viewtype = 0;  // GameConst::LeagueGrowhViewType
    Ref<Image> icon_gold;
    Ref<Text> txt_growth_rate, txt_ruby_count, txt_reward_type, txt_desc_max;
    std::vector<Ref<Node>> tr_base, icon_card;  // by rarity
    std::vector<Ref<Text>> txt_card_count;

    // Hides the gold icon and the card parts; the writer for the line's type turns on those it
    // needs.
    void Init();

    FIELDS(Reward_League_desc, viewtype, icon_gold, txt_growth_rate, txt_ruby_count, txt_reward_type, txt_desc_max,
           tr_base, icon_card, txt_card_count)
};

class UIReward_League_Info : public UIWindow<UIReward_League_Info> {
public:
    // Matched against a line's viewtype in fill; for any other value nothing is written to the
    // line.
    static constexpr int match_reward_cardpack = 1, match_reward_gold = 2, quest_complete_reward = 3,
                         ad_gacha_reward = 4, attendance_sequence = 101, guild_cardsupport_request = 201,
                         guild_cardsupport_response = 202;

    std::vector<Ref<Reward_League_desc>> reward_descs;
    Ref<Node> tr_base;
    Ref<Image> img_attendance_reward;

    void InitUserData() override;

    using UIWindow::Show;
    void Show(int league_id);
    // Moves only tr_base, to the target's world position; a null target leaves it where it is.
    void SnapTooltip(Ref<Node> target);
    // Not while it opens.
    void Hide() override;
    void OnBtnClose() { Hide(); }

    FIELDS(UIReward_League_Info, reward_descs, tr_base, img_attendance_reward)
    BUTTONS(UIReward_League_Info, OnBtnClose)

private:
    static void fill(Reward_League_desc& desc, const RefLeagueGrowthView& view);
    static void show_growth_rate(Reward_League_desc& desc, const RefLeagueGrowthView& view);
    static void show_gold(Reward_League_desc& desc, const RefLeagueGrowthView& view);
    static void show_attendance_sequence(Reward_League_desc& desc, const RefLeagueGrowthView& view);
    static void Set_CardCount(Reward_League_desc& desc, const RefLeagueGrowthView& view);
    static void show_cardsupport_response(Reward_League_desc& desc, const RefLeagueGrowthView& view);
    void SetAttendanceRewardIcon();

    // True once the attendance icon was requested; InitUserData clears it so that it is requested
    // again.
    bool _set_icon = false;
};

}  // namespace tarnhold
