/*
 * Runs the research screen: a list of researches, the details of the selected one, and the buttons
 * that upgrade it or reset them all. What is shown is read from the user data, and refresh
 * rebuilds the list, the totals and the details from it after each change. Upgrades and resets go
 * out as requests, with the screen locked until the answer comes back. Rows report clicks to the
 * screen, which holds the single selection. Show registers for touches and hides the shop's
 * notice, and leave undoes both on either way out.
 */
#include "ui/collection/castle/UIUserSkillTree.h"

#include "app/root/MainControl.h"
#include "refdata/battle/RefHero.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/castle/ResearchEffect.h"
#include "ui/collection/pack_info/UIMatchCardPackInfo.h"
#include "ui/framework/views/UIMultipleIconItem.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "userdata/growth/SkillManager.h"
#include "userdata/growth/SkillManager_Client.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {

using namespace collection;

namespace {

// The shop's notice would lie over the screen.
void showPackageNotice(bool shown) {
    if (const auto shop = UIMenu_Button_Shop::instance()) shop->ActivePackageNoti(shown);
}

// Calls come in pairs: the one with true before a request, the one with false first thing in its
// answer.
void waitForResearch(bool waiting) {
    if (waiting) {
        UIScreenLock::Show();
        UINetworkLoading::instance()->Show();
    } else {
        UIScreenLock::Hide();
        UINetworkLoading::instance()->Hide();
    }
}

}  // namespace

void UIUserSkillTree_Item::Setup(const Shared<SkillData>& skill) {
    skill_data = skill;
    // Rows are pooled, so whatever the previous research left behind is cleared first: its effects
    // here, its icons below.
    showAll(tr_effect_select, false);
    showAll(tr_up_effect, false);
    for (const Ref<Image>& image : _list_icon_image) SceneObjectCache::Delete(image->node());
    // Research ids count from 1 and the icon entries from 0, so research 1 takes entry 0.
    _list_icon_image = UIUserSkillTree::instance()->item_multipleicon->GetItem(skill->skill_id - 1, tr_icon_parent);
    RefreshState();
    node()->setActive(true);
}

void UIUserSkillTree_Item::RefreshState() {
    const SkillData& skill = *skill_data;
    const bool locked = skill.lock_state();
    setGray(tr_icon_parent, locked);
    setGrayEach({img_ribbon}, locked);
    setShown(tr_effect_master, skill.isMaxLevel());
    setShown(txt_skill_level, !locked);
    txt_skill_level->text = formatText("{0}<size=12>/{1}</size>", skill.current_level(), skill.max_level());
    txt_skill_level->color = skill.isMaxLevel() ? UIData::getResearchState(3) : Color();
    showAll(arr_tr_noti, false);
    setShown(arr_tr_noti[research_noti_index_lock], locked);
    setShown(arr_tr_noti[research_noti_index_down], skill.isPenalty());
    // A locked research never asks for its news, because asking uses it up. Its entry thus stays
    // until the first refresh that finds it unlocked.
    showNews(!locked && UIUserSkillTree::instance()->takeUnlockNews(skill.skill_id));
}

// The two markers exclude each other: a research that has just been unlocked does not also show
// that it can be upgraded.
void UIUserSkillTree_Item::showNews(bool just_unlocked) {
    setShown(arr_tr_noti[research_noti_index_ex], just_unlocked);
    setShown(arr_tr_noti[research_noti_index_up],
             !just_unlocked && skill_data->upgrade_state() == GameConst::Skill::State::possible_upgrade);
}

int UIUserSkillTree_Item::effectIndex() const {
    return skill_data->isMaxLevel() ? effect_master : effect_basic;
}

void UIUserSkillTree_Item::OnSelect(bool select) {
    // With -1 no index matches, so all the selection effects go dark.
    showOnly(tr_effect_select, select ? effectIndex() : -1);
    // Selecting or leaving a row counts as having seen it, so the unlock marker gives way to the
    // upgrade marker where an upgrade is possible.
    showNews(false);
}

void UIUserSkillTree_Item::OnUpgradeProduct() {
    showOnly(tr_up_effect, effectIndex());
    fire(ani_product, "upgrade");
}

void UIUserSkillTree_Item::OnBtnSelect() {
    UIUserSkillTree::instance()->OnClickItem(this);
}

// ---- the screen

void UIUserSkillTree::InitSingleton() {
    UIWindow::InitSingleton();
    onPress(tr_info_btn, [this] { OnBtnDownPointToolTip(); });
    onPress(img_need_point_root->node(), [this] { OnBtnDownPenaltyToolTip(); });
    onPress(tr_info_root, [this] { OnBtnDownMiddleRoot(); });
}

