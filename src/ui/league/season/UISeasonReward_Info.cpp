/*
 * Lists the chests for the end of a season with their gold, fixed cards and bonus chances, and
 * scrolls to a wanted one. RefreshRewardData builds the sorted data from the league and rank
 * tables. Show turns it into pooled rows, which are rebuilt only when there are none or the
 * language has changed. Each row looks up its pack result by reward and league, and makes its card
 * lines from the window's two templates.
 */
#include "ui/league/season/UISeasonReward_Info.h"

#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/packs/UICardpackResult_Item.h"
#include "ui/league/LeagueKit.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {
namespace {

// A band starts after the end of the row with the id before it, so ids have to follow the ranks.
// Ends of 3 and 10 give 4 to 10; ends of 3 and 4, or no row before, give only the band's own end.
std::string rankRangeText(const RefLeagueSeasonRankReward& band) {
    const auto ordinal = [](int rank) { return RefLeague::GetChampionsLeaguePointString(10, rank); };
    const auto before = league::row<RefLeagueSeasonRankReward>(band.id - 1);
    if (!before || band.rank_end - before->rank_end < 2) return ordinal(band.rank_end);
    return ordinal(before->rank_end + 1) + " ~ " + ordinal(band.rank_end);
}

// The league with the next id sets the upper end; without one the range stays open after the ~.
std::string pointRangeText(const RefLeague& row) {
    const auto next = league::row<RefLeague>(row.id + 1);
    return grouped(row.cutline_point) + "~" + (next ? grouped(next->cutline_point) : "");
}

}  // namespace

// Expects a row for the league and, for a rank reward, for its band. Only the pack or its result
// may be missing.
void UISeasonReward_Info_Item::Setup(const SeasonReward& reward) {
    _season_reward = reward;
    const auto row = league::row<RefLeague>(reward.league_id);
    row->GetIconSprite(into(img_league_icon));
    txt_league_name->text = row->name();
    txt_cutline_point->text = reward.type_rank_reward()
                                  ? rankRangeText(*league::row<RefLeagueSeasonRankReward>(reward.rank_reward_id))
                                  : pointRangeText(*row);

    // The old lines go first, or the new ones would pile up beside them. The texts are cleared for
    // the case that no pack is found.
    for (const auto& line : std::exchange(_list_result_item, {})) SceneObjectCache::Delete(line->node());
    txt_reward_gold->text = txt_card_total_count->text = "";
    const auto result = league::row<RefCardPackResult>(RefCardPackResult::MakeKey(reward.reward_id, reward.league_id));
    if (result && league::row<RefCardPack>(reward.reward_id)) showContents(*result);
}

// A cell past the end of the data is switched off instead of filled.
void UISeasonReward_Info_Item::ScrollCellIndex(int index) {
    const auto& rewards = UISeasonReward_Info::instance()->rewards();
    node()->setActive(index < std::ssize(rewards));
    if (node()->active()) Setup(rewards.at(index));
}

void UISeasonReward_Info_Item::showContents(const RefCardPackResult& result) {
    txt_reward_gold->text = grouped(result.gold_min) + "~" + grouped(result.gold_max);
    txt_card_total_count->text = formatText("x{0}", CardPackResultExtention::getFixedTotalCount(result));
    OrderedMap<int, int> counts;
    OrderedMap<int, float> chances;
    result.getFixedCardCount(counts);
    result.getBounusCount(chances);
    const auto screen = UISeasonReward_Info::instance();
    for (const auto& [rarity, count] : counts)
        if (count > 0 && rarity != GameConst::RefActor::Rarity::normal)
            _list_result_item.emplace_back(screen->MakeResultItem_Fixed(tr_fixed_root))->SetupFixed(rarity, count);
    for (const auto& [rarity, chance] : chances)
        _list_result_item.emplace_back(screen->MakeResultItem_Bonus(tr_bonus_root))->SetupBonus(rarity, chance);
}

