#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class UIMatchStatus_CoopReward;
class UIMatchStatus_ModeWave;
class UIReplay2_PlayerDeck;
class UIReplay_PlayerAbility;
class UIReplay_PlayerCastleInfo;

// What lies over the field while a recorded match plays: both players' hands, the clock, and speed, pause and close.
class UIReplay2 : public UISingletonBattle<UIReplay2> {
public:
    static constexpr int ui_index_pvp = 0, ui_index_coop = 1;
    static constexpr float _min_time_scale = 0.5f, _max_time_scale = 4;
    template <class T>
    using ByLayout = std::array<Ref<T>, 2>;

    std::vector<Ref<Node>> tr_parent;  // the first two are those of two opponents
    ByLayout<Node> tr_top_ui, tr_bottom_ui;
    ByLayout<Image> img_pause;
    ByLayout<Text> txt_remain_time, txt_time_scale;
    Ref<Node> tr_castle_info;
    std::array<Ref<Node>, 2> tr_ability_root;
    std::vector<Ref<Button>> btn_record;
    Ref<Text> txt_match_time, txt_mode_wave;
    Ref<Animator> animator_coop_wave;
    Ref<UIMatchStatus_CoopReward> coop_reward;
    Ref<UIMatchStatus_ModeWave> ui_mode_wave;
    std::array<Ref<UIReplay2_PlayerDeck>, 2> arr_pvp_player, arr_coop_player;
    std::array<Ref<UIReplay_PlayerAbility>, 2> arr_ability;
    Ref<UIReplay_PlayerCastleInfo> castle_info;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    // The field has come; the match may begin.
    void replayReady();
    // The players' panels of this match, unless a recording does without them.
    void refreshPanels();
    void onFrame() override;
    void onHitCastle();
    void OnAnimationProcess(int index);

    void OnBtnSpeed();
    void OnBtnPause();
    void OnBtnClose();

    // 1, 2, 4, 0.5 and round again.
    static float nextSpeed(float speed) { return speed * 2 > _max_time_scale ? _min_time_scale : speed * 2; }

    // Nothing is recorded.
    void OnBtnCapture() {}
    void StartVideoCapture() {}
    void StopVideoCapture() {}
    void RefreshRecState() {}

    FIELDS(UIReplay2, tr_parent, tr_top_ui, tr_bottom_ui, img_pause, txt_remain_time, txt_time_scale, tr_castle_info,
           tr_ability_root, btn_record, txt_match_time, txt_mode_wave, animator_coop_wave, coop_reward, ui_mode_wave,
           arr_pvp_player, arr_coop_player, arr_ability, castle_info)
    BUTTONS(UIReplay2, OnBtnSpeed, OnBtnPause, OnBtnClose)
    CALLS(UIReplay2, OnAnimationProcess)

private:
    void preparePvp();
    void prepareCoop();
    Routine reportReady();
    void updateClock();
    void refreshControls();
    bool isUnderWay() const;
    int roomStatus() const;  // that of an ended match without one

    Shared<UserMatchLog4> _user_log;
    int _current_ui_index = ui_index_pvp;
    std::size_t _panel_count = 0;
    double _next_update_time = 0;
    float _current_time_scale = 1;
    bool _is_pause = false;
    bool _hide = false;  // it has been closed
};

}  // namespace tarnhold
