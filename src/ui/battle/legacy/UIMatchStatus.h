/*
 * Declares the battle status bar: its nodes, texts and animators, the entry points called during a
 * match, and the private state that ties them together. A match goes through PrepareBattle, Show
 * and then onFrame, while PlayUIAnimation and OnAnimationProcess take step numbers. The private
 * revisions remember what has already been drawn, so each must be reset in PrepareBattle when a
 * new one is added.
 */
#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Used here as a reference parameter, so a declaration is enough; the .cpp includes the full room.
class LogicMatchRoom_SingleMode;
class UIEmotionBubble;
class UIEmotion_Item;
class UINetAntenna;
class UIOpponentDeck;
class UIOpponentDeckMulti;

// The status bar that came before the present one.
class UIMatchStatus : public UISingletonBattle<UIMatchStatus> {
public:
    Ref<Node> pivot_top, root_timer, root_timer_sudden_death, base_challenge_time, tr_challenge_next_root, tr_wave_noti;
    Ref<Text> txt_remain_time, txt_challenge_time, txt_challenge_time_frame, txt_remain_time_sudden_death,
        txt_title_sudden_death;
    Ref<Text> txt_wave_num, txt_wave_noti, opponent_name, opponent_trophy, opponent_score, player_score, txt_team_score,
        txt_guild_name;
    Ref<Image> remain_time_icon, gauge_wave_base, gauge_wave, opponent_league_icon, opponent_gauge, player_gauge,
        trophy_icon;
    Ref<Image> image_recoding_state, icon_guild_back, icon_guild_symbol, icon_next_unit, icon_old_unit;
    Ref<UINetAntenna> opponent_antenna;
    Ref<Button> btn_menu, btn_quest, btn_win, btn_mode_win, btn_hack_win;
    Ref<UIOpponentDeck> opponent_deck;
    Ref<UIOpponentDeckMulti> opponent_deck_multi;
    Ref<Animator> ui_animator, timer_animator, timer_animator_sudden_death, challenge_wave_animator, challenge_next_ani;
    std::vector<Ref<UIEmotionBubble>> emotion_bubble, emotion_bubble_player_team, emotion_bubble_opponent_team;
    std::vector<Ref<UIEmotion_Item>> unit_emoticon, unit_emoticon_player_team, unit_emoticon_opponent_team;
    Ref<Node> tr_oppoent_deck, rt_root_emotion_player, rt_root_emotion_opponent, tr_test_coop_root;
    // Added to the x of both the opponent's deck and the guild plate, so the two keep their
    // distance from each other.
    float move_opponent_deck = 0;  // on a narrow screen
    Ref<Text> txt_test_coop_item, txt_test_boss_info, txt_test_boss_remain;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void Show() override;
    void onEnabled() override;
    void onFrame() override;
    // 0 it waits outside, 1 it comes, 2 the clock comes, 3 it leaves
    void PlayUIAnimation(int index);
    // 1 hides the match start screen, 2 ends the opening of sudden death, 3 shows both castle
    // scores, 5 writes the challenge wave number and 6 is passed on to the visible opponent deck.
    // Other numbers do nothing, and so does a call without a match.
    void OnAnimationProcess(int index);

    // Ignored in the first lesson and while sudden death is opening.
    void ShowLeftSideBtn(bool active);
    void HidePopups();
    void OnClickQuest();
    void OnClickMenu();
    void OnClickWin();

    // Team types are the match's own numbers, as stored by PrepareBattle, and not an index for
    // mine and theirs.
    Shared<BattleUserData> getBattleUserData(int team_type) const;
    Shared<BattleGuildData> getBattleGuildData(int team_type) const;
    IntFloat getTownHallHp(int team_type) const;
    // Falls back to 1 when the team has no castle, unlike getTownHallHp, which falls back to a
    // default IntFloat.
    IntFloat getTownHallHpMax(int team_type) const;