void UISeasonReward_Info::Show() {
    UIWindow::Show();
    Setup();
}

// Rank rewards carry the champions league's id too, so they have to be ruled out here.
void UISeasonReward_Info::ShowTargetLeague(int leagueID) {
    showAt([&](const SeasonReward& reward) { return !reward.type_rank_reward() && reward.league_id == leagueID; });
}

void UISeasonReward_Info::ShowTargetRanking(int reward_ref_id) {
    showAt([&](const SeasonReward& reward) { return reward.type_rank_reward() && reward.reward_id == reward_ref_id; });
}

void UISeasonReward_Info::set_show_season_notice(bool shown) {
    bottom_notice->setActive(shown);
    const Ref<Node> viewport = content_scroll->viewport;
    viewport->setOffsetMin({viewport->offsetMin().x, bottom_notice->size().y});
}

Ref<UICardpackResult_Item> UISeasonReward_Info::MakeResultItem_Fixed(Ref<Node> parent) const {
    return SceneObjectCache::Make(item_fixed_source, parent);
}

Ref<UICardpackResult_Item> UISeasonReward_Info::MakeResultItem_Bonus(Ref<Node> parent) const {
    return SceneObjectCache::Make(item_bonus_source, parent);
}

void UISeasonReward_Info::RefreshRewardData() {
    // Without rows, the next Setup has to build them again from the new data.
    _list_season_reward_item.clear();
    _list_season_reward.clear();
    for (const auto& [id, row] : allRows<RefLeague>())
        if (row->season_reward_id != 0) _list_season_reward.emplace_back().Setup(row->season_reward_id, id, 0, 0);
    Rows<RefLeagueSeasonRankReward> bands;
    for (const auto& [id, band] : allRows<RefLeagueSeasonRankReward>()) bands.push_back(band);
    // The band with the largest rank_end comes first, so that the counter gives the best ranks the
    // highest index. Ends of 10, 3 and 1 get the champions league's id plus 1, 2 and 3, which
    // lists rank 1 first and all three above that league's own chest.
    std::ranges::stable_sort(bands, {}, [](const auto& band) { return -band->rank_end; });
    for (int place = 0; const auto& band : bands)
        _list_season_reward.emplace_back().Setup(band->reward_ref_id, RefLeague::champions_league_id, band->id,
                                                 ++place);
    std::ranges::stable_sort(_list_season_reward, std::greater(), &SeasonReward::sort_index);
}

void UISeasonReward_Info::Setup() {
    set_show_season_notice(true);
    if (!_list_season_reward_item.empty() && _language == StringManager::cur_language_type()) return;
    _language = StringManager::cur_language_type();
    _list_season_reward_item.clear();
    for (const SeasonReward& reward : _list_season_reward)
        _list_season_reward_item.add(seasonReward_item_source, content_scroll->content)->Setup(reward);
}

void UISeasonReward_Info::showAt(const std::function<bool(const SeasonReward&)>& wanted) {
    Show();
    // Row positions are read next, so the layout has to be up to date. Only the first match
    // counts; without one the scroll position is left alone.
    engine::rebuild(content_scroll->content);
    for (const auto& item : _list_season_reward_item)
        if (wanted(item->season_reward())) return SetScrollPosition(item->node());
}

void UISeasonReward_Info::SetScrollPosition(Ref<Node> target) {
    if (!target) return content_scroll->setVerticalPosition(1);
    const Ref<Node> content = content_scroll->content;
    // depth is the way from the content's top down to the row. With a view of 600 and content of
    // 2000, a depth of 900 scrolls to 600, 1900 stops at 1400 and 100 at 0. The outer max also
    // keeps content shorter than the view at the top.
    const float view = content_scroll->viewport->size().y, depth = content->rect().high.y - target->position().y;
    content->setAnchoredPosition({0, std::max(std::min(depth - view / 2, content->size().y - view), 0.0f)});
}

}  // namespace tarnhold
