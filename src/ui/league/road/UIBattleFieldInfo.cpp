/*
 * Shows a scrolling list of leagues, each page with the cards and battlefields that the league
 * brings. InitUserData first sorts cards and maps by league id, and the pages read those lists
 * through the window's singleton when they are set up. Opening the window builds the pages if they
 * are out of date, then scrolls to the wanted league. The built flag links these steps: it is
 * cleared by new user data or a change of language, and set again by the first scroll after a
 * build.
 */
#include "ui/league/road/UIBattleFieldInfo.h"

#include <set>

#include "refdata/battle/RefMatchMap.h"
#include "ui/collection/cards/UICardItem_BattleField.h"
#include "ui/league/LeagueKit.h"
#include "ui/modes/tab/UIBattleFieldInfoPopup.h"

namespace tarnhold {

void BattleFieldPage_MapInfo::Setup(const Row<RefMatchMap>& map) {
    refMatchMap = map;
    setSprite(img_map, map->icon);
    txt_map_name->text = StringManager::GetMatchMapName(map->id);
}

void BattleFieldPage_MapInfo::OnBtnShowFieldPopup() {
    UIBattleFieldInfoPopup::instance()->Show(refMatchMap);
}

void BattleFieldPage::Setup(int league_id) {
    refLeague = league::row<RefLeague>(league_id);
    // The update methods below read refLeague without a check, so a page without a league row
    // stops here and is hidden.
    if (!refLeague) return node()->setActive(false);
    UpdateLeagueInfo();
    UpdateCardList();
    UpdateMapInfo();
}

void BattleFieldPage::UpdateLeagueInfo() {
    txt_league_name->text = formatText("<color=#F8593C>{0}</color>\n{1}", refLeague->name(), refLeague->desc());
    refLeague->GetIconSprite(into(img_league_icon));
    // The last league has no next one and shows a text in place of a range. With cutlines of 1000
    // and 1300 the label reads 1,000~1,300.
    const auto next = RefLeague::GetNextLeague(refLeague->cutline_point);
    txt_league_cutline->text = next ? formatText("{0:N0}~{1:N0}", refLeague->cutline_point, next->cutline_point)
                                    : uiText("ARENA_OVER_GRADE_DESC");
}

void BattleFieldPage::UpdateCardList() {
    const auto cards = UIBattleFieldInfo::instance()->dicCardList.get(refLeague->id);
    setShown(tr_cardRoot, !cards.empty());
    txt_card_desc->text = uiText("01_EXPEDITION_ARENAINFO_UNLOCK_CARD");
    cardList.clear();
    for (const auto& card : cards) cardList.add(card_source, card_holder)->Setup(card);
}

void BattleFieldPage::UpdateMapInfo() {
    const auto maps = UIBattleFieldInfo::instance()->dicMapList.get(refLeague->id);
    setShown(tr_mapRoot, false);
    setShown(txt_field_desc, !maps.empty());
    txt_field_desc->text = uiText("01_EXPEDITION_ARENAINFO_UNLOCK_FIELD");
    list_map_info.clear();
    for (const auto& map : maps) list_map_info.add(map_source, map_holder)->Setup(map);
}

void UIBattleFieldInfo::InitUserData() {
    InitUnlockCardInfo();
    InitUnlockMapInfo();
    // The old pages were filled from the former lists, so they are dropped and the next opening
    // builds new ones.
    pageList.clear();
    built = false;
}

void UIBattleFieldInfo::Show() {
    ShowLeagueID(userData().league()->cur_league_id());
}

void UIBattleFieldInfo::ShowLeagueID(int league_id) {
    background->SnapScreen();
    setShown(background, true);
    UIWindow::Show();
    // The pages hold finished texts, so another language makes them stale. This has to come before
    // Setup, which returns at once while built is true.
    if (_language != StringManager::cur_language_type()) RefreshPage();
    Setup();
    UpdateScrollRect(league_id);
}

void UIBattleFieldInfo::UpdateScrollRect(int league_id) {
    constexpr float page_height = 800;
    // The first call after a build only sets the flag and calls again at the end of the frame,
    // when the new pages are in the list. Setup therefore leaves built false.
    if (!std::exchange(built, true)) return void(engine::start(this, WaitUpdateScrollRect_(league_id)));
    const Ref<Node> content = scrollRect->content;
    // League 1 gives 0 and league 3 gives 800 * (1 - 3) = -1600. This holds while pages are 800
    // high and league ids count up from 1 without gaps.
    content->setAnchoredPosition({content->anchoredPosition().x, page_height * static_cast<float>(1 - league_id)});
}

void UIBattleFieldInfo::OnBtnClose() {
    TurnOnManager::Show_UI();
    Hide();
}

bool UIBattleFieldInfo::CompareCard(const Row<RefActor>& a, const Row<RefActor>& b) {
    return a->rarity < b->rarity;
}

void UIBattleFieldInfo::InitUnlockCardInfo() {
    dicCardList.clear();
    for (const auto& [id, actor] : allRows<RefActor>())
        if (!league::isHero(*actor)) dicCardList[actor->unlock_league_ref_id].push_back(actor);
    // Lowest rarity first; the stable sort keeps cards of equal rarity in the order of their rows.
    for (auto& [league_id, cards] : dicCardList) std::ranges::stable_sort(cards, CompareCard);
}

void UIBattleFieldInfo::InitUnlockMapInfo() {
    dicMapList.clear();
    // Shared by all leagues, so a map appears only under the first league that lists it. If
    // leagues 1 and 2 both have map 7, league 2 loses it.
    std::set<int> taken;
    for (const auto& [id, row] : allRows<RefLeague>()) {
        Rows<RefMatchMap>& maps = dicMapList[id];
        row->pickPlayableMapList(GameConst::client_code_version, maps);
        std::erase_if(maps, [&](const auto& map) { return !taken.insert(map->id).second; });
    }
}

void UIBattleFieldInfo::Setup() {
    if (built) return;
    _language = StringManager::cur_language_type();
    pageList.clear();
    // Takes the number of leagues as the highest id, and adds that league first and league 1 last.
    // UpdateScrollRect counts on this order.
    for (auto id = static_cast<int>(allRows<RefLeague>().size()); id > 0; --id)
        pageList.add(itemSource, scrollRect->content)->Setup(id);
}

Routine UIBattleFieldInfo::WaitUpdateScrollRect_(int league_id) {
    co_await EndOfFrame{};
    UpdateScrollRect(league_id);
}

}  // namespace tarnhold
