/*
 * Declares the season record page. The list and the current index are its whole position: both
 * arrows go through turnTo, which checks the range before it changes anything.
 */
#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/profile/UIProfileBase.h"
#include "ui/league/season/PrevSeasonRecrod.h"

namespace tarnhold {

class ProfileItem_HeroCard;
class UILeagueIcon;
struct Profile;

// One season at a time, the latest first.
class UIProfilePage_SeasonRecord : public UIProfileBase {
public:
    Ref<Node> tr_empty, tr_root, tr_hero_item_parent, trCardRoot;
    Ref<Text> txt_season_name, txt_total_win_count, txt_cur_season_last_point, txt_cur_season_variance_point;
    Ref<Button> btn_left, btn_right;
    Ref<UILeagueIcon> icon_league;
    Ref<ProfileItem_HeroCard> hero_item_source;
    std::array<Ref<Image>, 6> cards;

    void SetupPage(const Shared<Profile>& profile) override;
    // At the first record this passes -1, which turnTo ignores.
    void OnBtnLeft() { turnTo(_cur_index - 1); }
    void OnBtnRight() { turnTo(_cur_index + 1); }
    // Points into list_season_record, so it must not be kept beyond the next SetupPage, which
    // replaces the list.
    Ptr<const PrevSeasonRecrod> prev_season_record() const;

    FIELDS(UIProfilePage_SeasonRecord, tr_empty, tr_root, tr_hero_item_parent, trCardRoot, txt_season_name,
           txt_total_win_count, txt_cur_season_last_point, txt_cur_season_variance_point, btn_left, btn_right,
           icon_league, hero_item_source, cards)
    BUTTONS(UIProfilePage_SeasonRecord, OnBtnLeft, OnBtnRight)

private:
    // Ignores an index outside the list and leaves the display as it was.
    void turnTo(int index);
    void showStanding(const PrevSeasonRecrod& record);
    void showHeroes(const PrevSeasonRecrod& record);
    void showCards(const PrevSeasonRecrod& record);

    std::vector<PrevSeasonRecrod> list_season_record;
    PooledRows<ProfileItem_HeroCard> _list_hero_items;
    // Keeps its old value when a profile without records is shown; prev_season_record() tests it
    // against the list size.
    int _cur_index = 0;
};

}  // namespace tarnhold
