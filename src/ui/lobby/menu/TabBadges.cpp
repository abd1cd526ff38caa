/*
 * Decides when the marks on the collection, battle and adventure tabs are seen. The collection
 * compares revisions every frame and recounts only after a change, while its extra mark joins
 * three values that other screens push in. The battle tab simply asks its page. The adventure
 * badge depends on the tutorial and on a date kept in LocalPref, which holds it back until the
 * next local midnight once it has been put away.
 */
#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/lobby/menu/UIMenu_Button_Battle.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/lobby/menu/UIMenu_Button_SingleMode.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

// ---- the collection

void UIMenu_Button_CastleBottom::InitUserData() {
    // Both counts must be zero before RefreshPlugView, which works out the extra mark from them;
    // otherwise the former player's mail could keep it lit.
    achievement_noti_count = mailbox_noti_count = 0;
    RefreshPlugView(false);
    RefreshResearchNoti(false);
    UpdateState();
    // UpdateState has just stored the current revision, so onFrame would see no change. Back at
    // -1, the next frame counts once more.
    ResetCardRevision();  // the collection may not know the new player yet
}

void UIMenu_Button_CastleBottom::onFrame() {
    if (userData().card_summery()->revision() != card_revision) UpdateState();
    if (castle_skin_id != -1) RefreshCastleIcon();
    // The menu with the mailbox is closed most of the time, and doesn't look itself.
    if (const int revision = UserMailManager::instance()->revision();
        std::exchange(mail_revision, revision) != revision)
        UIMenu_Button_Mail::instance()->UpdateState();
}

// New cards come before upgrades: with 2 new ones the upgrades aren't even counted, and only
// tr_new shows. With none new, groups that report 1 and 3 add up to a 4 on the tab.
void UIMenu_Button_CastleBottom::UpdateState() {
    const auto cards = userData().card_summery();
    // Stored here, so that onFrame stays quiet until the next change.
    card_revision = cards->revision();
    int upgradable = 0;
    if (cards->total_new_count <= 0)
        for (int tier = 0; tier < CardSummery::groups; ++tier)
            upgradable += UICommander_Deck::instance()->getUpgradeNotiCount(tier);
    setShown(tr_new, cards->total_new_count > 0);
    setShown(tr_count, upgradable > 0);
    txt_count->text = std::to_string(upgradable);
}

// One mark for three sources, without a number: no achievements and 2 mails light it, and when the
// mails drop to 0 it goes out unless plug_view still holds.
void UIMenu_Button_CastleBottom::RefreshExNotiCount() {
    setShown(tr_extra, achievement_noti_count > 0 || mailbox_noti_count > 0 || plug_view);
}

// Only notes the id; onFrame does the drawing. If either manager doesn't exist yet, or there is no
// current skin, the noted id stays as it was.
void UIMenu_Button_CastleBottom::RefreshCurrentSkin() {
    constexpr int castle = 1;
    if (!UserDataManager::is_instance_created() || !SkinManager_Client::is_instance_created()) return;
    if (const auto skin = SkinManager_Client::instance()->GetCurrentSkinInfo(castle)) castle_skin_id = skin->skin_id();
}

// Only a skin that was bought takes the place of the tab's own icon.
void UIMenu_Button_CastleBottom::RefreshCastleIcon() {
    // Taking the id back to -1 marks the request as done, so the sprite is set once and not on
    // every frame. An id of 0, or one without an entry, brings back the plain icon.
    const int skin_id = std::exchange(castle_skin_id, -1);
    const auto skin = skin_id > 0 ? SkinManager_Client::instance()->GetSkinInfoToID(skin_id) : nullptr;
    icon_plain->setEnabled(!skin);
    setShown(icon_skin, skin != nullptr);
    if (skin) setSprite(icon_skin, skin->icon());
}

// ---- the battle

void UIMenu_Button_Battle::UpdateNoti() {
    const auto tab = UIMainBattle3::instance();
    setShown(tr_noti, tab && userData().game_data() && tab->has_notice());
}

// ---- adventures

void UIMenu_Button_SingleMode::InitUserData() {
    // Hidden directly and before UpdateState: a badge left over from the former player would
    // otherwise go through putChallengeNotiAway and store a date that silences it until midnight.
    setShown(tr_challenge_noti, false);
    UpdateState();
}

// compulsion replaces the tutorial's condition, but not the stored date: a badge put away today
// stays away even then.
void UIMenu_Button_SingleMode::RefreshChallengeNoti(bool compulsion) {
    const auto& tutorial = userData().tutorial();
    const bool wanted = compulsion || (tutorial && tutorial->is_all_quest_completed());
    if (wanted == tr_challenge_noti->active()) return;
    if (!wanted) return putChallengeNotiAway();
    const DateTime now = DateTime::localNow();
    // With nothing stored the default is now itself, and now <= now shows the badge. Put away at
    // 15:00, the stored midnight is still ahead, so the answer is no for the rest of the day.
    setShown(tr_challenge_noti, LocalPref::getDateTimePrivate(Const::PrefID_Menu_Button_Challenge_Noti, now) <= now);
}

void UIMenu_Button_SingleMode::putChallengeNotiAway() {
    // A visit while no badge is up must not store a date, or it would use up the day's notice
    // unseen.
    if (!tr_challenge_noti->active()) return;
    LocalPref::setDateTimePrivate(Const::PrefID_Menu_Button_Challenge_Noti, nextLocalMidnight());
    setShown(tr_challenge_noti, false);
}

void UIMenu_Button_SingleMode::RefreshBubbleFreeHero() {
    const int tab = UIMenu::instance()->CurrentSelectedMenu();
    setShown(tr_bubble, tab != LobbyTab::adventure && tab != LobbyTab::social);
}

// The first tap asks before it leaves the tab, and every later one goes straight there. The flag
// is set by the tap and not by the answer, so declining also counts; it hides the bubble.
void UIMenu_Button_SingleMode::OnBtnBubbleFreeHero() {
    const auto goThere = [] { UIMenu::instance()->OnBtnMenu(LobbyTab::adventure); };
    if (std::exchange(confirm_tootip, true)) return goThere();
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("MODE_PRACTIC_FIRST_TITLE"), uiText("MODE_PRACTIC_FIRST_DESC"),
                            goThere, [bubble = tr_bubble] { setShown(bubble, false); });
}

}  // namespace tarnhold
