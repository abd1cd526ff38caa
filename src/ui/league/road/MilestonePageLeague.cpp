/*
 * Fills the page of one league on the road with the maps and cards it unlocks, its season pack,
 * its victory gold and its texts. Setup() looks up the league row first, and the later steps and
 * the button handlers read it. CalcPageHeight() works from the page info and the templates
 * instead, so it does not depend on the rows having been built. A change of language rewrites the
 * texts of the page and of the rows already there.
 */
#include "ui/league/road/MilestonePageLeague.h"

#include "refdata/battle/RefMatchMap.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/cards/UICard.h"
#include "ui/collection/cards/UICardItem_BattleField.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/road/UIBattleFieldInfo.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/road/UIReward_League_Info.h"
#include "ui/league/road/UIVictoryRewardInfo.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "userdata/cards/CardItem.h"
#include "userdata/progress/MilestoneManager_Client.h"

namespace tarnhold {
namespace {

// A null list counts as empty, so callers can pass on the result of a lookup unchecked.
int sizeOfList(Ptr<const std::vector<int>> ids) {
    return ids ? static_cast<int>(ids->size()) : 0;
}

}  // namespace

void MilestonePageLeague_MapItem::Setup(const Row<RefMatchMap>& refMatchMap) {
    _refMatchMap = refMatchMap;
    RefreshMapTitle();
    setSprite(img_map, refMatchMap->icon);
}

void MilestonePageLeague_MapItem::RefreshMapTitle() {
    txt_mapName->text = StringManager::GetMatchMapName(_refMatchMap->id);
}

float MilestonePageLeague::CalcPageHeight(const MilestonePageInfo& pageInfo) const {
    // Rounds up to rows of four: 5 cards give (5 + 3) / 4 = 2 rows, 4 give 1 and none give 0. The
    // 4 has to agree with the columns of the grid.
    const int card_rows = (sizeOfList(userData().getMilestoneUnlockCardList(pageInfo.LeagueID)) + 3) / 4;
    const int maps = sizeOfList(userData().milestone_manager_client()->GetUnlockMapList(pageInfo.LeagueID));
    const float unlocks = heightOfRows(unlock_card_grid->node(), card_rows,
                                       unlock_card_grid->cell_size.y * static_cast<float>(card_rows)) +
                          heightOfRows(tr_map_root, maps, source_mapItem->node()->size().y * static_cast<float>(maps));
    return heightOfRows(rt_root, 3, unlocks + season_reward_ui_height);
}

void MilestonePageLeague::Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) {
    MilestonePageBase::Setup(pageInfo, pageRoot);
    // The handler is added before the league is looked up, so OnChangeLanguage() has to cope with
    // a null row.
    txt_league_id->on_change_language.add(Ref(this), 0, [this] { OnChangeLanguage(); });
    _refLeague = league::row<RefLeague>(pageInfo->LeagueID);
    if (!_refLeague) return;
    // The season's banner takes its foot.
    if (_refLeague->cutline_point == userData().getMilestonePremiereLeaguePoint()) node()->setPosition({0, 30, 0});
    OnChangeLanguage();
    icon->Setup(_refLeague->icon);
    showMaps();
    showCards();
    showRewards();
    // Comes last, because the layout depends on which maps, cards and reward parts are shown.
    engine::rebuild(rt_root);
}

float MilestonePageLeague::CalcGaugePosition(float pageHeight) const {
    // With a range of 1000 to 1500 and 1250 own points, 250 / 500 puts the gauge at half the page.
    // Points outside the range are clamped to its ends, and an empty range counts as full, which
    // also avoids a division by zero.
    const int range = _pageInfo->maxLeaguePoint - _pageInfo->minLeaguePoint,
              reached = league::ownPoints() - _pageInfo->minLeaguePoint;
    const float share = range < 1 ? 1 : std::clamp(static_cast<float>(reached) / static_cast<float>(range), 0.0f, 1.0f);
    return pageHeight + node()->size().y * share;
}