void UIUserSkillTree::InitUserData() {
    // The set is rebuilt from scratch, so ids noted for earlier user data do not pass for news.
    _list_lock_skill.clear();
    for (const auto& skill : userData().getUserSkillDataList())
        if (skill->lock_state()) _list_lock_skill.insert(skill->skill_id);
}

void UIUserSkillTree::Show() {
    if (const auto button = UIMenu_Button_Research::instance()) button->RefreshNoti();
    showPackageNotice(false);
    SoundControl::PlayUISound(Const::UISound_CardOpen, 1);
    background->SnapScreen();
    // Touches are needed to close the tooltip. The registration is taken back in leave.
    UITouchManager::AddObject(UITouchManager::down, node());
    showAll(std::array{tr_effect_outline, tr_tooltip}, false);
    // Without a selection, refresh picks the first row, so the screen opens at the top of the
    // list.
    _current_skill_item = nullptr;
    UIWindow::Show();
    refresh();
}

void UIUserSkillTree::onRefDataReloaded() {
    // The research data is set up anew before refresh reads it. A closed screen needs no refresh,
    // since Show does one.
    userData().skill_manager_client()->Init();
    if (isOpen()) refresh();
}

void UIUserSkillTree::refresh() {
    auto skills = userData().getUserSkillDataList();
    // The id settles equal view sequences: (1, 9) comes before (2, 5), and that before (2, 7).
    std::ranges::sort(skills, {},
                      [](const auto& skill) { return std::pair(skill->ref_skill()->view_sequence, skill->skill_id); });
    // All rows are hidden first and Setup shows the ones in use again, so rows left over from a
    // longer list stay hidden.
    showAll(_list_skill_item, false);
    for (int i = 0; i < std::ssize(skills); ++i)
        _list_skill_item.take(i, item_source, tr_content_root)->Setup(skills[i]);
    RefreshUIInfo();
    if (skills.empty()) return;

    // The selection is a row, so it keeps its place in the list through a refresh. Setup has just
    // cleared its effect, which is why OnSelect runs again, and it then also picks the master
    // effect if the research has reached its top level.
    if (!_current_skill_item) _current_skill_item = _list_skill_item.at(0);
    _current_skill_item->OnSelect(true);
    RefreshSkillInfo();
}

void UIUserSkillTree::RefreshUIInfo() {
    Icons::GetPaymentIcon(SkillExtensionClass::reset_need_payment_type(), 0, into(icon_reset_payment));
    txt_reset_payment_amount->text = grouped(SkillExtensionClass::reset_need_payment_amount());
    txt_skill_point->text = "x" + grouped(userData().coin()->skill_point);
    btn_reset->interactable = userData().checkUserSkillLearned();
    setGray(btn_reset->node(), !btn_reset->interactable);
}

void UIUserSkillTree::RefreshSkillInfo() {
    const SkillData& skill = *_current_skill_item->skill_data;
    setShown(tr_lock_loot, skill.lock_state());
    setShown(tr_info_root, !skill.lock_state());
    // A locked research shows only the league points that unlock it. The level, effect and button
    // fields below keep their old contents.
    if (skill.lock_state()) return setText(txt_lock_desc, uiText("RESEARCH_DESC_UNLOCK", skill.need_league_point()));
    txt_current_skill_title->text = StringManager::GetResearchTitle(skill.skill_id);
    txt_current_skill_desc->text = StringManager::GetResearchDesc(skill.skill_id);
    txt_current_skill_level->text = formatText("{0}/{1}", skill.current_level(), skill.max_level());
    showAll(icon_value, skill.skill_id == 2);
    setShown(tr_btn_detail, skill.skill_id == 1);

    const bool penalty = skill.isPenalty(), complete = skill.upgrade_state() == GameConst::Skill::State::MaxLevel;
    // Penalty is asked first and wins over a completed research. The current value takes color 0
    // under penalty, 3 when complete and 1 otherwise; the next value takes 4 under penalty and 2
    // otherwise.
    showEffect(skill, false, penalty ? 0 : complete ? 3 : 1);
    showEffect(skill, true, penalty ? 4 : 2);
    showAll(std::array{icon_arrow, tr_next_root}, !complete);
    setShown(tr_effect_penalty, penalty);
    ani_next_value->setEnabled(!penalty);
    // The penalty tooltip opens from this image, so it takes touches only while there is a penalty
    // to explain.
    img_need_point_root->touchable = penalty;
    showCondition(skill);
    showUpgradeButton(skill);
}

