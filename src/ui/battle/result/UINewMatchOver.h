/*
 * Declares the result screen of a match, together with a panel for one player's deck and two small
 * structs for rows of rewards. The panel methods take no data from each other. They read shared
 * private state instead: the match type, the frame count, the replay flag and the second answer,
 * so these must be set before SetupInform and SetupReward run. Both reach the second answer
 * through playerAck and still work when it is absent. In a raid, PrepareGuildHuntingUI stores the
 * points that StartGaugeEffect later animates, so it has to come first.
 */
#pragma once

#include "engine/loop/Routine.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class Item_Skin;
class MatchClientTownHall;
class MatchEndSecondAckMember;
struct RewardDataSetForClient;
struct RewardItemInfo;

// A player of the match, and the cards that they used.
class UINewMatchOver_PlayerDeck : public Component {
public:
    // When true, Setup replaces the member's name with a fixed one from the string table in
    // single_mode and training matches.
    bool is_others = false;
    Ref<Image> icon_player_board, icon_player, icon_hero;
    Ref<Text> txt_player_name, txt_guild_name;
    std::vector<Ref<Image>> icon_crews;

    // Needs a brain whose start member is set. It may write to that member's user data, so a call
    // can change more than this panel.
    void Setup(int match_type, const LogicMatchBrain& brain);

    FIELDS(UINewMatchOver_PlayerDeck, is_others, icon_player_board, icon_player, icon_hero, txt_player_name,
           txt_guild_name, icon_crews)

private:
    void showCards(const LogicMatchCardDeck& deck);
};

// The end of a match. The server's first answer says who has won, and starts the finale on the field; the second
// brings points and rewards, which are shown when the finale is over.
class UINewMatchOver : public UISingletonBattle<UINewMatchOver> {
public:
    // One row of the result: a root to switch, a picture and a value. The methods can be const
    // because they change the nodes behind the references and not the struct.
    struct ResultItem {
        Ref<Node> root_result;
        Ref<Image> img_result;
        Ref<Text> txt_result_value;
        FIELDS(ResultItem, root_result, img_result, txt_result_value)

        void set_is_active(bool active) const { root_result->setActive(active); }
        // Turns the row on along with its value text, which showCardPack may have hidden on its
        // own.
        void show(std::string value) const;
    };
    // It may also say that there are no points.
    struct BattlePassResultItem : ResultItem {
        // Switched by set_is_show, while root_result follows set_is_active. The two are separate
        // so that the item can be visible with txt_empty in place of a number.
        Ref<Node> root;
        Ref<Text> txt_empty;
        FIELDS_OF(BattlePassResultItem, ResultItem, root, txt_empty)

        void set_is_show(bool shown) const { root->setActive(shown); }
        // Hides the method of the base and is not virtual. Called through a ResultItem reference,
        // the base version would run and txt_empty would keep its old state.
        void set_is_active(bool active) const;
    };

    Ref<Node> tr_title_win, tr_title_defeat;
    Ref<Text> txt_win_title, txt_defeat_title;
    Ref<Node> part_reward, part_btn, root_wait_second_ack, background;
    Ref<Button> btn_confirm, btn_replay, btn_enforce, btn_effect_replay_test;
    Ref<Node> _tr_hero_part, _tr_hero_puppet, _tr_hero_speech;
    Ref<Text> _txt_hero_speech;

    Ref<Node> root_lageue_cp, root_play_decks, root_single_stage;
    Ref<Text> txt_league_cp, txt_stage_title;
    // showDecks hides all four and then fills the pair that fits the match type.
    Ref<UINewMatchOver_PlayerDeck> pvp_opponent_deck, pvp_player_deck, coop_other_deck, coop_player_deck;

    Ref<Node> root_guildhunting_inform, rt_guildhunting_new_high_score_achive, rt_guildhunting_sld_eff;
    Ref<Text> txt_guildhunting_result_ponit, txt_guildhunting_stage_title, txt_guildhunting_stage_clear_ratio,
        txt_guildhunting_stage_acc_point;
    // Both run from 0 to the raid's point goal. The first stays at the points from before the
    // battle, while the second moves on to the new total.
    Ref<Slider> sld_before_gauge, sld_result_gauge;

    Ref<Node> root_challenge, rt_challenge_record;
    Ref<Text> txt_challenge_time, txt_challenge_rank;
    Ref<Node> quest_place;  // free for the quests that have moved, once all is counted
    Ref<Node> root_result, part_reward_common, part_result_coop, part_guildhunting_reward, part_reward_event;
    // Written more than once: SetupReward sets a default, then showCommonReward or showCoopResult
    // may replace it. The last writer wins, so the order matters.
    Ref<Text> txt_reward_title;
    ResultItem reward_cardpack_slot, reward_gold, reward_coop_gold, result_coop_time, result_coop_wave,
        reward_guildhunting_join, reward_event, reward_event_coin;
    BattlePassResultItem reward_battlepsss_point;
    // Indexed by rarity minus one and clamped to the ends, so the list must hold at least one
    // entry.
    std::vector<Ref<Node>> cardpack_rarity_effects;
    Ref<Node> root_cardpack_stack_is_full, aleady_rewarded, root_battlepass_help;
    Ref<Text> txt_victory_amount, txt_defeat_amount, txt_daily_defeat_obatainmable__amount;

    // As they were before the match's points came.
    int pre_cp_point = 0;
    // A longer time is the better one: the record mark appears when the season's best is above
    // this value.
    std::int64_t pre_challenge_time = 0;
    bool pre_milesstone_aquirale = false;

