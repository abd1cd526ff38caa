/*
 * Runs the window that shows the castle and its outbuildings at one level, with two battle orders
 * in the castle's entry. Show() builds the entries again only if the level, the language or the
 * league group has changed since the last time. The order slots read the first regular league and
 * the news mark from the window, so InitUserData() has to set these before any slot is filled.
 * Showing the window also settles the news mark for the other screens.
 */
#include "ui/collection/castle/UICastleInfo.h"

#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/store/RefConfig.h"
#include "refdata/text/LocalText.h"
#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/lobby/main/UIAccount.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

using namespace collection;

namespace {

constexpr int scan_actor = 407, training_league_group = 1;
}  // namespace

void UISkillStatSlot::Setup(const Row<RefActor>& actor) {
    _ref_actor = actor;
    // Exactly one of the two rows may be set, because RefreshLeague() and OnBtnSkillDetail() tell
    // the kind of order by whether _ref_actor is there.
    _ref_hero_skill = nullptr;
    setSprite(icon_skill, actor->icon);
    txt_skill_name->text = StringManager::GetName(actor->id);
    // The scan grows with the castle's level, not with a card's. Without a power row, or for
    // another actor, the description is empty.
    const auto power = RefDataManager::GetRefData<RefActorBasePower>(
        RefActorBasePower::MakeKey(actor->id, 0, userData().castle_level()));
    txt_skill_desc->text =
        power && power->id == scan_actor ? uiText("CARD_MANAGE_TOOLTIP_EXPLORED", grouped(power->param1)) : "";
    RefreshLeague();
}

void UISkillStatSlot::Setup(const Row<RefHeroSkill>& hero_skill) {
    _ref_actor = nullptr;
    _ref_hero_skill = hero_skill;
    // Only the row with id 0 gets texts; a missing row leaves them empty instead of failing.
    const bool calls_home = hero_skill && hero_skill->id == 0;
    // A share, shown as a percentage: 0.5 reads 50.
    const float refund = RefMatchConfig::GetValue("match.return_unit_to_mana.cost_ratio");
    setSprite(icon_skill, "recall");
    txt_skill_name->text = calls_home ? uiText("BATTLE_ORDER_RETURN") : "";
    txt_skill_desc->text = calls_home ? uiText("CARD_MANAGE_TOOLTIP_RETURN", numberText(refund * 100, "##")) : "";
    RefreshLeague();
}

void UISkillStatSlot::RefreshLeague() {
    const auto screen = UICastleInfo::instance();
    // Each order has its own setting, and anything but 0 keeps it open in the training leagues.
    // Outside that league group the setting has no effect.
    const bool allowed_in_training =
        toInt32(RefClientConfig::GetFloat(_ref_actor ? "trainning_league_can_use_scan"
                                                     : "trainning_league_can_use_return")) != 0;
    const bool locked = userData().league()->cur_league_group_id == training_league_group && !allowed_in_training;
    setGrayEach({icon_skill}, locked);
    setShown(tr_lock_league_root, locked);
    txt_lock_league->text =
        uiText("CARD_INFO_NOT_LOCK_DESC", StringManager::GetLeagueName(screen->regular_league_begin_id));
    setShown(tr_noti, screen->active_skill_new_noti);
}

void UISkillStatSlot::OnBtnSkillDetail() {
    const auto board = UISkillInfo::instance();
    // A second press on the same button closes the board; if it is open for another button, it is
    // set up anew for this one.
    if (board->isOpen() && board->tr_target == tr_btn) return board->OnClose();
    // The order to return has no actor of its own, so the board opens with the castle's id.
    const int id = _ref_actor ? _ref_actor->id : _ref_hero_skill->id == 0 ? castle_id : 0;
    board->pick_check = false;
    board->Setup(CardItem(id, userData().castle_level()), 0, tr_btn);
}

// The next RefreshLeague() decides afresh whether the mark is shown.
void UISkillStatSlot::onDisabled() {
    setShown(tr_noti, false);
}

