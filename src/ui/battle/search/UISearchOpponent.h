#pragma once

#include <vector>
#include "match/client/Forward.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UILeagueIcon;

// The ferry that crosses the lake while a match is sought.
class UISearchOpponent_Ship : public Component {
public:
    Ref<Node> tr_speech_bubble, tr_ship;
    Ref<Button> btn_next_tip;
    Ref<Image> img_tip_base, img_next_tip_icon;
    Ref<Text> txt_tooltip;
    std::vector<Shared<Sprite>> sprites;
    Ref<Animator> controller;

    FIELDS(UISearchOpponent_Ship, tr_speech_bubble, tr_ship, btn_next_tip, img_tip_base, img_next_tip_icon, txt_tooltip,
           sprites, controller)
};

// The curtain between the lobby and a match, in both directions.
class UISearchOpponent : public UIWindow<UISearchOpponent> {
public:
    // Templates.
    struct Background {
        Ref<Node> cloud, base_ui;
        Ref<UISearchOpponent_Ship> ship;
        FIELDS(Background, cloud, base_ui, ship)
    };
    static constexpr int event_none = 0, event_winter = 1;

    std::array<Background, 2> backgrounds;  // by event
    Ref<Node> root_scenery, root_ship;
    std::array<Ref<Node>, 4> tag_play_mode;
    Ref<Text> txt_title_mode;
    Ref<PopupAnimation> popup_tooltip_casual;
    Ref<Node> root_bottom_ui, cancel_board;
    Ref<Image> in_fade;
    std::vector<Ref<Node>> tr_bg_obj;
    Ref<Text> txt_league_score, txt_estimated_time, txt_elapsed_time, txt_searching;
    Ref<Button> btn_cancel, btn_record;
    Ref<UILeagueIcon> icon_league;
    Ref<Image> icon_league_sub_id, icon_star;
    float ui_move_time_open = 1, match_start_delay = 0.5f, match_start_ui_delay = 0.5f;

    // The frames of honour of both heroes, noted for the hand and the opponent's panel.
    int hero_edge = 1, oppnent_edge = 1;

    void InitSingleton() override;
    // An unknown event changes nothing.
    void ChangeEventBackground(int event_id);

    // ---- into a match
    void Show() override;
    void StartOpenAnimation_NewMatchClient(Ref<MatchClient> match_client, std::function<void()> complete_callback);
    void setMatchWaitingEstimatedTime(int estimated_time);
    void setMatchStepText(std::string_view str_id);
    void setMatchCancelable(bool cancelable);
    void NewMatchClient_ShowMatchStartUI(Ref<MatchClient> match_client, std::function<void()> complete_callback);
    void onFrame() override;

    // ---- back to the lobby
    void ReturnToCastle();
    void StartGoBackCastleAnimation(bool is_error, int reserve_type);

    void OnCancel();
    void OnBtnBack();
    void OnNextTip();
    void onBtnCapture();
    void OnAnimationShipSprite(int index);
    void SetEnabledBaseUI(bool active);

    FIELDS(UISearchOpponent, backgrounds, root_scenery, root_ship, tag_play_mode, txt_title_mode, popup_tooltip_casual,
           root_bottom_ui, cancel_board, in_fade, tr_bg_obj, txt_league_score, txt_estimated_time, txt_elapsed_time,
           txt_searching, btn_cancel, btn_record, icon_league, icon_league_sub_id, icon_star, ui_move_time_open,
           match_start_delay, match_start_ui_delay)
    BUTTONS(UISearchOpponent, OnCancel)
    CALLS(UISearchOpponent, OnBtnBack, onBtnCapture, OnAnimationShipSprite, SetEnabledBaseUI)

private:
    Routine open(std::function<void()> complete_callback);
    void setupMode();
    void showTag(int index);
    void showLeague();
    void refreshTimeTexts();
    Routine handOver(Ref<MatchClient> match_client, std::function<void()> complete_callback);
    void readMembers(const MatchClient& match_client);
    Routine goBack(bool is_error, int reserve_type);
    void playLobbyTimeline(int reserve_type);

    // The background that stands, and its parts.
    int current_event_id = -1;
    Ref<Node> current_cloud, current_baseUI;
    Ref<UISearchOpponent_Ship> current_ship;
    Ref<Image> img_base_top, img_base_bottom, ship_sprite_rednerer;
    Ref<Text> txt_tooltip;
    std::vector<Shared<Sprite>> sprites_ship;

    Ref<MatchClient> _match_client;
    int _match_type = 0;
    int _estimated_seconds = -1;  // not known yet
    int _elapsed_seconds = 0;
    double _start_time = 0, _next_update_time = 0;
    std::vector<int> _list_one_line_tips_common, _list_one_line_tips_casual, _list_one_line_tips_team;
    Ptr<const std::vector<int>> _list_one_line_tips;
    std::size_t cur_tooltip_index = 0;
};

// Hides all that lies over the field, which also ends a pause that one of these screens holds.
void closeBattleHud();

}  // namespace tarnhold
