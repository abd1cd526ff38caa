/*
 * Shows a player's season records one at a time. SetupPage builds the list from the profile and
 * opens its last entry; the arrow buttons then move through turnTo, which redraws standing, heroes
 * and cards for the chosen record.
 */
#include "ui/league/profile/UIProfilePage_SeasonRecord.h"

#include "net/wire/ApiRecords.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/road/UILeagueIcon.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIProfilePage_SeasonRecord::SetupPage(const Shared<Profile>& profile) {
    list_season_record = PrevSeasonRecrod::of(*profile);
    setShown(tr_empty, list_season_record.empty());
    setShown(tr_root, !list_season_record.empty());
    // Three records open at index 2. An empty list gives -1, which turnTo rejects, so the page is
    // left with the empty mark.
    turnTo(static_cast<int>(list_season_record.size()) - 1);
}

Ptr<const PrevSeasonRecrod> UIProfilePage_SeasonRecord::prev_season_record() const {
    // Gives null for an empty list, since 0 < 0 fails.
    return _cur_index < std::ssize(list_season_record) ? &list_season_record[_cur_index] : nullptr;
}

void UIProfilePage_SeasonRecord::turnTo(int index) {
    if (index < 0 || index >= std::ssize(list_season_record)) return;
    _cur_index = index;
    const PrevSeasonRecrod& record = list_season_record[index];
    txt_season_name->text =
        uiText("NEMECARD_SEASON_RECORD_ID", formatText("{0}-{1}", record.season_year, record.season_seq));
    showStanding(record);
    showHeroes(record);
    showCards(record);
    setInteractable(btn_left, index > 0);
    setInteractable(btn_right, index + 1 < std::ssize(list_season_record));
}

void UIProfilePage_SeasonRecord::showStanding(const PrevSeasonRecrod& record) {
    // The season still running takes points and league from the live standing of the profile; a
    // finished one takes the values stored in its record.
    const bool runs = record.isCurrentOf(*_profile->user_league);
    const int points = runs ? _profile->user_league->cur_point : record.user_game.last_point;
    // -1 stands for no points on either side, and the change is then 0, which leaves its text
    // blank. Going from 1150 to 1200 gives 50 in green; a loss is red.
    const int change = points == -1 || record.prev_season_last_point == -1 ? 0 : points - record.prev_season_last_point;
    icon_league->Setup(runs ? _profile->league_id : record.user_game.last_league_ref_id);
    setShown(txt_cur_season_last_point, points != -1);
    txt_cur_season_last_point->text = grouped(points);
    txt_cur_season_variance_point->text = change == 0 ? "" : numberText(change);
    txt_cur_season_variance_point->color = change > 0 ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
}

void UIProfilePage_SeasonRecord::showHeroes(const PrevSeasonRecrod& record) {
    _list_hero_items.clear();
    int wins = 0;
    for (const UserSeasonRecordWin& hero : record.list_user_win) {
        wins += hero.win;
        // Heroes without a win get no item, and they add nothing to the total either.
        if (hero.win != 0)
            _list_hero_items.add(hero_item_source, tr_hero_item_parent)
                ->SetupWhereSeasonRecord(&hero, hero.hero_ref_id, _is_myProfile);
    }
    // Needed after the items are added, so the parent is laid out with the new set.
    engine::rebuild(tr_hero_item_parent);
    txt_total_win_count->text = numberText(wins);
}

void UIProfilePage_SeasonRecord::showCards(const PrevSeasonRecrod& record) {
    setShown(trCardRoot, !record.list_user_card.empty());
    for (std::size_t at = 0; at < cards.size(); ++at) {
        // Slots past the record's cards are hidden: with four cards, slots 0 to 3 show and 4 and 5
        // do not. Cards beyond the last slot are ignored.
        setShown(cards[at], at < record.list_user_card.size());
        if (at < record.list_user_card.size()) league::showActorIcon(cards[at], record.list_user_card[at].card_ref_id);
    }
}

}  // namespace tarnhold
