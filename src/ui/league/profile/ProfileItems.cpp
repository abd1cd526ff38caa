/*
 * Fills the small pieces of a profile: hero tiles, unit rows, info lines and hero cards. Tiles and
 * hero cards share the helpers at the top: showHeroTile resets the look, then showHeroRecord may
 * turn it grey, so that order matters. What a click opens depends on whose profile is shown, which
 * openCard reads from the UIProfile singleton. Afterwards the click calls PushTurnOn on the window
 * that the item belongs to. Many parts are optional in the layouts and are tested before use.
 */
#include "ui/league/profile/ProfileItems.h"

#include "app/root/MainControl.h"
#include "net/wire/ApiRecords.h"
#include "refdata/lobby/RefSkin.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/castle/UICastleInfo.h"
#include "ui/collection/heroes/UINewHeroEdge.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfilePage_SeasonRecord.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/league/season/UISeasonRecord.h"
#include "userdata/cards/CardItem.h"
#include "userdata/matches/MatchLogManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {
namespace {

// Stands where a hero id is expected but has no card behind it. Wins under this id are left out of
// the 3v3 sum.
constexpr int random_hero_id = -1;

// A hero that was played shows its level and wins. Any other is grey, unless the player looks at one that they own.
void showHeroRecord(int hero_id, bool played, int level, const Shared<UserMatchLogHero>& log, Ref<Image> icon,
                    Ref<Text> txt_level, Ref<Text> txt_wins) {
    // The collection is searched only for a hero not played, and only on the own profile. So an
    // owned but unplayed hero keeps its color and shows the level of the user's card, while on
    // another's profile it is grey with a dash.
    const auto owned = !played && UIProfile::instance()->is_myProfile ? userData().FindCard(hero_id) : nullptr;
    icon->material = played || owned ? nullptr : Const::Material_Grayscale;
    if (txt_level)
        txt_level->text = played  ? StringManager::GetActorGrowthLevel(GameConst::RefActor::Rarity::hero, level)
                          : owned ? owned->str_growth_level()
                                  : " - ";
    // No wins and no record look the same: a dash.
    txt_wins->text = played && log && log->wins != 0 ? grouped(log->wins) : " - ";
}

// On the own profile it is the player's own card, with all that they can do with it.
void openCard(int card_id, int level) {
    const auto& profile = UIProfile::instance()->profile;
    // The viewer's own collection must not mix in here, so the card is made from the id and level
    // at hand, with the skin from the shown profile, or 0 without a profile.
    if (!UIProfile::instance()->is_myProfile)
        return UICardInfo::instance()->ShowOfAnother(
            collection::displayCard(card_id, level, GameConst::RefActor::State::normal),
            profile ? profile->GetSkinID(card_id) : 0);
    const auto own = userData().FindCard(card_id);
    // A card that the user does not own is still shown, through a temporary item at the given
    // level.
    UICardInfo::instance()->Show(own ? own : makeShared<CardItem>(card_id, level));
}

// The random hero has neither a level nor a card to open.
void showHeroTile(Ref<Node> tile, int hero_id, Ref<Image> icon, Ref<Text> txt_level) {
    tile->setActive(true);
    enableButtons(tile, hero_id != random_hero_id);
    setShown(txt_level, hero_id != random_hero_id);
    // Takes off the grey that an earlier filling may have left.
    icon->material = nullptr;
    league::showHeroIcon(icon, hero_id);
}

}  // namespace

void UIProfile_Hero_Item::Setup(int heroID, const Shared<UserMatchLogHero>& log_hero, int level) {
    // Either a level or a record is enough to count as played. With neither, a click opens the
    // card at level 1.
    const bool played = level > 0 || log_hero;
    _ref_id = heroID;
    _level = played ? level : 1;
    init_type = UIPROFILE;
    showHeroTile(node(), heroID, img_icon, txt_level);
    const auto profile = UIProfile::instance()->profile;
    // Must follow showHeroTile, which sets the hero's standard icon; the skin chosen in the
    // profile then replaces it.
    if (const auto skin = profile ? league::row<RefSkin>(profile->GetSkinID(heroID)) : nullptr)
        setSprite(img_icon, skin->icon());
    // Must also follow showHeroTile, which would wipe out the grey set here.
    showHeroRecord(heroID, played, level, log_hero, img_icon, txt_level, txt_wins);
    SetupFrame();
}

