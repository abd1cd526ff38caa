/*
 * Declares a two-tab window over a player's history, its page of past seasons and the item for one
 * season. The outer window picks a tab and hands its profile to that page, which is a window of
 * its own. The season page pools one item per record, and each item pools its own rows of heroes
 * and cards.
 */
#pragma once

#include <array>
#include <vector>

#include "net/wire/ApiRecords.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIProfile_Hero_Item;
class UIProfile_UnitRow_Item;
struct PrevSeasonRecrod;
struct Profile;

class UISeasonRecord_Item : public Component {
public:
    Ref<Text> txt_season_name, txt_hero_wins, txt_last_league;
    Ref<Text> txt_average_match_time, txt_average_upgrade_time, txt_average_hero_kill_count,
        txt_average_mine_destruction_count;
    Ref<Image> icon_league;
    Ref<UIProfile_Hero_Item> hero_item_source;
    Ref<UIProfile_UnitRow_Item> unit_item_source;
    Ref<Node> hero_content_root, unit_content_root;

    void Setup(const PrevSeasonRecrod& record);
    void playFrames();

    // The sum is in frames.
    static std::string AverageCalcTime(std::int64_t time_sum, std::int64_t total_game);
    // With no games the sum itself comes back.
    static float AverageCalcValue(std::int64_t total_value, std::int64_t total_game);

    FIELDS(UISeasonRecord_Item, txt_season_name, txt_hero_wins, txt_last_league, txt_average_match_time,
           txt_average_upgrade_time, txt_average_hero_kill_count, txt_average_mine_destruction_count, icon_league,
           hero_item_source, unit_item_source, hero_content_root, unit_content_root)

private:
    // The random hero comes first; its wins are also those of the heroes that it drew.
    void showHeroes(std::vector<UserSeasonRecordWin> heroes);

    // Both lists are cleared and refilled by each Setup, from the two sources above.
    PooledRows<UIProfile_Hero_Item> _list_hero_item;
    PooledRows<UIProfile_UnitRow_Item> _list_unit_item;
};

// A player's seasons, the latest first.
class UISeasonRecord : public UIWindow<UISeasonRecord> {
public:
    Ref<Node> tr_not_record, content_root;
    Ref<UISeasonRecord_Item> item_source;

    using UIWindow::Show;
    // The using line keeps the Show without arguments visible, which this overload would otherwise
    // hide.
    void Show(const Shared<Profile>& profile);
    void Setup(const Shared<Profile>& profile);
    void OnBtnClose() { Hide(); }
    void onEnabled() override;

    FIELDS(UISeasonRecord, tr_not_record, content_root, item_source)

private:
    PooledRows<UISeasonRecord_Item> _list_record_item;
};

// The window around them, whose other tab is the challenge's.
class UISeasonRecord_Base : public UIWindow<UISeasonRecord_Base> {
public:
    // What OnTap takes, and the index of the tab's image in img_tap_base.
    static constexpr int ui_normal_record = 0, ui_mistrock_record = 1;

    Ref<UIBlurredBackground> background;
    Ref<Node> tr_tap_root;
    std::array<Ref<Image>, 2> img_tap_base;

    using UIWindow::Show;
    void Show(const Shared<Profile>& profile);
    void Setup(const Shared<Profile>& profile);
    void OnTap(int index);
    void OnBtnClose();

    FIELDS(UISeasonRecord_Base, background, tr_tap_root, img_tap_base)
    BUTTONS(UISeasonRecord_Base, OnTap, OnBtnClose)

private:
    static void closePages();

    // -1 until a tab is chosen; Setup goes back to it so that its OnTap takes effect.
    int _current_index = -1;
    // Kept for OnTap, which passes it to the page of whichever tab is opened later.
    Shared<Profile> cur_profile;
};

}  // namespace tarnhold
