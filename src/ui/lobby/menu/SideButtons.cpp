/*
 * Keeps the marks, counts and icons of the lobby's side buttons up to date. Buttons fed by local
 * data compare a stored revision on each frame and redraw when it differs; mail and notices are
 * asked for after a delay and redraw on the reply. Research, mail and the plug link also pass
 * their state on to the castle button at the bottom.
 */
#include "ui/lobby/menu/SideButtons.h"

#include "app/root/MainControl.h"
#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UIMail_Notice_Item.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/mail/NoticeManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

// ---- the collection

void UIMenu_Button_CastleLeft::onFrame() {
    if (userData().card_summery()->revision() != revision) UpdateState();
}

void UIMenu_Button_CastleLeft::UpdateState() {
    const CardSummery& cards = *userData().card_summery();
    revision = cards.revision();
    // Slot 0 holds the heroes' part and the other button takes the remainder: of 7 cards with 3
    // heroes, the hero button counts 3 and the other 4.
    const auto share = [this](int heroes, int all) { return isHerobutton ? heroes : all - heroes; };
    const int arrived = share(cards.new_count[0], cards.total_new_count);
    const int upgradable = share(cards.upgradable_count[0], cards.total_upgradable_count);
    setShown(tr_new, arrived > 0);
    // New cards take precedence, so the two marks don't show together.
    setShown(tr_upgradable, arrived <= 0 && upgradable > 0);
    txt_count->text = std::to_string(upgradable);
}

void UIMenu_Button_Research::InitUserData() {
    setShown(tr_noti, false);
    // Lets the first refresh show the mark for points that the player already had.
    show_noti = true;
    skill_revision = last_point = -1;
}

void UIMenu_Button_Research::onFrame() {
    const auto coins = userData().coin_manager();
    // A new revision isn't enough: other coins may have changed, so the skill points must differ
    // too.
    if (coins->coin() && coins->revision() != skill_revision && coins->coin()->skill_point != last_point) RefreshNoti();
}

void UIMenu_Button_Research::RefreshNoti() {
    const int points = userData().coin() ? userData().coin()->skill_point : 0;
    // A gain raises the mark, unless the player is looking at the skill tree already.
    if (last_point < points && !UIUserSkillTree::isShown()) show_noti = true;
    skill_revision = userData().coin_manager()->revision();
    last_point = points;
    // The flag is used up here. Going from 2 points to 3 shows the mark; spending one afterwards
    // refreshes with the flag down and hides it.
    const bool shown = std::exchange(show_noti, false) && points >= 1;
    setShown(tr_noti, shown);
    UIMenu_Button_CastleBottom::instance()->RefreshResearchNoti(shown);
}

void UIMenu_Button_Research::SetNotiTime() {
    // Stores a moment one day ahead, not the present time.
    LocalPref::setDateTimePrivate(Const::PrefID_Research_Noti_CheckTime,
                                  DateTime::utcNow() + TimeSpan::fromSeconds(24 * 3600));
}

void UIMenu_Button_Wardrobe::onFrame() {
    if (userData().card_summery()->revision() != card_summery_revision) UpdateState();
}

void UIMenu_Button_Wardrobe::UpdateState() {
    card_summery_revision = userData().card_summery()->revision();
    const auto league = userData().league();
    // The league is tested first, as it may be absent; the skins are asked about from league 3
    // upwards.
    setShown(tr_noti,
             league && league->total_season_max_league_ref_id > 2 && SkinManager_Client::instance()->CheckAllNoti());
}

// ---- mail and notices

void UIMenu_Button_Mail::InitUserData() {
    setShown(tr_noti, false);
    // Runs on MainControl, so the wait doesn't depend on this button being active.
    start(MainControl::instance(), CheckMail(false));
}

Routine UIMenu_Button_Mail::CheckMail(bool force) {
    co_await Seconds{1};
    UserMailManager::instance()->getMails(whileAlive(this, [this](bool) { UpdateState(); }), false, force);
}

void UIMenu_Button_Mail::UpdateState() {
    // The whole list counts as unread, so a mail has to leave the list to lower the number.
    const int unread = static_cast<int>(UserMailManager::instance()->mail_list().size());
    setShown(tr_noti, unread > 0);
    UIMenu_Button_CastleBottom::instance()->RefreshMailBoxCount(unread);
}

void UIMenu_Button_Notice::InitUserData() {
    setShown(tr_noti, false);
    start(MainControl::instance(), checkNotices());
}

Routine UIMenu_Button_Notice::checkNotices() {
    // Half a second later than the mail request.
    co_await Seconds{1.5};
    NoticeManager::instance()->getNotices(whileAlive(this, [this](bool) { UpdateState(); }));
}

