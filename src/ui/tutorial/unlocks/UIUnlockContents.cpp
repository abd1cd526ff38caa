/*
 * Puts locks over lobby buttons that the player hasn't earned yet and points out the ones that
 * open. InitUserData sets co-op's score condition, puts the entries back to unknown and checks
 * them. CheckUnlock then finds an entry's button and either locks it, with a view on top, or
 * unlocks it, gives the view back and may open a focus. An unlocked entry isn't judged again until
 * RefreshUnlockState or ResetUnlockState. Lock views are held by their entries, focus views by
 * dicFocus, and a stored pref for each type remembers that its focus is over.
 */
#include "ui/tutorial/unlocks/UIUnlockContents.h"

#include "core/services/LocalPref.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

// A path wins over the type. Single or Social without a path gives null; CheckUnlock then leaves
// the entry unknown and searches again at the next check.
Ref<Node> buttonOf(const UnlockContent& entry) {
    if (!entry.target_path.empty()) return engine::sceneTop().find(entry.target_path);
    const Ref<UIMainBattle3> tab = UIMainBattle3::instance();
    if (entry.target_content_type == LockTargetContentType::Battle) return tab->RnakedMatchRectTransform();
    return entry.target_content_type == LockTargetContentType::Coop ? tab->CoopMatchRectTransform() : nullptr;
}

// The level is named first: with level 5 and score 300 the text speaks only of level 5, though
// isReached accepts either. With neither condition the text is empty.
std::string conditionText(const UnlockContent& entry, std::string_view level_key, std::string_view score_key) {
    if (entry.unlock_castle_level > 0) return uiText(level_key, entry.unlock_castle_level);
    return entry.unlock_cp > 0 ? uiText(score_key, entry.unlock_cp) : std::string();
}

// Empties the holder before the node goes back, so no entry keeps a handle to a returned view, and
// a second call does nothing.
void giveBackView(Ref<Node>& view) {
    if (const Ref<Node> taken = std::exchange(view, nullptr)) SceneObjectCache::Delete(taken);
}

}  // namespace

// A pref that was never written reads as 0, so the focus is wanted until OverFocus stores 1.
bool LockTargetContentExtention::NeedFirstEnterFocus(LockTargetContentType type) {
    return (type == LockTargetContentType::Battle || type == LockTargetContentType::Coop) &&
           LocalPref::getIntPrivate(UIUnlockContents::unlock_focus_pref_key(type), 0) == 0;
}

// A condition of 0 is skipped, not met: with level 5 and score 0, castle level 4 stays closed
// whatever the score. An entry with neither condition is never reached.
bool UnlockContent::isReached() const {
    return (unlock_castle_level > 0 && userData().game_data()->castle_level >= unlock_castle_level) ||
           (unlock_cp > 0 && userData().league()->cur_season_max_point >= unlock_cp);
}

std::string UnlockContent::str_lock() const {
    return conditionText(*this, "UNLOCK_CONTENTS_NEED_LEVEL", "UNLOCK_CONTENTS_NEED_CP");
}

void UIUnlockContent_Item::Setup(const UnlockContent& entry) {
    _unlock_content = entry;
    setShown(img_lock_taget_icon, entry.unlock_cp > 0);
    if (!txt_desc) return;
    // Captures this and reads the stored copy, because the listener runs long after the caller's
    // entry may have gone.
    const auto write = [this] { txt_desc->SetString(_unlock_content.str_lock()); };
    txt_desc->on_change_language.add(Ref(this), 0, write);
    write();
}

void UIUnlockContent_Item::OnBtnClick() {
    const std::string reason = UIUnlockContents::UnlockContentDesc(_unlock_content);
    if (_unlock_content.unlock_cp > 0)
        UIInform::LockCpNotification(UIInform::Type_Warn, reason);
    else
        UIInform::Single(UIInform::Type_Warn, reason);
}

// ---- locks

void UIUnlockContents::InitSingleton() {
    UISingleton::InitSingleton();
    // These are the sources that lock and OpenFocus hand to SceneObjectCache::Make, so they
    // themselves stay hidden.
    showAll(arr_lock_ui_type, false);
    setShown(unlock_content_focus_source, false);
}

void UIUnlockContents::InitUserData() {
    for (UnlockContent& entry : arr_unlock_contents)
        if (entry.target_content_type == Type::Coop)
            entry.unlock_cp = RefCoopPvEConfig::GetValueInt(GameConst::CoopPvE::Config::unlock_league_point);
    // Must come before the check, which passes over unlocked entries. Lock views stay where they
    // are, and lock reuses them.
    RefreshUnlockState();
    CheckUnlockContents();
}

void UIUnlockContents::CheckUnlockContents() {
    if (userData().IsReviewServer()) return;
    for (UnlockContent& entry : arr_unlock_contents) CheckUnlock(entry);
}

void UIUnlockContents::CheckUnlock(UnlockContent& entry) {
    // Keeps an opened content open even if the season's score falls afterwards.
    if (entry.is_unlocked()) return;
    if (!entry.tr_target_ui) entry.tr_target_ui = buttonOf(entry);
    if (!entry.tr_target_ui) return;
    if (entry.isReached())
        unlock(entry);
    else if (entry._unlock_complete != UnlockContent::LockState::locked)
        lock(entry);
}

void UIUnlockContents::unlock(UnlockContent& entry) {
    giveBackView(entry._lock_ui);
    entry._unlock_complete = UnlockContent::LockState::unlocked;
    if (NeedFocus(entry.target_content_type)) OpenFocus(entry.target_content_type, entry.tr_target_ui);
}

