/*
 * Fills the page of a player's past seasons and the tabbed window around it. The outer window
 * keeps the profile and the current tab, closes both pages on a change of tab and opens the chosen
 * one with that profile. The season page turns each record into a pooled item, which computes its
 * averages, hero wins and league icon from the record. The outer Show ignores a null profile,
 * since the season page dereferences it.
 */
#include "ui/league/season/UISeasonRecord.h"

#include <ranges>

#include "core/time/FrameTime.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/season/PrevSeasonRecrod.h"
#include "ui/modes/challenge/UIChallengeProfile.h"
#include "userdata/cards/CardItem.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UISeasonRecord_Item::Setup(const PrevSeasonRecrod& record) {
    const UserSeasonRecordGame& game = record.user_game;
    txt_season_name->text = uiText("LEAGUE_SEASON_INFO", record.season_year, record.season_seq);
    showHeroes(record.list_user_win);
    _list_unit_item.clear();
    for (const auto& card : record.list_user_card | std::views::take(6))
        _list_unit_item.add(unit_item_source, unit_content_root)->Setup(makeShared<CardItem>(card.card_ref_id, 1));

    txt_average_match_time->text = AverageCalcTime(game.play_time_sum, game.play_cnt);
    txt_average_upgrade_time->text =
        uiText("LEAGUE_SEASON_TIER_TIMES", AverageCalcTime(game.tier2_upgrade_time_sum, game.tier2_upgrade_cnt),
               AverageCalcTime(game.tier3_upgrade_time_sum, game.tier3_upgrade_cnt));
    txt_average_hero_kill_count->text = numberText(AverageCalcValue(game.kill_hero_sum, game.play_cnt), "F1");
    txt_average_mine_destruction_count->text = numberText(AverageCalcValue(game.kill_mine_sum, game.play_cnt), "F1");

    // A rank of 1 or more means the champions league, whatever last_league_ref_id holds; otherwise
    // that id decides. An id without a row hides both icon and rank.
    const bool is_ranked = game.last_rank >= 1;
    const auto reached = league::row<RefLeague>(is_ranked ? RefLeague::champions_league_id : game.last_league_ref_id);
    setShown(icon_league, reached != nullptr);
    setShown(txt_last_league, reached && is_ranked);
    txt_last_league->text = RefLeague::GetChampionsLeaguePointString(20, game.last_rank);
    if (reached) reached->SetLeagueIcons(icon_league);
    playFrames();
}

void UISeasonRecord_Item::playFrames() {
    for (const auto& hero : _list_hero_item) hero->OnEnableFrameAni();
}

// Both divisions drop the remainder, first to whole frames per game, then to whole seconds. No
// games give 0.
std::string UISeasonRecord_Item::AverageCalcTime(std::int64_t time_sum, std::int64_t total_game) {
    return StringManager::MakeTimeSpanString(
        total_game == 0 ? 0 : static_cast<int>(time_sum / total_game / FrameTime::per_second));
}

// Without games the sum is divided by 1 instead of 0. 7 kills in 2 games give 3.5.
float UISeasonRecord_Item::AverageCalcValue(std::int64_t total_value, std::int64_t total_game) {
    return static_cast<float>(total_value) / static_cast<float>(total_game == 0 ? 1 : total_game);
}

// Works on its own copy, since the partition reorders it; the heroes behind the -1 entry keep
// their order. With 5 wins for -1, and 3 and 4 for two heroes, the sum is 7, not 12.
void UISeasonRecord_Item::showHeroes(std::vector<UserSeasonRecordWin> heroes) {
    std::ranges::stable_partition(heroes, [](const auto& hero) { return hero.hero_ref_id == -1; });
    _list_hero_item.clear();
    int wins = 0;
    for (const UserSeasonRecordWin& hero : heroes) {
        _list_hero_item.add(hero_item_source, hero_content_root)->Setup(hero);
        if (hero.hero_ref_id != -1) wins += hero.win;
    }
    txt_hero_wins->text = uiText("PROFILE_BATTLE_RESULT_WIN", wins);
}

void UISeasonRecord::Show(const Shared<Profile>& profile) {
    Show();
    Setup(profile);
}

void UISeasonRecord::Setup(const Shared<Profile>& profile) {
    const auto records = PrevSeasonRecrod::of(*profile);
    setShown(tr_not_record, records.empty());
    _list_record_item.clear();
    for (const auto& record : records | std::views::reverse)
        _list_record_item.add(item_source, content_root)->Setup(record);
}

// Restarts the frames of the rows already there; rows added later start theirs in their own Setup.
void UISeasonRecord::onEnabled() {
    for (const auto& item : _list_record_item) item->playFrames();
}

void UISeasonRecord_Base::Show(const Shared<Profile>& profile) {
    if (!profile) return;
    // Taken before Show, so that the picture is of the screen without this window.
    background->SnapScreen();
    Show();
    Setup(profile);
}

void UISeasonRecord_Base::Setup(const Shared<Profile>& profile) {
    cur_profile = profile;
    // -1 matches no tab, so OnTap goes through even if the normal tab was open last, and the page
    // is filled for the new profile.
    _current_index = -1;
    OnTap(ui_normal_record);
}

void UISeasonRecord_Base::OnTap(int index) {
    // The new index is stored either way; a tap on the open tab ends here.
    if (index == std::exchange(_current_index, index)) return;
    showTabs(img_tap_base, index);
    closePages();
    if (index == ui_mistrock_record)
        UIChallengeProfile::instance()->Show(cur_profile);
    else
        UISeasonRecord::instance()->Show(cur_profile);
}

void UISeasonRecord_Base::OnBtnClose() {
    TurnOnManager::Show_UI();
    closePages();
    Hide();
}

void UISeasonRecord_Base::closePages() {
    UISeasonRecord::instance()->OnBtnClose();
    if (UIChallengeProfile::isShown()) UIChallengeProfile::instance()->OnClose();
}

}  // namespace tarnhold