void UIMenu_Button_Notice::UpdateState() {
    const int unread = NoticeManager::instance()->unread_notice_count();
    setShown(tr_noti, unread >= 1);
    txt_count->text = std::to_string(unread);
}

void UIMenu_Button_NewNotice::InitUserData() {
    initnoti = false;
    setShown(banner_source, false);
}

void UIMenu_Button_NewNotice::SetupNoticeBanner() {
    if (initnoti) return;
    NoticeManager::instance()->getNotices(whileAlive(this, [this](bool success) {
        // Cleared before the result is checked, so a failed request leaves no old banners.
        list_notice_item.clear();
        if (!success) return;
        for (const Shared<Notice>& notice : NoticeManager::instance()->notice_list())
            if (notice->payload_data() && notice->type == GameConst::NoticeType::banner_image)
                list_notice_item.add(banner_source, content_root)->Setup(notice);
        // Set on success alone: after a failure the next call asks again, while later calls return
        // at once.
        initnoti = true;
    }));
}

// ---- attendance and league

void UIMenu_Button_Attendance::InitSingleton() {
    UISingleton::InitSingleton();
    setShown(tr_noti, false);
}

void UIMenu_Button_Attendance::CheckIcon() {
    using namespace GameConst::Attendance;
    const auto attendances = userData().attendance_manager();
    // The first activated attendance of the connect type decides both icon and mark, and the
    // method returns there. Without one, both stay as they were.
    for (const Shared<UserAttendance>& row : rowsIn(attendances->dic_user_attendance)) {
        const auto board = RefDataManager::GetRefData<RefAttendance>(row->attend_id);
        if (row->status != Const::Attendance_activated || !board || board->type != Type::connect) continue;
        Icons::GetIconSideMenu(row->seed == Seed::initial ? 0 : 1, into(icon));
        // A slot in reserve on the same board is enough to show the mark.
        const auto waits = [&](const Shared<UserAttendanceSlot>& slot) {
            return slot->attend_id == row->attend_id && slot->reward_status == SlotStatus::reserve;
        };
        return setShown(tr_noti, std::ranges::any_of(rowsIn(attendances->dic_user_attendance_slot), waits));
    }
}

void UIMenu_Button_Ranking::onFrame() {
    if (userData().league() && userData().league()->revision != revision) UpdateState();
}

void UIMenu_Button_Ranking::UpdateState() {
    const auto league = userData().league();
    if (!league) return;
    // Stored so that onFrame stays quiet until the league changes again.
    revision = league->revision;
    league->GetIconSprite(into(icon_league));
    txt_point->text = grouped(league->cur_point);
}

// ---- links

void UIMenu_Button_Plug::InitUserData() {
    // All three must hold: castle level 4 or more, Korean as the device language, and no view
    // recorded yet.
    const bool unseen = userData().castle_level() >= 4 && engine::device().language == "ko" &&
                        LocalPref::getInt(Const::PrefID_FirstPlugView, 0) == 0;
    setShown(tr_noti, unseen);
    UIMenu_Button_CastleBottom::instance()->RefreshPlugView(unseen);
}

bool UIMenu_Button_Discord::isUnseen() {
    // The same level as for the plug link, since above 3 means from 4 on, but in any language.
    return userData().castle_level() > 3 && LocalPref::getInt(Const::PrefID_FirstDiscordView, 0) == 0;
}

void UIMenu_Button_Youtube::InitSingleton() {
    UISingleton::InitSingleton();
    setShown(tr_noti, false);
}

void UIMenu_Button_Submenu::InitUserData() {
    setShown(tr_noti, false);
    HideSubmenu();
    // The first update waits for 2, later ones follow at 1.
    next_update_time.setIn(2);
    setShown(tr_coupon, !userData().IsReviewServer());
    // Goes with the hidden coupon entry: the submenu gets a fixed size for this case.
    if (userData().IsReviewServer()) tr_submenu->setSize({152.9f, 121.8f});
}

void UIMenu_Button_Submenu::onFrame() {
    if (!next_update_time.isDue()) return;
    next_update_time.setIn(1);
    UpdateState();
}

void UIMenu_Button_Submenu::UpdateState() {
    // The position in arr_new_badge of the one entry that can carry a badge; the loop hides the
    // others.
    constexpr std::size_t community = 1;
    const bool unseen = UIMenu_Button_Discord::isUnseen();
    for (std::size_t entry = 0; entry < arr_new_badge.size(); ++entry)
        setShown(arr_new_badge[entry], entry == community && unseen);
    setShown(tr_noti, unseen);
}

}  // namespace tarnhold
