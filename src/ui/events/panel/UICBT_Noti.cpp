/*
 * Opens the window only once the moment stored under PrefID_CBT_EventPopup has passed, and opens
 * the addresses that the client settings hold for its buttons.
 */
#include "ui/events/panel/UICBT_Noti.h"

#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "refdata/store/RefConfig.h"
#include "ui/events/EventKit.h"

namespace tarnhold {

void UICBT_Noti::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(tr_check, false);
}

// With nothing stored the default is today's midnight, which is not after now, so the window
// opens.
void UICBT_Noti::Show() {
    const DateTime now = DateTime::localNow();
    if (LocalPref::getDateTime(Const::PrefID_CBT_EventPopup, now.date()) <= now) UIWindow::Show();
}

void UICBT_Noti::open(std::string_view setting) {
    engine::openAddress(RefClientConfig::GetString(setting));
}

// Unticking stores the start of today, which lets Show pass again.
void UICBT_Noti::OnBtnDontShow() {
    setShown(tr_check, !tr_check->active());
    LocalPref::setDateTime(Const::PrefID_CBT_EventPopup,
                           tr_check->active() ? nextLocalMidnight() : DateTime::localNow().date());
}

void UICBT_Noti::OnBtnClose() {
    SoundControl::PlayUISound(Const::UISound_Default_Touch03);
    Hide();
}

}  // namespace tarnhold
