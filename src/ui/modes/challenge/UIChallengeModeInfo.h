#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct Ranker;
struct RefActor;
class UIChellengeModeRank_Slot;
class UIGauge_Board;
class UIGauge_RewardItem;
struct UserChallengeModeRecordSeason;

// The challenge of the season: its boss and hero, the best times, and the rewards for time played.
class UIChallengeModeInfo : public UIWindow<UIChallengeModeInfo> {
public:
    static constexpr int frame_font_size = 20;

    Ref<UIBlurredBackground> background;
    std::array<Ref<Node>, 2> amount_displays;  // the price, the free entries
    Ref<Text> txt_best_time, txt_acc_time, txt_my_rank, txt_boss_name, txt_boss_skill, txt_cost, txt_season_remain,
        txt_free_count, txt_button_title;
    Ref<Image> img_payment, img_season_hero, img_boss;
    Ref<Button> btn_start;
    std::vector<Ref<UIChellengeModeRank_Slot>> rank_items;
    Ref<Node> txt_no_rankers;
    Ref<Node> tr_lock;  // over the start button
    Ref<Text> txt_lock;
    Ref<UICardHeroEdge> hero_edge;
    Ref<UIGauge_Board> reward_board;

    int this_season_hero_id = -1;
    int my_rank = -1;
    bool user_score_update = true;  // until the first rankers have come

    // "12:03.4", of tenths of a second.
    static std::string timeText(std::int64_t frames);

    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void PushTurnOn() override;
    void ComeBackTurnOn() override;
    void onEnabled() override;
    // A match starts: Hide leaves the screen in its place.
    void SetDontDisable();
    // All that it shows, of the season that runs.
    void updateUserRecord();
    void RefreshRewardInfo();
    void RefreshRankItmes(const std::vector<Shared<Ranker>>& rankers);
    void GetReward(Ref<UIGauge_RewardItem> item);

    void OnBtnMatchStart();
    void OnBtnStartChallenge();
    void onBtnContinueChallenge();
    void OnBtnSeasonInfo();
    void OnBtnRankDetail();
    void OnBtnStory();
    void OnBtnClose();

    FIELDS(UIChallengeModeInfo, background, amount_displays, txt_best_time, txt_acc_time, txt_my_rank, txt_boss_name,
           txt_boss_skill, txt_cost, txt_season_remain, txt_free_count, txt_button_title, img_payment, img_season_hero,
           img_boss, btn_start, rank_items, txt_no_rankers, tr_lock, txt_lock, hero_edge, reward_board)
    BUTTONS(UIChallengeModeInfo, OnBtnMatchStart, OnBtnSeasonInfo, OnBtnRankDetail, OnBtnStory, OnBtnClose)

private:
    bool isBelowItsLeague() const;
    void showBoss();
    void showEntry();
    void showSeasonTime();
    void refreshSeason();
    void requestRankers();
    Routine refreshEachMinute();
    void uncover();

    Row<RefActor> _current_boss;
    int _challenge_need_league = 3;
    Shared<UserChallengeModeRecordSeason> SeasonBestData;
    bool _dont_disable = false;
    bool _covered = false;  // by a screen of its own
    engine::RoutineHandle _refreshing;
};

}  // namespace tarnhold