void UICastleInfo_Item::Setup(const Shared<CardItem>& card) {
    const bool castle = card->ref_id == castle_id;
    if (castle)
        setSprite(icon_building, "icon_card_castle_i");
    else
        card->GetIconSprite(into(icon_building));
    txt_name->text = StringManager::GetName(card->ref_id);
    txt_level->text = formatText("<size=14>{0}</size>{1}", localText("Lv."), card->level);
    txt_desc->text = StringManager::GetDesc(card->ref_id);
    setShown(tr_skill_root, castle);
    node()->setActive(true);
    // Outbuildings have no orders; hiding their root above is all they need.
    if (!castle) return;

    const auto source = UICastleInfo::instance()->item_skill_source;
    _list_skill_slot.take(0, source, tr_skill_root)
        ->Setup(RefDataManager::GetRefData<RefHeroSkill>(RefHeroSkill::MakeKey(0, 0, 0)));
    _list_skill_slot.take(1, source, tr_skill_root)->Setup(RefActor::GetActor(scan_actor));
}

void UICastleInfo_Item::RefreshSkillItem() {
    for (const auto& slot : _list_skill_slot) slot->RefreshLeague();
}

void UICastleInfo::InitUserData() {
    // No castle has this level, so the next Show() is sure to build the list.
    _castle_level = -1;
    regular_league_begin_id = toInt32(RefCommonConfig::GetValue("regular_league_begin_id"));
    _prev_league_group = userData().league()->cur_league_group_id;
    RefreshNotiValue();
}

void UICastleInfo::Show(int castle_level) {
    // The picture is taken before the window opens, or the window itself would be in it.
    background->SnapScreen();
    Show();
    // Has to come before build(), whose order slots read the news mark while they are set up.
    RefreshNotiValue();
    const std::tuple wanted(castle_level, StringManager::cur_language_type(), userData().league()->cur_league_group_id);
    // The tie holds references, so assigning to it stores all three members. That must happen
    // before build(), which reads _castle_level.
    if (auto built = std::tie(_castle_level, _cur_langue_type, _prev_league_group); built != wanted) {
        built = wanted;
        build();
    }

    // Clears the mark and goes on only if it was set. The news is then stored as seen, and the
    // screens that show it are told; the profile page may not exist at the time.
    if (!std::exchange(active_skill_new_noti, false)) return;
    LocalPref::setIntPrivate(Const::PrefID_BasicSkill_NewNoti, 1);
    UIAccount::instance()->RefreshNewNoti();
    if (const auto page = engine::findAny<UIProfile_CardInfo>()) page->RefreshSkillNewNoti();
}

void UICastleInfo::build() {
    list_item.clear();
    _separators.clear();
    const auto addLine = [this](int id) {
        list_item.add(item_source, content_root)->Setup(displayCard(id, _castle_level, CardState::normal));
    };
    addLine(castle_id);
    for (const int id : list_id) {
        // Added before each outbuilding, so there is no line above the castle or below the last
        // entry.
        _separators.add(item_dotline_source, content_root);
        addLine(id);
    }
}

// More than a question, since a best league past the first regular one stores the news as seen. If
// that league has id 10, a best of 9 gives false and stores nothing, 10 gives true, and 11 gives
// false and stores it.
bool UICastleInfo::CheckSkillNewNoti() {
    if (LocalPref::getIntPrivate(Const::PrefID_BasicSkill_NewNoti, 0) == 1) return false;
    if (bestLeagueId() > regular_league_begin_id) LocalPref::setIntPrivate(Const::PrefID_BasicSkill_NewNoti, 1);
    return bestLeagueId() == regular_league_begin_id;
}

void UICastleInfo::OnClose() {
    TurnOnManager::Show_UI();
    SoundControl::PlayUISound(Const::UISound_Default_Touch03, 1);
    Hide();
}

}  // namespace tarnhold