void UIProfile_Hero_Item::Setup(const UserSeasonRecordWin& record) {
    _ref_id = record.hero_ref_id;
    _level = 1;
    init_type = UISEASONRECORD;
    showHeroTile(node(), _ref_id, img_icon, txt_level);
    // Season records carry no level, so the text that showHeroTile has just turned on is hidden
    // again.
    setShown(txt_level, false);
    txt_wins->text = numberText(record.win);
    // Uses the frame level stored in the record instead of the one in the profile.
    SetupFrame(record.hero_edge_level);
}

void UIProfile_Hero_Item::Setup(int ref_id, const RefHonorHeroEdge& hero_edge) {
    // The number comes from the row of the frame, not from a player's record.
    if (txt_wins) txt_wins->text = numberText(hero_edge.win_count);
    league::showHeroIcon(img_icon, ref_id);
    SetupFrame(hero_edge.level);
}

void UIProfile_Hero_Item::SetupFrame() {
    const auto profile = UIProfile::instance()->profile;
    const auto edge = profile ? profile->GetHeroEdge(_ref_id) : nullptr;
    // Without a profile, or without a frame for this hero, level 0 is used.
    SetupFrame(edge ? edge->level : 0);
}

void UIProfile_Hero_Item::SetupFrame(int level) {
    if (ui_hero_edge) ui_hero_edge->Setup(league::row<RefHonorHeroEdge>(level));
}

void UIProfile_Hero_Item::OnEnableFrameAni() {
    if (ui_hero_edge) ui_hero_edge->OnEdgeAnimation();
}

void UIProfile_Hero_Item::OnBtnClick() {
    openCard(_ref_id, _level);
    // init_type was set when the tile was filled for a profile or a season record, and it selects
    // the window to call.
    if (init_type == UIPROFILE) UIProfile::instance()->PushTurnOn();
    if (init_type == UISEASONRECORD) UISeasonRecord_Base::instance()->PushTurnOn();
    if (init_type == UIPROFILE_CARDINFO) UIProfile_CardInfo::instance()->PushTurnOn();
}

bool UIProfile_UnitRow_Item::isBuiltIn(int id) {
    // These ids open the castle window on a click, in place of the card window.
    return id == Const::ActorID_TownHall || id == Const::ActorID_Mine || id == Const::ActorID_Camp;
}

void UIProfile_UnitRow_Item::Setup(const Shared<CardItem>& shown) {
    _card = shown;
    shown->GetIconSprite(into(img_icon));
    if (txt_level) txt_level->text = shown->str_growth_level();
    SetGray(false);
}

void UIProfile_UnitRow_Item::SetGray(bool gray) {
    img_icon->material = gray ? Const::Material_Grayscale_Bright : nullptr;
    // A grey unit shows no level.
    setShown(txt_level, !gray);
}

void UIProfile_UnitRow_Item::OnBtnClick() {
    const auto profile = UIProfile::instance()->profile;
    if (isBuiltIn(_card->ref_id))
        UICastleInfo::instance()->Show(profile ? profile->user_game_data->castle_level : _card->level);
    else
        openCard(_card->ref_id, _card->level);
    UIProfile_CardInfo::instance()->PushTurnOn();
}

void UIProfile_UnitRow::Setup(const std::vector<Shared<CardItem>>& card_list, int start_index, int one_line_count,
                              const std::vector<int>& list_have) {
    // The first slot is the source itself and the others are copies. A line of five makes four
    // copies once, and later calls use them again.
    while (std::ssize(slots) < one_line_count)
        slots.push_back(slots.empty() ? slot_source : SceneObjectCache::Make(slot_source, node()));
    // With 12 cards and five slots, start 5 shows cards 5 to 9. Start 10 shows cards 10 and 11 and
    // hides the other three slots.
    for (int at = start_index; const auto& slot : slots) {
        setShown(slot, at < std::ssize(card_list));
        if (at >= std::ssize(card_list)) continue;
        const auto& card = card_list[at++];
        slot->Setup(card);
        if (card->ref_id == Const::ActorID_TownHall) setSprite(slot->img_icon, "icon_card_castle_i");
        // Has to come after the slot's Setup, which clears the grey. Cards missing from list_have
        // turn grey.
        slot->SetGray(std::ranges::count(list_have, card->ref_id) == 0);
    }
}