    // Nothing follows from these.
    void ResetTeamEmotion() {}
    // Empty bodies keep these callable, so callers need no test for which status bar is in use.
    void ShowTutorialResultEmotion() {}
    void HideTutorialNPCSpeech() {}
    void ShowTutorialNPCNextArrow() {}
    void HideEmotionBubble() {}
    void HideEmotionBubbleTeamMatch() {}
    void OnPvPHackWin() {}

    // A new node, text or list has to be entered here as well as declared above. The private state
    // is left out, as PrepareBattle sets it from code.
    FIELDS(UIMatchStatus, pivot_top, root_timer, root_timer_sudden_death, base_challenge_time, tr_challenge_next_root,
           tr_wave_noti, txt_remain_time, txt_challenge_time, txt_challenge_time_frame, txt_remain_time_sudden_death,
           txt_title_sudden_death, txt_wave_num, txt_wave_noti, opponent_name, opponent_trophy, opponent_score,
           player_score, txt_team_score, txt_guild_name, remain_time_icon, gauge_wave_base, gauge_wave,
           opponent_league_icon, opponent_gauge, player_gauge, trophy_icon, image_recoding_state, icon_guild_back,
           icon_guild_symbol, icon_next_unit, icon_old_unit, opponent_antenna, btn_menu, btn_quest, btn_win,
           btn_mode_win, btn_hack_win, opponent_deck, opponent_deck_multi, ui_animator, timer_animator,
           timer_animator_sudden_death, challenge_wave_animator, challenge_next_ani, emotion_bubble,
           emotion_bubble_player_team, emotion_bubble_opponent_team, unit_emoticon, unit_emoticon_player_team,
           unit_emoticon_opponent_team, tr_oppoent_deck, rt_root_emotion_player, rt_root_emotion_opponent,
           tr_test_coop_root, move_opponent_deck, txt_test_coop_item, txt_test_boss_info, txt_test_boss_remain)
    BUTTONS(UIMatchStatus, OnClickQuest, OnClickMenu, OnClickWin)
    CALLS(UIMatchStatus, OnAnimationProcess)

private:
    void fitNarrowScreen();
    void setupOpponent();
    void SetupGuildInfo();
    void UpdateRemainTime();
    void UpdateChallengeModeTime();
    void UpdateSingleModeWave();
    // Called when the last sub-wave of a main wave has begun, so the notice is worked out once per
    // main wave.
    void planWaveNoti(const LogicMatchRoom_SingleMode& room);
    Routine _HideWaveNoti();
    void _updateCoopMode();
    void updateSuddenDeath();
    void announceWave();
    std::string _testText(int boss_id) const;
    // Returns a reference, so there is no null to test; a match must be running.
    LogicMatchBrain& brainOf(int team_type) const;
    bool isType(std::initializer_list<int> types) const;

    // Placeholders until PrepareBattle asks the client; the player is not bound to be team 0.
    int _player_team_type = 0, _opponent_team_type = 1;
    double next_update_time = 0, next_update_challenge_time = 0;
    // Each holds the last revision acted on, and -1 means none yet. They are separate because
    // castle, single mode, challenge and co-op waves count independently.
    int _opponent_town_hall_reivison = -1, _opponent_wave_revision = -1, _challenge_wave_revision = -1,
        _transport_revision = -1;
    // The main wave is the number last shown. The sub-wave is the one the next update will count,
    // so it runs one ahead of the gauge and exceeds the wave's maximum after the last one.
    int _singlemode_main_wave = -1, _singlemode_sub_wave = -1;
    int _show_next_wave_noti = 0;      // the frame at which the next wave is announced; 0: none
    int _next_wave_noti_pre_time = 2;  // seconds before that wave
    std::vector<Ref<Text>> _list_coop_item;
    // The first stays set from the start of sudden death until the next PrepareBattle and also
    // picks the closing animation. The second covers just the opening animation.
    bool _sudden_death_mode = false, _changing_sudden_time = false;
    // The ratios last shown, not the current ones; they serve as the starting point of the next
    // score change.
    float _pre_opponent_hp_ratio = 1, _pre_player_hp_ratio = 1;
};

}  // namespace tarnhold
