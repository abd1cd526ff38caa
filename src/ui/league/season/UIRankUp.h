#pragma once

#include <array>
#include <utility>
#include <vector>

#include "ui/collection/deck/CompareCard.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICastleUnlockCard;
class UILeagueIcon;
struct RefActor;
struct RefLeague;

// Presents a new league: its emblem, then what it unlocks and pays. A demotion has only the first page.
class UIRankUp : public UIWindow<UIRankUp> {
public:
    Ref<UILeagueIcon> pivot_league_icon;
    Ref<Text> text_league, text_league_desc, text_league_point, text_map_name;
    Ref<Text> txt_victory_reward_gold, txt_match_reward_value, txt_no_season_reward, txt_continue;
    Ref<Image> img_league_map, img_match_reward, img_season_reward;
    std::array<Ref<Node>, 2> tr_page, part_unlock;  // of the second: the map, the cards
    std::array<Ref<Timeline>, 2> timeline;
    std::vector<Ref<Node>> rankupEffects, effects_league;  // by the league's number - 1
    Ref<Node> effect_rank_up, tr_effect_final_league, contents_root;
    Ref<Button> btn_screen;
    Ref<UICastleUnlockCard> item_source;
    Ref<ScrollView> sr_unlock_card_root;
    float hide_delay = 0;

    void InitUserData() override;
    // The next presentation starts from the player's present league.
    void InitLeaugeId();
    void PrePareTutorial() { _cur_league = 0; }

    void ShowRankUp();
    void Check_N_Show();
    void Show() override { throw Error("Invalid Call > Use ShowRankUp"); }
    void Hide() override;
    bool rankup_product() const { return _rankup_product; }
    // Whether a new league has been presented since this was last asked.
    bool takePresented() { return std::exchange(_presented, false); }

    void OnTimelineEvent();
    void SetEnableScreenButton();
    void Acitve_SkipButton(bool active);

    void OnBtnScreen();
    void OnBtnSkip();
    void OnBtnBackButton();
    void OnBtnBootyBox();
    void OnBtnSeasonRewardBox();

    // For developers.
    void RankUpTest() { RankupTestByEditor(_next_league); }
    void RankupTestByEditor(int leagueID);

    // The rarest first.
    static bool CompareCard(const Row<RefActor>& a, const Row<RefActor>& b);

    void onDisabled() override;

    FIELDS(UIRankUp, pivot_league_icon, text_league, text_league_desc, text_league_point, text_map_name,
           txt_victory_reward_gold, txt_match_reward_value, txt_no_season_reward, txt_continue, img_league_map,
           img_match_reward, img_season_reward, tr_page, part_unlock, timeline, rankupEffects, effects_league,
           effect_rank_up, tr_effect_final_league, contents_root, btn_screen, item_source, sr_unlock_card_root,
           hide_delay)
    BUTTONS(UIRankUp, OnBtnScreen, OnBtnSkip, OnBtnBackButton, OnBtnBootyBox, OnBtnSeasonRewardBox)
    CALLS(UIRankUp, OnTimelineEvent, SetEnableScreenButton)
    CUES("timeline: OnTimelineEvent OnTimelineEvent")

private:
    bool isPromotion() const { return _cur_league < _next_league; }
    bool isDemotion() const { return _next_league < _cur_league; }
    void present(int from, int to);
    // It takes a tap when its timeline has played.
    void showPage(int page, float longer);
    void allowTap(bool allowed);
    void celebrate(int number);
    void showUnlockedCards();
    void showUnlockedMap(const RefLeague& reached);
    void showRewards(const RefLeague& reached);
    static Routine offerPackage(int league_id);

    int _cur_league = -1, _next_league = -1;
    int timelineEventIndex = 0;
    bool _rankup_product = false, _skip_button_lock = true, _presented = false;
    PooledRows<UICastleUnlockCard> unlock_card_list;
};

}  // namespace tarnhold