Ref<UIProfile_UnitRow_Item> UIProfile_UnitRow::FindItem(const Shared<CardItem>& card) const {
    // A hidden slot may still hold the card of an earlier filling, so only active ones count.
    for (const auto& slot : slots)
        if (slot->node()->active() && slot->card() == card) return slot;
    return {};
}

Ref<UIProfile_UnitRow_Item> UIProfile_UnitRow::FindItem(int ref_id) const {
    // The active test comes first for another reason too: a slot that was never filled has no card
    // to read.
    for (const auto& slot : slots)
        if (slot->node()->active() && slot->card()->ref_id == ref_id) return slot;
    return {};
}

void UIProfile_Info_Item::Setup(int type, const Shared<Profile>& profile) {
    if (!profile) return;
    info_type = type;
    setShown(icon_league, true);
    if (type == info_type_max_league_point) {
        const auto best = league::row<RefLeague>(profile->user_league->total_season_max_league_ref_id);
        // Without a league row the method ends here, before the item is activated.
        if (!best) return;
        best->SetLeagueIcons(icon_league);
        Icons::GetPointIcon(into(icon_point));
        txt_info_desc->text = grouped(profile->TotalSeasonMaxPoint());
        dress("PROFILE_LEAGUE_HIGHEST_POINT", true, Const::LeaugePointFontColors[0], 0);
    } else if (type == info_type_3v3_win_count) {
        int wins = 0;
        // Adds up the heroes' 3v3 records: wins of 4, 0 and 3 give 7. A sum of zero shows a dash.
        for (const auto& log : profile->list_match_log_hero)
            if (log->match_type == GameConst::MatchType::team_3v3 && log->hero_id != random_hero_id) wins += log->wins;
        txt_info_desc->text = wins == 0 ? "-" : uiText("PROFILE_BATTLE_RESULT_WIN", wins);
        dress("PROFILE_3V3_WINS", false, {}, 1);
    } else if (type == info_type_mistrock_record) {
        txt_info_desc->text = StringManager::MakeTimeString_FromFrame(0);
        dress("MODE_CHALLENGE_TITLE", false, Const::LeaugePointFontColors[1], 0);
    } else if (type == info_type_singlemode_record) {
        dress("MODE_PRACTICE_TITLE", true, {}, 0);
    }
    node()->setActive(true);
}

void UIProfile_Info_Item::dress(std::string_view title_key, bool with_point_icon, Color color, int font) {
    txt_info_title->text = uiText(title_key);
    setShown(icon_point, with_point_icon);
    txt_info_desc->color = color;
    // The font is an index into the list held by MainControl, and at() rejects one outside it.
    txt_info_desc->font = MainControl::instance()->ref_font.at(font);
}

void ProfileItem_HeroCard::SetupWhereHeroInfo(const Row<RefActor>& refActor, const Shared<UserMatchLogHero>& log_hero,
                                              int level) {
    txt_hero_name->text = StringManager::GetName(refActor->id);
    showHeroTile(node(), refActor->id, img_hero, txt_hero_level);
    // Here a hero counts as played only with both a level and a record, which is stricter than in
    // the hero tile.
    showHeroRecord(refActor->id, level > 0 && log_hero, level, log_hero, img_hero, txt_hero_level, txt_hero_win_count);
    if (heroEdge) heroEdge->SetupWinCount(log_hero ? log_hero->wins : 0);
}

void ProfileItem_HeroCard::SetupWhereSeasonRecord(Ptr<const UserSeasonRecordWin> hero_win, int ref_id,
                                                  bool is_myProfile) {
    txt_hero_name->text = ref_id == random_hero_id ? "" : StringManager::GetName(ref_id);
    showHeroTile(node(), ref_id, img_hero, txt_hero_level);
    if (!hero_win && ref_id != random_hero_id) {
        // A hero without a win is grey, unless the win can still come: on the own profile, in the
        // season that is still running, with a hero that the user owns. In a past season or on
        // another's profile it stays grey.
        const auto season = UIProfile::instance()->profilePageSeasonRecord()->prev_season_record();
        const bool may_still_win =
            is_myProfile && season && season->isCurrentOf(*userData().league()) && userData().FindCard(ref_id);
        if (!may_still_win) img_hero->material = Const::Material_Grayscale;
    }
    if (heroEdge) heroEdge->SetupWinCount(hero_win ? hero_win->win : 0);
    if (txt_hero_level) txt_hero_level->text = "1";
    txt_hero_win_count->text = hero_win ? numberText(hero_win->win) : "-";
}

}  // namespace tarnhold