void MilestonePageLeague::OnChangeLanguage() {
    if (!_refLeague) return;
    txt_league_id->SetString(_refLeague->name());
    txt_leaguePoint->text =
        grouped(_refLeague->cutline_point) + (_refLeague->id == RefLeague::champions_league_id ? "~" : "");
    txt_league_desc->text = _refLeague->desc();
    // On the first Setup() these lists are still empty, as the rows are added after this call. On
    // a later change of language they hold the rows, whose names must be looked up again.
    for (const auto& map : list_mapItem) map->RefreshMapTitle();
    for (const auto& card : list_cardItem) card->RefreshName();
}

void MilestonePageLeague::OnBtnShowMatchReward() {
    UIVictoryRewardInfo::instance()->ShowVictoryReward(_refLeague->id);
}

void MilestonePageLeague::OnBtnShowSeasonReward() {
    UISeasonReward_Info::instance()->ShowTargetLeague(_refLeague->id);
}

void MilestonePageLeague::OnBtnShowGrowth() {
    UIReward_League_Info::instance()->Show(_refLeague->id);
}

void MilestonePageLeague::OnBtnShowFields() {
    UILeagueMilestones::instance()->PushTurnOn();
    UIBattleFieldInfo::instance()->ShowLeagueID(_refLeague->id);
}

void MilestonePageLeague::showMaps() {
    const auto maps = userData().milestone_manager_client()->GetUnlockMapList(_refLeague->id);
    // The root is hidden for a null list as well as an empty one, so this has to come before the
    // return.
    setShown(tr_map_root, sizeOfList(maps) > 0);
    if (!maps) return;
    for (const int id : *maps) list_mapItem.add(source_mapItem, tr_map_root)->Setup(league::row<RefMatchMap>(id));
}

void MilestonePageLeague::showCards() {
    const auto cards = userData().getMilestoneUnlockCardList(_refLeague->id);
    setShown(rt_unit_root, sizeOfList(cards) > 0);
    if (!cards) return;
    // The list is read-only here, so the sorting is done on a copy.
    std::vector<int> ids = *cards;
    std::ranges::stable_sort(ids, {}, [](int id) {
        // The minus puts the highest rarity first, and false before true puts cards the player
        // lacks ahead of owned ones. An owned card of rarity 3, a missing one of 3 and a missing
        // one of 1 come out as missing 3, owned 3, missing 1. Equal cards keep the order of the
        // list.
        return std::pair(-league::row<RefActor>(id)->rarity, userData().FindCard(id) != nullptr);
    });
    for (const int id : ids)
        list_cardItem.add(source_cardItem, unlock_card_grid->node())->Setup(makeShared<CardItem>(id, 1));
}

void MilestonePageLeague::showRewards() {
    setShown(tr_sp_root, false);
    const auto pack = league::row<RefCardPack>(_refLeague->season_reward_id);
    // The picture with its root and the text for a missing reward exclude each other, so a page
    // reused for a league without a pack shows no old picture.
    setShown(img_season_reward, pack != nullptr);
    setShown(tr_season_reward_root, pack != nullptr);
    setShown(txt_not_exist_season_reward, !pack);
    if (pack) setSprite(img_season_reward, pack->icon);
    txt_victory_reward_gold->text = league::victoryGoldText(_refLeague->id);
}

void LeagueInfoUnlock_CardSlot::SetupSlot(const std::vector<Shared<CardItem>>& list_card, int start_count) {
    // start_count is the index of the row's first card. A row that would start at or past the end
    // of the list is hidden whole.
    node()->setActive(start_count < std::ssize(list_card));
    if (!node()->active()) return;
    // The template itself serves as the first card, and copies fill up the rest. This happens
    // once; later calls find the row full and reuse it.
    while (std::ssize(_list_card) < max_count)
        _list_card.push_back(_list_card.empty() ? item_source : SceneObjectCache::Make(item_source, tr_parent));
    for (int at = start_count; const Ref<UICard>& card : _list_card) {
        // With 8 cards and a start of 6, the first two places show cards 6 and 7 and the other
        // four are hidden.
        setShown(card, at < std::ssize(list_card));
        if (at < std::ssize(list_card)) card->Setup(list_card[at], true);
        ++at;
    }
}

}  // namespace tarnhold