void UIUserSkillTree::showEffect(const SkillData& skill, bool next_level, int color_index) {
    const ResearchEffect effect = ResearchEffect::of(skill, next_level);
    const auto& fonts = MainControl::instance()->ref_font;
    Text& value = *(next_level ? txt_next_skill_value : txt_current_skill_value);
    Text& unit = *(next_level ? txt_next_value_sub : txt_current_value_sub);
    value.text = effect.value;
    // The unit keeps the font at value_font_index, while the value uses it only for an initial
    // effect and font 0 for the rest.
    value.font = fonts.at(effect.is_initial ? value_font_index : 0);
    unit.text = effect.unit;
    unit.font = fonts.at(value_font_index);
    unit.node()->setActive(!effect.unit.empty());
    value.color = unit.color = UIData::getResearchState(color_index);
}

void UIUserSkillTree::showCondition(const SkillData& skill) {
    using namespace GameConst::Skill::State;
    const int state = skill.upgrade_state();
    txt_need_point_title->text = uiText(state == penalty    ? "RESEARCH_SUBCONDITION_RESTORE"
                                        : state == MaxLevel ? "RESEARCH_SUBCONDITION_GUARANTEE"
                                                            : "RESEARCH_SUBCONDITION_REQUIRE");
    // At the top level there is no next requirement to show, so the player's current league points
    // stand here instead.
    txt_need_point->text =
        grouped(state == MaxLevel ? skill.view_current_league_point() : skill.view_need_league_point());
    txt_need_point->color = state == penalty || state == missing_league_point ? UIData::clr_research_lock_league_point()
                                                                              : Const::LeaugePointFontColors[0];
    // This line is for a learned research that can still grow. Under penalty or at the top level
    // it is hidden.
    setShown(tr_maintain_point_root, state != penalty && state != MaxLevel && skill.LearnedSkill());
    txt_maintain_point->text = grouped(skill.view_current_league_point());
}

void UIUserSkillTree::showUpgradeButton(const SkillData& skill) {
    using namespace GameConst::Skill::State;
    const int state = skill.upgrade_state();
    // The price also stays visible when points are missing, so the player can see what to save
    // for. Only penalty and the top level have none.
    const bool possible = state == possible_upgrade, has_cost = state != penalty && state != MaxLevel;
    btn_upgrade->setEnabled(possible);
    Icons::GetBtnFrame(possible ? 11 : 9, into(img_btn_upgrade));
    setGrayEach({img_btn_upgrade, txt_btn_title_upgrade}, !possible);
    setShown(tr_effect_btn_outline, possible);
    fire(ani_btn_upgrade, possible ? "possible_upgrade" : "empty");
    txt_btn_title_upgrade->text = uiText(has_cost           ? "RESEARCH_RESEARCH"
                                         : state == penalty ? "RESEARCH_CONDITION_LACK"
                                                            : "RESEARCH_CONDITION_COMPLETE");
    // The title moves up by 13 to make room for the price and sits at 0 without it.
    txt_btn_title_upgrade->node()->setPosition({0, has_cost ? 13.0f : 0, 0});
    setShown(tr_btn_point, has_cost);
    txt_need_research_point->text = times(skill.need_skill_point());
    txt_need_research_point->color = userData().checkUserSkillPossibleUpgrade(skill.skill_id)
                                         ? UIData::getResearchState(3)
                                         : UIData::clr_research_lock_league_point();
}

void UIUserSkillTree::OnClickItem(Ref<UIUserSkillTree_Item> item) {
    // A second click on the same row would only restart its effect and clear nothing new, so it is
    // ignored.
    if (item == _current_skill_item) return;
    if (const auto before = std::exchange(_current_skill_item, item)) before->OnSelect(false);
    item->OnSelect(true);
    RefreshSkillInfo();
}

void UIUserSkillTree::OnBtnUpgrade() {
    if (!_current_skill_item) return;
    waitForResearch(true);
    userData().callUserSkillProtocolUpdate(_current_skill_item->skill_data->skill_id,
                                           whileAlive(this, [this](int result) {
                                               // The lock is lifted before the result is looked at,
                                               // so a refused upgrade frees the screen as well.
                                               waitForResearch(false);
                                               if (result == SkillManager_Client::call_result_succeeded) onUpgraded();
                                           }));
}

void UIUserSkillTree::onUpgraded() {
    // This comes first: Setup hides the upgrade effects, so one started earlier would vanish. The
    // effect and the sound also depend on whether the new level is the highest.
    refresh();
    _current_skill_item->OnUpgradeProduct();
    SoundControl::PlayUISound(
        _current_skill_item->skill_data->isMaxLevel() ? Const::UISounc_Research_Master : Const::UISounc_Research_Done,
        10);
    UIMatchCardPackInfo::instance()->ResetSkillData();
    start(this, celebrate());
}

