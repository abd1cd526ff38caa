#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/logs/BattleLogMember.h"

namespace tarnhold {

class UINewHeroEdge;
class UIRunePreview;
struct Profile;
struct UserMatchLog4;

// One of the two players in a row of the profile's battle log.
class BattleLogItem1v1_User : public Component {
public:
    Ref<Image> img_name_tag, img_player_icon, img_point_delta, img_league_icon, icon_guild_back, icon_guild_symbol,
        img_card_root_base, img_hero;
    Ref<Text> txt_user_name, txt_castle_level, txt_point_delta, txt_league_point, txt_guild_name;
    Ref<UINewHeroEdge> heroEdge;
    std::vector<Ref<Image>> cards;
    Ref<UIRunePreview> ui_rune_preview;
    BattleLogMember member;

    // Hidden without a member.
    void Setup(const BattleLogMember& shown, const UserMatchLog4& match_log);
    void SetupUserInfo(const UserMatchLog4& match_log);

    FIELDS(BattleLogItem1v1_User, img_name_tag, img_player_icon, img_point_delta, img_league_icon, icon_guild_back,
           icon_guild_symbol, img_card_root_base, img_hero, txt_user_name, txt_castle_level, txt_point_delta,
           txt_league_point, txt_guild_name, heroEdge, cards, ui_rune_preview)

private:
    // Each card once. Co-op shows only cards of the leagues, and no empty places.
    void showCards(bool is_coop);
};

// A match in the profile's battle log. A tap unfolds its buttons.
class ProfileBattleLogItem_1v1 : public Component {
public:
    Ref<Node> tr_img_vs, tr_txt_wave;
    Ref<Image> img_result_icon;
    Ref<Text> txt_battle_result, txt_match_start_time, txt_match_play_time, txt_match_type;
    Ref<BattleLogItem1v1_User> player, opponent;
    Ref<Button> btn_replay;
    float default_height = 190, replay_height = 250;
    bool show_replay = false;  // it is unfolded

    void ScrollCellIndex(int index);
    void Setup(const Shared<UserMatchLog4>& matchLog4, const Shared<Profile>& profile);

    void OnBtnShowReplayButton();
    // Folds it open or shut, under the lock.
    void ShowReplayButton(std::function<void()> callback = {});
    void OnBtnReplay();
    void OnBtnRune();
    void OnBtnStatistics();

    FIELDS(ProfileBattleLogItem_1v1, tr_img_vs, tr_txt_wave, img_result_icon, txt_battle_result, txt_match_start_time,
           txt_match_play_time, txt_match_type, player, opponent, btn_replay, default_height, replay_height)
    BUTTONS(ProfileBattleLogItem_1v1, OnBtnShowReplayButton, OnBtnReplay, OnBtnRune, OnBtnStatistics)
    CALLS(ProfileBattleLogItem_1v1, ScrollCellIndex)

private:
    bool isCoop() const;
    void SetupMatchUI();
    void SetupMemeber();
    void SetupBattleInfo();
    Routine fold(std::function<void()> callback);

    Shared<UserMatchLog4> _user_match_log;
    int _owner_id = 0;  // of the profile
};

}  // namespace tarnhold