    void InitSingleton() override;
    void InitUserData() override;
    void ApplyEndResult(const Shared<TcpMapPacket>& ack, bool replay);
    void StartShow(const Shared<TcpMapPacket>& ack);
    void HideMatchError();

    int result_state() const { return _result_state; }
    bool is_win() const;
    // Looks the brain up through the current match client at each call, so it can be used only
    // while there is one.
    LogicMatchBrain& player_brain() const { return getMatchClient()->getPlayerBrain(); }

    void OnBtnConfirm();
    void OnBtnBackButton();
    void OnBtnReplay();
    void OnBtnResultReplay();
    void OnBtnBattlePassHelp();

    // ---- cues of the finale
    void ProductDestroy_Zoom();
    void ProductDestroty_TownHall();
    void OnPlayHeroVoice();
    void OnAnimationProcess(int index);
    void StartGaugeEffect();

    FIELDS(UINewMatchOver, tr_title_win, tr_title_defeat, txt_win_title, txt_defeat_title, part_reward, part_btn,
           root_wait_second_ack, background, btn_confirm, btn_replay, btn_enforce, btn_effect_replay_test,
           _tr_hero_part, _tr_hero_puppet, _tr_hero_speech, _txt_hero_speech, root_lageue_cp, root_play_decks,
           root_single_stage, txt_league_cp, txt_stage_title, pvp_opponent_deck, pvp_player_deck, coop_other_deck,
           coop_player_deck, root_guildhunting_inform, rt_guildhunting_new_high_score_achive, rt_guildhunting_sld_eff,
           txt_guildhunting_result_ponit, txt_guildhunting_stage_title, txt_guildhunting_stage_clear_ratio,
           txt_guildhunting_stage_acc_point, sld_before_gauge, sld_result_gauge, root_challenge, rt_challenge_record,
           txt_challenge_time, txt_challenge_rank, quest_place, root_result, part_reward_common, part_result_coop,
           part_guildhunting_reward, part_reward_event, txt_reward_title, reward_cardpack_slot, reward_gold,
           reward_coop_gold, result_coop_time, result_coop_wave, reward_guildhunting_join, reward_event,
           reward_event_coin, reward_battlepsss_point, cardpack_rarity_effects, root_cardpack_stack_is_full,
           aleady_rewarded, root_battlepass_help, txt_victory_amount, txt_defeat_amount,
           txt_daily_defeat_obatainmable__amount)
    BUTTONS(UINewMatchOver, OnBtnConfirm, OnBtnBackButton, OnBtnReplay, OnBtnResultReplay, OnBtnBattlePassHelp)
    CALLS(UINewMatchOver, ProductDestroy_Zoom, ProductDestroty_TownHall, OnPlayHeroVoice, OnAnimationProcess,
          StartGaugeEffect)

private:
    using Rewards = Shared<RewardDataSetForClient>;

    // ---- the finale
    void resetUI();
    void readFirstAck();
    void prepareTimeline();
    void prepareField();
    Routine playFinale();
    void SetupResultUIState();

    // ---- the presentation
    Routine present();
    void LoadHeroPuppet();
    void releaseHeroPuppet();
    Row<RefActor> shownHero() const;
    void SetupResultSound();
    void continueTutorial();

    // ---- its panels
    void SetupInform();
    void showPoints(const MatchEndSecondAckMember& ack);
    void showDecks();
    void showChallenge();
    void SetupReward();
    void showCommonReward(const Rewards& rewards);
    // Returns whether anything was shown. The callers use a false to keep a raid's reward part
    // hidden, or to decide on the note about a stage already rewarded.
    bool showPayment(const ResultItem& item, const Rewards& rewards);
    void showCardPack();
    void showBattlePassPoints(const Rewards& rewards);
    void showCoopResult(const Rewards& rewards);
    void showEventReward(const ResultItem& item, const std::vector<RewardItemInfo>& gained);
    void CheckMissions();
    void PrepareGuildHuntingUI(const MatchClient& match_client);
    void showRaidPointsBefore(int points);
    void showRaidPoints(float points);
    Routine GuildHuntingGaugeuUpProgress(float from, float to, double seconds);

    Shared<MatchEndSecondAckMember> playerAck() const;  // none when the answer lacks it
    bool isAgainstWaves() const;                        // nobody wins or loses these
    bool isWatched() const;

    int match_type = -1;
    int _result_state = -1;
    int end_reason = -1;
    // Divided by FrameTime::per_second for the time in seconds.
    int match_all_frame = -1;
    bool is_replay = false;
    Shared<TcpMapPacket> match_end_ack_first, match_end_ack_second;
    bool end_match_process_first = false, recive_second_ack = false;
    Row<RefActor> ref_player_hero;
    // Its member_id is both the index into the second answer's members and the key of the player's
    // own brain, so it must be set before the panels are filled.
    Shared<BattleUserData> player_user_data;
    Ref<MatchClientTownHall> _product_target_townhall;
    Ref<Item_Skin> _hero_puppet_skin;
    engine::RoutineHandle _finale;
    // A member and not a local, because the refresh callback of a raid reads it after
    // PrepareGuildHuntingUI has returned.
    int raid_slot_id = -1;
    // The first is kept at 0 or above, and the second is the damage of this battle alone. With 300
    // and 120, the gauge runs from 300 to 420.
    int guild_hunting_before_point = 0, guild_hunting_total_point = 0;
};

}  // namespace tarnhold
