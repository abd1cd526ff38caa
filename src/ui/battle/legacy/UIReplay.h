/*
 * Declares the replay HUD and the three panel types nested in it. UIReplay owns the match-wide
 * clocks and buttons and gives each UIReplay_PlayerDeck a brain; the deck passes that brain on to
 * its status panel and the player's log entry to its info panel. Each panel must be set up before
 * its onFrame does anything, as it returns while it has no match client.
 */
#pragma once

#include "ui/battle/replay/UIReplay_PlayerDeck_Item_Hero.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/shared/UISingletonBattle.h"

// The HUD of replays that came before the present one, with its panels.

namespace tarnhold {

// Has no onFrame: name and level are written once by Setup and don't change during the replay.
class UIReplay_PlayerDeck_Info : public Component {
public:
    Ref<Text> player_name;

    void Setup(const MatchLog_Player& player);

    FIELDS(UIReplay_PlayerDeck_Info, player_name)
};

// Follows mana, tier and population by revision, apart from the hand, so it redraws without the
// deck panel's help.
class UIReplay_PlayerDeck_Status : public Component {
public:
    Ref<Text> txt_mana, txt_boost, txt_population, txt_population_max, txt_tier;

    void Setup(LogicMatchBrain& brain);
    void onFrame() override;

    FIELDS(UIReplay_PlayerDeck_Status, txt_mana, txt_boost, txt_population, txt_population_max, txt_tier)

private:
    // onFrame tests this client but not the brain, so the two have to be set together, as Setup
    // does.
    Ref<MatchClient> _match_client;
    Ptr<LogicMatchBrain> _brain;
    int brain_revision = -1, population_revision = -1, _mana = 0;
};

// One player's side of the screen. The same type serves the two large panels and the six of a team
// match, which is why several widgets are optional.
class UIReplay_PlayerDeck : public Component {
public:
    Ref<UIReplay_PlayerDeck_Status> status;
    Ref<UIReplay_PlayerDeck_Item_Hero> item_hero;
    Ref<UIReplay_PlayerDeck_Item_HeroSkill> item_hero_skill;
    Ref<UIReplay_PlayerDeck_Return> item_return;
    Ref<UIReplay_PlayerDeck_Item_Card> item_default_spell, item_card_source;
    Ref<Node> item_card_root;
    Ref<UIReplay_PlayerDeck_Info> info;  // this and all below may be none
    Ref<Text> text_user_name, text_score, text_burning_hp;
    Ref<Image> icon_profile;

    void Setup(LogicMatchBrain& brain);
    // Called for the two large panels only; team panels keep the edge they have.
    void SetupHeroEdge(int edge_level) { item_hero->SetupEdge(edge_level); }
    // appear calls this after choosing the visible panels, for those that are active.
    void OnFrameAnimation() { item_hero->OnEdgeAnimation(); }
    void SetRandomCard(int index);
    void UpdateScore() {}
    void onFrame() override;

    FIELDS(UIReplay_PlayerDeck, status, item_hero, item_hero_skill, item_return, item_default_spell, item_card_source,
           item_card_root, info, text_user_name, text_score, text_burning_hp, icon_profile)

private:
    void drawHand();
    void countCastleHealth();

    Ref<MatchClient> _match_client;
    Ptr<LogicMatchBrain> _brain;
    // Rows are made from item_card_source and reused by index when the hand is redrawn.
    PooledRows<UIReplay_PlayerDeck_Item_Card> item_card_list;
    int _card_deck_revision = -1;
    double _next_update_score = 0;
    // The health figure last shown, where the next count starts.
    float _pre_player_hp_ratio = 1;
};

// Shares its match client with the panels through the singleton, so they can't be set up ahead of
// it.
class UIReplay : public UISingletonBattle<UIReplay> {
public:
    // Hashed when compiling; it names both the animator's parameter and its state.
    static constexpr int id_timer_ratio = nameHash("timer_ratio");

    Ref<Node> pivot_top, pivot_bottom, pivot_record_option;
    Ref<Node> tr_player_3v3, tr_opponent_3v3, tr_challenge_left, tr_challenge_right, tr_limpidity_btn;
    Ref<Animator> timer_animator;
    Ref<Text> txt_remain_time, txt_sta_burning_time, txt_replay_remain_time, txt_challenge_time, txt_challenge_frame,
        txt_wave_sequence, text_timescale;
    Ref<Image> image_recoding_state, image_pause, icon_rec_state;
    // Used in all but team matches, which fill the arrays below instead.
    Ref<UIReplay_PlayerDeck> player_deck, opponent_deck;
    std::array<Ref<UIReplay_PlayerDeck>, 3> player_deck_3v3, opponent_deck_3v3;
    Ref<Button> btn_pause, btn_timescale, btn_close, btn_record, btn_share;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void Show() override;
    void onFrame() override;
    void onPause(bool paused) override;
    void OnReplyEnd();

    void OnBtnTimeScale();
    void OnBtnClose();
    void OnBtnRecordOption();

    // Nothing follows from these.
    void OnBtnPause() {}
    void onBtnCapture() {}
    void StartVideoCapture() {}
    void StopVideoCapture() {}
    void OnBtnShare() {}
    void OnAnimationProcess(int index) {}
    void OnAddDeckItemRandomCard() {}

    FIELDS(UIReplay, pivot_top, pivot_bottom, pivot_record_option, tr_player_3v3, tr_opponent_3v3, tr_challenge_left,
           tr_challenge_right, tr_limpidity_btn, timer_animator, txt_remain_time, txt_sta_burning_time,
           txt_replay_remain_time, txt_challenge_time, txt_challenge_frame, txt_wave_sequence, text_timescale,
           image_recoding_state, image_pause, icon_rec_state, player_deck, opponent_deck, player_deck_3v3,
           opponent_deck_3v3, btn_pause, btn_timescale, btn_close, btn_record, btn_share)
    BUTTONS(UIReplay, OnBtnTimeScale, OnBtnClose, OnBtnRecordOption, OnBtnPause)

private:
    void setupDecks();
    Routine appear();
    void enterSuddenDeath();
    void updateChallengeClock();
    void updateMatchClock();
    void setSpeed(float speed);

    double _next_update_time = 0;
    // Holds the chosen speed and is what the next press steps on from; the engine's time scale is
    // set separately.
    float _time_scale = 1;
    // Set on entering sudden death and cleared by PrepareBattle.
    bool _sudden_death_mode = false;
    // The log's elapsed frames, from which the remaining replay time is counted.
    int _replay_end_frame = 0;
};

}  // namespace tarnhold
