/*
 * Opens the notice board and fills it. Show starts the query and opens the window without waiting,
 * so the old rows stay until UpdateNoticeList rebuilds them from the answer.
 */
#include "ui/lobby/mail/UINotice.h"

#include "core/constants/PresentationConst.h"
#include "engine/device/Device.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/menu/SideButtons.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold {

void UINotice::Show() {
    background->SnapScreen();
    Setup();
    SoundControl::PlayUISound(Const::UISound_Deck);
    UIWindow::Show();
}

void UINotice::Setup() {
    // The exchange returns the old flag, so a second call during a query ends here. The answer
    // clears the flag on failure too, which lets the next opening ask again.
    if (std::exchange(_loading, true)) return;
    NoticeManager::instance()->getNotices(whileAlive(this, [this](bool success) {
        _loading = false;
        if (success) UpdateNoticeList();
    }));
}

void UINotice::UpdateNoticeList() {
    item_list.clear();
    for (const Shared<Notice>& notice : NoticeManager::instance()->notice_list())
        if (notice->type != GameConst::NoticeType::banner_image && notice->payload_data())
            item_list.add(item_source, item_root)->Setup(notice);
    txt_empty->setActive(item_list.empty());
    // Marked before the button is updated, so that it can take the new state into account.
    NoticeManager::instance()->MarkAllRead();
    UIMenu_Button_Notice::instance()->UpdateState();
}

void UINotice::onBtnOpenFacebookPage() {
    const bool is_korean = StringManager::cur_language_type() == StringManager::LanguageType::KO;
    engine::openAddress(RefClientConfig::GetString(is_korean ? "facebook_fan_page_url_kr" : "facebook_fan_page_url"));
}

}  // namespace tarnhold