void UIUnlockContents::lock(UnlockContent& entry) {
    // Set before the view is tried, so an entry whose lock_ui_type has no view still counts as
    // locked. With two kinds, 0 and 1 get a view; -1 and 2 don't.
    entry._unlock_complete = UnlockContent::LockState::locked;
    if (entry._lock_ui || entry.lock_ui_type < 0 || entry.lock_ui_type >= std::ssize(arr_lock_ui_type)) return;
    const auto view = SceneObjectCache::Make(arr_lock_ui_type[entry.lock_ui_type], entry.tr_target_ui);
    entry._lock_ui = view->node();
    // A button of 200 by 80 with an add_size of 10 by 10 gets a view of 210 by 90.
    entry._lock_ui->setSize(entry.tr_target_ui->size() + entry.add_size);
    entry._lock_ui->setAnchoredPosition(entry.offset_ui);
    view->Setup(entry);
}

// Gives the first entry of the type. The pointer goes into arr_unlock_contents, so it mustn't be
// kept across a change of that vector.
const UnlockContent* UIUnlockContents::find(Type type) const {
    const auto found = std::ranges::find(arr_unlock_contents, type, &UnlockContent::target_content_type);
    return found == arr_unlock_contents.end() ? nullptr : &*found;
}

// A type without an entry counts as open, but an entry still unknown counts as closed, so ask
// after CheckUnlockContents.
bool UIUnlockContents::IsUnlockContent(Type content_type) const {
    const UnlockContent* entry = find(content_type);
    return userData().IsReviewServer() || !entry || entry->is_unlocked();
}

// Tells whether the content has a condition at all, not whether it is locked now.
bool UIUnlockContents::IsValideContentsLock(Type content_type) const {
    const UnlockContent* entry = find(content_type);
    return entry && (entry->unlock_cp > 0 || entry->unlock_castle_level > 0);
}

std::string UIUnlockContents::UnlockConditionString(Type content_type) const {
    const UnlockContent* entry = find(content_type);
    return entry ? UnlockContentDesc(*entry) : std::string();
}

std::string UIUnlockContents::UnlockContentDesc(const UnlockContent& entry) {
    return conditionText(entry, "ERROR_LEVEL_LIMIT_1", "UNLOCK_CONTENTS_NEED_CP_TOAST");
}

void UIUnlockContents::RefreshUnlockState() {
    for (UnlockContent& entry : arr_unlock_contents) entry._unlock_complete = UnlockContent::LockState::unknown;
}

void UIUnlockContents::ResetUnlockState() {
    for (const Type type : {Type::Battle, Type::Coop, Type::Single, Type::Social}) ClearFocusPref(type);
    RefreshUnlockState();
    for (UnlockContent& entry : arr_unlock_contents) giveBackView(entry._lock_ui);
    // Views are given back before the map is cleared, since clearing it would only drop the
    // handles.
    for (auto& [type, focus] : dicFocus) giveBackView(focus);
    dicFocus.clear();
}

// ---- the focus

int UIUnlockContents::unlock_focus_pref_key(Type type) {
    // Built from the enum's number, "unlock_focus_over_1" for Coop, so reordering
    // LockTargetContentType would tie stored marks to other contents.
    return hash31(formatText("unlock_focus_over_{0}", static_cast<int>(type)));
}

void UIUnlockContents::ClearFocusPref(Type type) {
    LocalPref::removePrivate(unlock_focus_pref_key(type));
}

void UIUnlockContents::LoadFirstFocusContents() {
    if (UITutorial_TEST::isRemainCardUpgradeStep() || userData().IsReviewServer()) return;
    // Battle is tried without asking for its unlock state; an unlocked co-op in the loop below can
    // still take its place.
    if (NeedFocus(Type::Battle)) OpenFocus(Type::Battle, UIMainBattle3::instance()->RnakedMatchRectTransform());
    for (const UnlockContent& entry : arr_unlock_contents)
        if (entry.is_unlocked() && NeedFocus(entry.target_content_type))
            OpenFocus(entry.target_content_type, entry.tr_target_ui);
}

// One at a time, and co-op's goes first.
void UIUnlockContents::OpenFocus(Type type, Ref<Node> tr_eff_target) {
    if (UITutorial_TEST::isRemainCardUpgradeStep()) return;
    // This ends battle's focus for good, as OverFocus stores its pref. In the other order, a
    // battle request during co-op's focus is dropped with its pref still 0, so a later call can
    // open it.
    if (type == Type::Coop && hasFocus(Type::Battle)) OverFocus(Type::Battle);
    if (hasFocus(type) || (type == Type::Battle && hasFocus(Type::Coop))) return;
    const Ref<Node> focus = dicFocus[type] = SceneObjectCache::Make(unlock_content_focus_source, 1);
    focus->setParent(tr_eff_target);
    focus->setAnchoredPosition({});
    focus->setScale({1, 1, 1});
}

void UIUnlockContents::OverFocus(Type type) {
    if (UITutorial_TEST::isRemainCardUpgradeStep()) return;
    // Stored even when no focus is showing, so a content entered early isn't pointed out later.
    LocalPref::setIntPrivate(unlock_focus_pref_key(type), 1);
    if (auto shown = dicFocus.extract(type)) giveBackView(shown.mapped());
}

}  // namespace tarnhold