// The button shows the next level's price by now, which nobody has read yet.
Routine UIUserSkillTree::celebrate() {
    // The lock lives as long as the routine, so it covers the wait for the animation and is
    // released when the routine ends.
    const UIScreenLock::Hold lock;
    setShown(tr_effect_outline, true);
    fire(ani_upgrade, "upgrade");
    co_await Seconds{ani_upgrade->nextLength()};
}

void UIUserSkillTree::OnBtnReset() {
    SoundControl::PlayUISound(Const::UISound_Default_RubyGet);
    const auto icon = Icons::GetPaymentIcon(SkillExtensionClass::reset_need_payment_type(),
                                            SkillExtensionClass::reset_need_payment_ref_id());
    // Nothing is sent yet. The popup shows the price, and sendReset runs only from its callback.
    UIPopupRoot::SpawnPopup(UIPopupRoot::ConfirmPayment, uiText("POPUP_COMMON_TITLE"), uiText("RESEARCH_RESET_DESC"),
                            whileAlive(this, [this] { sendReset(); }), {},
                            {.ruby_count = SkillExtensionClass::reset_need_payment_amount(), .payment_icon = icon});
}

void UIUserSkillTree::sendReset() {
    waitForResearch(true);
    userData().callUserSkillProtocolReset(whileAlive(this, [this](bool done) {
        // The sound plays for either answer, but the lists are rebuilt only after a reset that
        // went through.
        SoundControl::PlayUISound(Const::UISounc_TeamMatch_Ready_Calcle);
        waitForResearch(false);
        if (!done) return;
        refresh();
        UIMatchCardPackInfo::instance()->ResetSkillData();
    }));
}

void UIUserSkillTree::OnBtnDetail() {
    UIMatchCardPackInfo::instance()->Show();
}

void UIUserSkillTree::OnBtnDownMiddleRoot() {
    if (!_current_skill_item) return;
    using namespace GameConst::Skill::State;
    const SkillData& skill = *_current_skill_item->skill_data;
    const int state = skill.upgrade_state();
    // Nothing is lacking in these two states, so there is nothing to point out.
    if (state == possible_upgrade || state == MaxLevel) return;
    // One press can point at both shortages. If league points are missing and the price is 5 with
    // 3 points in hand, the condition and the button both move. Under penalty only the condition
    // does.
    if (state != missing_skill_point) fire(ani_need_point, "needpoint");
    if (state != penalty && userData().coin()->skill_point < skill.need_skill_point())
        fire(ani_btn_upgrade, "need_research_point");
    SoundControl::PlayUISound(Const::UISounc_TeamMatch_Ready_Calcle);
}

void UIUserSkillTree::OnBtnDownPointToolTip() {
    toggleTooltip("RESEARCH_DESC_TOOLTIP_1", tr_info_btn, {0.5f, 1.3f});
}

void UIUserSkillTree::OnBtnDownPenaltyToolTip() {
    toggleTooltip("RESEARCH_TOOLTIP_PENALTY", img_need_point_root->node(), {0.5f, -0.5f});
}

void UIUserSkillTree::toggleTooltip(std::string_view key, Ref<Node> target, Float2 pivot) {
    // The first touch after this only sets the flag and the one after it closes the tooltip, so
    // the press that opened it does not close it when it also arrives as a touch.
    _pick_check = false;
    if (tr_tooltip->active()) return setShown(tr_tooltip, false);
    txt_tooltip->text = uiText(key);
    // The pivot is set before the move because it decides which point of the tooltip lands on the
    // target. The correction to the screen's edges needs the final place, so it follows.
    tr_tooltip->setPivot(pivot);
    moveOnto(tr_tooltip, target);
    keepInside(tr_tooltip, node());
    setShown(tr_tooltip, true);
}

void UIUserSkillTree::OnTouchEvent(int type) {
    // The flag is touched only for a press down, since other events stop at the first condition.
    if (type == UITouchManager::down && std::exchange(_pick_check, true)) setShown(tr_tooltip, false);
}

void UIUserSkillTree::OnBtnClose() {
    leave();
    if (const auto tab = UIMenu_Button_CastleBottom::instance()) tab->RefreshExNotiCount();
    Hide();
}

void UIUserSkillTree::HideNLockAni() {
    leave();
    UIWindow::HideNLockAni();
}

// Both ways out come through here, so neither leaves the touch registration, the tooltip or the
// hidden shop notice behind.
void UIUserSkillTree::leave() {
    setShown(tr_tooltip, false);
    UITouchManager::RemoveObject(UITouchManager::down, node());
    showPackageNotice(true);
}

}  // namespace tarnhold
