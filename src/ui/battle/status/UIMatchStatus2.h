#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class UIGuildHuntingModeNextInfo;
class UIMatchStatus_CoopWave;
class UIMatchStatus_ModeDamage;
class UIMatchStatus_ModeWave;
class UIOpponentDeck;
class UISingleModeProgress;

// The bar along the top of a match: the clock, what is known of the opponent, and the panels of the modes.
class UIMatchStatus2 : public UISingletonBattle<UIMatchStatus2> {
public:
    // What productCoopNextWave does with an announcement.
    static constexpr int announce_play = 0, announce_pause = 1, announce_resume = 2, announce_hide = 3;

    Ref<Node> tr_pivot;
    std::array<Ref<Node>, 4> tr_left_in_root;   // the clock, the frame of modes, the title of teams, the buttons
    std::array<Ref<Node>, 3> tr_right_in_root;  // one opponent, the frame of modes, a team of opponents
    std::array<Ref<Node>, 6> tr_mode_ui;
    Ref<Node> tr_sudden_death_root;
    Ref<Image> img_wave_gauge, img_sudden_death_gauge_player, img_sudden_death_gauge_opponent;
    Ref<Text> txt_remain_time, txt_progress_time, txt_progress_frame, txt_mode_wave_id;
    Ref<Text> txt_sudden_death_score_player, txt_sudden_death_score_opponent;
    Ref<Button> btn_menu, btn_quest, btn_win;
    Ref<Animator> ui_animator, timer_animator, timer_sudden_death_animator;
    Ref<Animator> mode_next_wave_animator, mode_next_unit_animator;
    Ref<Timeline> playable_single_next_wave;
    std::array<Ref<Timeline>, 2> playable_coop;  // an ordinary wave, that of a boss
    Ref<UIOpponentDeck> opponent_deck;
    std::array<Ref<UIOpponentDeck>, 3> opponent_deck_multi;
    Ref<CanvasGroup> root_wave_noti;
    Ref<Text> txt_wave_noti;
    Ref<UIMatchStatus_ModeDamage> damage_view;
    Ref<UIGuildHuntingModeNextInfo> guild_hunting_spanw_info;
    Ref<UIMatchStatus_CoopWave> item_root_coop_wave;
    Ref<UIMatchStatus_ModeWave> item_mode_wave;
    Ref<UISingleModeProgress> single_progress;

    // ---- a match
    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void Show() override;
    void Hide() override;
    // 0 it waits outside, 1 it comes, 2 the clock comes, 3 it leaves
    void PlayUIAnimation(int step);
    void OnAnimationProcess(int index);
    void onEnabled() override { exclusive_launch_for_fist_singlemode_tip = false; }
    void onFrame() override;

    void ShowLeftSideBtn(bool active);
    void HidePopups();
    void OnClickMenu();
    // An aid of testers and of the tutorial.
    void OnClickWin();
    void OnUpdateGauge(float value);

    // ---- the waves of a co-op match
    void updateNextWave();
    void productCoopNextWave(int index, int play_state);
    void pauseCoopNextWave();
    void resumeCoopNextWave() { productCoopNextWave(0, announce_resume); }
    void hideAllPlayAble();

    // ---- a hero is called home, or marches again
    void processSkillReturn(const Shared<LogicEvent>& e);
    void processSkillCancelReturn(const Shared<LogicEvent>& e);

    FIELDS(UIMatchStatus2, tr_pivot, tr_left_in_root, tr_right_in_root, tr_mode_ui, tr_sudden_death_root,
           img_wave_gauge, img_sudden_death_gauge_player, img_sudden_death_gauge_opponent, txt_remain_time,
           txt_progress_time, txt_progress_frame, txt_mode_wave_id, txt_sudden_death_score_player,
           txt_sudden_death_score_opponent, btn_menu, btn_quest, btn_win, ui_animator, timer_animator,
           timer_sudden_death_animator, mode_next_wave_animator, mode_next_unit_animator, playable_single_next_wave,
           playable_coop, opponent_deck, opponent_deck_multi, root_wave_noti, txt_wave_noti, damage_view,
           guild_hunting_spanw_info, item_root_coop_wave, item_mode_wave, single_progress)
    BUTTONS(UIMatchStatus2, OnClickMenu, OnClickWin)
    CALLS(UIMatchStatus2, OnAnimationProcess, OnUpdateGauge, pauseCoopNextWave, resumeCoopNextWave, _resetAniSpeed)

private:
    using Refresh = void (UIMatchStatus2::*)();

    void _hideAllRoot();
    void _setupMatch();
    void _setupMatch_Normal();
    void _setupMatch_Team();
    void _setupMatch_Challenge();
    void _setupMatch_SingleMode();
    void _setupMatch_Co_op_Pve();
    void _setupMatch_GuildHunting();
    void refreshEvery(double interval, Refresh refresh);

    void _update_Normal();
    void _updateMatchTime();
    void warnOfTime(int seconds);
    void announceBoost(int seconds);
    void _check_N_Update_SuddenDeath();
    void _update_SuddenDeathScore();
    void _updateMatchTime_Mode();
    void _update_SingleMode();
    void fadeWaveNotice();
    void _resetAniSpeed();

    LogicMatchBrain& _getMainBrain(int team_type) const;
    std::vector<Ref<UIOpponentDeck>> shownDecks() const;

    int _player_team_type = 0, _opponent_team_type = 1;
    Refresh _match_update_function = nullptr;
    double _add_next_update_time = 0, _next_update_time = 0;
    bool _sudden_death_mode = false;
    bool _next_wave_stop = false;  // the announced wave brings a boss
    int _mode_revision = -1, _mode_sub_revision = -1;
    float _pre_hp_ratio_player = 0, _pre_hp_ratio_opponent = 0;
    bool play_1m_sound = false, play_boost_sound_1 = false, play_boost_sound_2 = false, play_suddendeath = false;
    bool exclusive_launch_for_fist_singlemode_tip = false;
};

}  // namespace tarnhold
