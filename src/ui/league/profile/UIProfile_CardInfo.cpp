/*
 * Fills a window with the heroes and unit cards of one player's profile. Show hands the profile to
 * Setup, which keeps it in cur_profile, empties both pooled lists and builds them anew; the
 * lookups then read either that profile or the rows built from it. Heroes are split over two
 * lines, units share one parent with the player's own cards first. The notice node moves between
 * the window and the castle's row, so removeTiles takes it back before the rows are cleared.
 */
#include "ui/league/profile/UIProfile_CardInfo.h"

#include "ui/collection/castle/UICastleInfo.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/ProfileItems.h"
#include "userdata/cards/CardItem.h"
#include "userdata/matches/MatchLogManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

// Without a profile nothing happens, and an open window keeps what it shows. The screen is snapped
// before UIWindow::Show so that the picture holds what lies behind, and the frame animation comes
// last because it runs on the tiles that Setup made.
void UIProfile_CardInfo::Show(const Shared<Profile>& s_profile) {
    if (!s_profile) return;
    background->SnapScreen();
    Setup(s_profile);
    UIWindow::Show();
    ActiveEdgeAni();
}

// The order matters: the builders read cur_profile, SetupHero needs an empty list to place its
// tiles, and the notice looks for the castle row that SetupUnit adds.
void UIProfile_CardInfo::Setup(const Shared<Profile>& s_profile) {
    cur_profile = s_profile;
    removeTiles();
    SetupHero();
    SetupUnit();
    RefreshSkillNewNoti();
}

void UIProfile_CardInfo::RefreshSkillNewNoti() {
    const auto castle = FindUnitItem(Const::ActorID_TownHall);
    // With no rows there is no castle, and the test ends before isOwn reads cur_profile. A refresh
    // ahead of the first Setup therefore just hides the notice.
    const bool shown = castle && isOwn() && UICastleInfo::instance()->CheckSkillNewNoti();
    setShown(tr_skill_new_noti, shown);
    if (!shown) return;
    tr_skill_new_noti->setParent(castle->node());
    tr_skill_new_noti->setPosition({});
}

void UIProfile_CardInfo::OnBtnClose() {
    TurnOnManager::Show_UI();
    removeTiles();
    Hide();
}

void UIProfile_CardInfo::HideNLockAni() {
    removeTiles();
    UIWindow::HideNLockAni();
}

// Searches the rows on screen, so it also finds the grey cards the player lacks.
// GetCurrentProfileCard knows only what the profile itself holds.
Ref<UIProfile_UnitRow_Item> UIProfile_CardInfo::FindUnitItem(int actor_id) const {
    for (const auto& item : _list_unit_item)
        if (item->card()->ref_id == actor_id) return item;
    return {};
}

Shared<CardItem> UIProfile_CardInfo::GetCurrentProfileCard(int actor_id) const {
    if (!cur_profile) return {};
    for (const auto& card : cur_profile->list_card_item)
        if (card->ref_id == actor_id) return card;
    return {};
}

bool UIProfile_CardInfo::ContainsUnitCard(int actor_id) const {
    return GetCurrentProfileCard(actor_id) != nullptr;
}

// Level 0 means that the profile has no such card.
int UIProfile_CardInfo::GetCurrentHeroLevel(int refID) const {
    const auto card = GetCurrentProfileCard(refID);
    return card ? card->level : 0;
}

// Needs a profile from Setup, as cur_profile is read without a test.
Shared<UserMatchLogHero> UIProfile_CardInfo::GetCurrentHeroLogRankedMatch(int refID) const {
    return rankedLogOf(*cur_profile, refID);
}

Shared<UserMatchLogHero> UIProfile_CardInfo::rankedLogOf(const Profile& profile, int hero_id) {
    for (const auto& log : profile.list_match_log_hero)
        if (log->hero_id == hero_id && log->match_type == GameConst::MatchType::ranked) return log;
    return {};
}

// Orders by type, then tier, then id. A card of type 1, tier 3 comes before one of type 2, tier 1;
// the id settles ties, so the order doesn't depend on how the rows were collected.
bool UIProfile_CardInfo::CompareCard(const Shared<CardItem>& a, const Shared<CardItem>& b) {
    const auto place = [](const RefActor& card) { return std::tuple(card.type, card.tier, card.id); };
    return place(*a->ref_data()) < place(*b->ref_data());
}

void UIProfile_CardInfo::SetupHero() {
    const auto heroes = RefActor::GetHeroList(true, true, RefActor::unreleased_league);
    sr_hero_root->horizontal = heroes.size() > 12;
    hlg_hero_parent2->margins.left = heroes.size() % 2 == 1 ? 35 : 5;
    for (const auto& hero : heroes) {
        // The list's size before the add is the index of this tile. Of 13 heroes the first 7 go to
        // the upper line and 6 to the lower; of 12, each line gets 6.
        const bool is_upper = _list_hero_item.size() < (std::ssize(heroes) + 1) / 2;
        const auto log = isOwn() ? userData().match_log_manager()->GetHeroMatchLog(hero->id)
                                 : GetCurrentHeroLogRankedMatch(hero->id);
        const auto item = _list_hero_item.add(hero_item_source, tr_hero_parent[is_upper ? 0 : 1]);
        // The entry with id -1 is shown at level 1 without a look into the profile.
        item->Setup(hero->id, log, hero->id == -1 ? 1 : GetCurrentHeroLevel(hero->id));
        item->init_type = UIProfile_Hero_Item::UIPROFILE_CARDINFO;
    }
}

void UIProfile_CardInfo::SetupUnit() {
    std::vector<Shared<CardItem>> owned, others;
    for (const auto& [id, actor] : allRows<RefActor>()) {
        if (league::isHero(*actor)) continue;
        // A card of the profile is listed whatever its tier or release state. Built-in units that
        // it lacks count as owned at the castle's level, and the rest appear at level 1 only if
        // they are released and have a tier of at least 1.
        if (const auto card = GetCurrentProfileCard(id))
            owned.push_back(card);
        else if (UIProfile_UnitRow_Item::isBuiltIn(id))
            owned.push_back(makeShared<CardItem>(id, cur_profile->user_game_data->castle_level));
        else if (actor->tier >= 1 && actor->isReleased())
            others.push_back(makeShared<CardItem>(id, 1));
    }
    for (auto* cards : {&owned, &others}) {
        std::ranges::sort(*cards, CompareCard);
        for (const auto& card : *cards) {
            const auto item = _list_unit_item.add(unit_item_source, tr_unit_parent);
            item->Setup(card);
            item->SetGray(cards == &others);
        }
    }
}

void UIProfile_CardInfo::ActiveEdgeAni() {
    for (const auto& item : _list_hero_item) item->OnEnableFrameAni();
}

void UIProfile_CardInfo::removeTiles() {
    setShown(tr_skill_new_noti, false);
    // The notice may hang under a castle row. It has to return to the window before the list is
    // cleared, or it would go along with that row.
    tr_skill_new_noti->setParent(node());
    _list_hero_item.clear();
    _list_unit_item.clear();
}

bool UIProfile_CardInfo::isOwn() const {
    return cur_profile->user_game_data->user_id == league::ownId();
}

}  // namespace tarnhold
