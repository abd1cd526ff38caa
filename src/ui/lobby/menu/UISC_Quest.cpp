/*
 * Shows on the quest board whether a reward waits to be claimed. The answer comes from the quest
 * manager, is kept in _has_notice, and picture, text, colour and animation are all drawn from that
 * one flag. It is asked again when the manager's revision changes, or when other screens call
 * refreshOnBattleTab after a claim.
 */
#include "ui/lobby/menu/UISC_Quest.h"

#include "ui/framework/Kit.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold {

void UISC_Quest::refreshOnBattleTab() {
    if (const auto board = ower_page()->shortcut_quest) board->RefreshNotice();
}

// The animator rests until a notice turns it on.
void UISC_Quest::InitUI() {
    showAll(active_decos, _has_notice);
    animator->rebind();
    animator->setEnabled(false);
    txt_title->on_change_language.add(Ref(this), 0, [this] { OnChangeLanguage(); });
}

// A new day takes away what was finished.
void UISC_Quest::onFrame() {
    const int revision = userData().quest_manager()->revision();
    if (std::exchange(_quest_revision, revision) != revision) RefreshNotice();
}

void UISC_Quest::RefreshNotice() {
    set_has_notice(userData().quest_manager()->has_rewardable());
    MainBattleShorCut::RefreshNotice();
}

void UISC_Quest::set_has_notice(bool notice) {
    _has_notice = notice;
    OnChangeNoticeState();
}

void UISC_Quest::OnChangeNoticeState() {
    Icons::GetQuestShortcutBoard(_has_notice ? 1 : 0, into(img_board));
    img_board->color.a = _has_notice ? 1 : not_notice_alpha;
    OnChangeLanguage();
    showAll(active_decos, _has_notice);
    // Rebinding comes before switching off, so that the board doesn't stay frozen halfway through
    // its animation.
    animator->rebind();
    animator->setEnabled(_has_notice);
}

// Sets the text by the notice too, so a change of language keeps the wording for a waiting reward.
void UISC_Quest::OnChangeLanguage() {
    txt_title->SetString(uiText(_has_notice ? "EXPEDITION_QUEST_REWARD_BTN" : "EXPEDITION_QUEST_BTN"));
    txt_title->color = _has_notice ? font_color_rewardable : font_color_normal;
}

void UISC_Quest::OnBtnSelect() {
    UINewQuest::instance()->Show();
}

}  // namespace tarnhold
