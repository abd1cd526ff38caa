#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UILeagueIcon;
class UISeasonEnd_CardItem;
struct RefLeague;
struct RewardDataSetForClient;
struct SnapShotData_League;

class UIHeroItem_SeasonEnd : public Component {
public:
    Ref<Image> icon_hero, ui_hero_edge;
    Ref<Text> txt_win_count, txt_name;

    // False for an unknown hero or frame.
    bool SetHeroData(int ref_id, int edge_level, int win_count);

    FIELDS(UIHeroItem_SeasonEnd, icon_hero, ui_hero_edge, txt_win_count, txt_name)
};

// How the last season has ended: the league, the heroes and cards, the chest. The last tap opens that.
class UISeasonEnd : public UIWindow<UISeasonEnd> {
public:
    static constexpr int add_value_to_season_reward_virtual_id = 30'000'000, last_season_slot = 2;

    Ref<UIHeroItem_SeasonEnd> hero_item_source;
    Ref<UISeasonEnd_CardItem> card_item_source;
    Ref<Node> tr_hero_contents_root, tr_card_contents_root, tr_reward, icon_next_page;
    Ref<UILeagueIcon> league_icon;
    Ref<Text> txt_league_name, txt_score, txt_score2, txt_season_win_count, txt_reward_name, txt_page;
    Ref<Image> icon_reward;
    std::array<Ref<Node>, 3> tr_page;
    std::array<Ref<Timeline>, 3> timeline;
    std::vector<Ref<Node>> effects_league;  // by the league's number - 1
    Ref<Button> btn_screen;
    float anim_delay = 0.08f;

    bool is_product = false;         // it is due or running, and other screens wait
    int slot_id = last_season_slot;  // for the next showing
    int cur_score = 0;

    void InitUserData() override;

    // The set may be none.
    void Show(const Shared<RewardDataSetForClient>& reward_info);
    // Not for a player who had no points.
    void Show() override;
    void ShowTest();

    void OnBtnScreen();
    void OnBtnBackButton() { OnBtnScreen(); }
    void OnAnimationProcess(int index);

    FIELDS(UISeasonEnd, hero_item_source, card_item_source, tr_hero_contents_root, tr_card_contents_root, tr_reward,
           icon_next_page, league_icon, txt_league_name, txt_score, txt_score2, txt_season_win_count, txt_reward_name,
           txt_page, icon_reward, tr_page, timeline, effects_league, btn_screen, anim_delay)
    BUTTONS(UISeasonEnd, OnBtnScreen, OnBtnBackButton)
    CALLS(UISeasonEnd, OnAnimationProcess)
    CUES("timeline: 1 2 10")

private:
    void begin();
    bool readSeason();
    bool readChest();
    bool hasChest() const;

    // The heroes and cards stay beside the chest.
    void showPage();
    Routine skipPage();
    void showHeroesAndCards();
    // All that an item shows lies in its one child.
    Routine reveal(Ref<Node> item, int place);
    Routine bowOut(Ref<Node> holder);
    void openChest();
    void close();

    int _cur_step = 0, _step_end = 3;
    bool _end_ui_ani = true;  // the page has played
    Shared<SnapShotData_League> _season_data;
    Row<RefLeague> _ref_league;
    Shared<RewardDataSetForClient> _reward_info;
    PooledRows<UIHeroItem_SeasonEnd> _array_hero_item;
    PooledRows<UISeasonEnd_CardItem> _array_card_icon;
};

}  // namespace tarnhold
