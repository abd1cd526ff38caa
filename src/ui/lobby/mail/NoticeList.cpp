/*
 * Holds what sets two notice screens apart, while NoticeList fetches the notices and builds the
 * rows. Both screens pass list a function that picks the row template by type or leaves the type
 * out.
 */
#include "ui/lobby/mail/NoticeList.h"

#include "core/constants/PresentationConst.h"
#include "engine/device/Device.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UIMail_Notice.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/menu/SideButtons.h"

namespace tarnhold {

void UINotice::Show() {
    background->SnapScreen();
    Setup();
    SoundControl::PlayUISound(Const::UISound_Deck);
    NoticeList::Show();
}

void UINotice::UpdateNoticeList() {
    list([this](int type) { return type == GameConst::NoticeType::banner_image ? nullptr : item_source; });
    // Marked before the button is updated, so that its state is worked out with the notices
    // already read.
    NoticeManager::instance()->MarkAllRead();
    UIMenu_Button_Notice::instance()->UpdateState();
}

void UINotice::onBtnOpenFacebookPage() {
    constexpr int korean = 0;
    const bool is_korean = StringManager::cur_language_type() == korean;
    engine::openAddress(RefClientConfig::GetString(is_korean ? "facebook_fan_page_url_kr" : "facebook_fan_page_url"));
}

// The check skips an enable that comes before the singleton is set. Repeated enables do no harm,
// as Setup drops calls while a fetch runs.
void UIMail_Notice::onEnabled() {
    if (instance()) Setup();
}

void UIMail_Notice::UpdateNoticeList() {
    using namespace GameConst::NoticeType;
    list([this](int type) { return type == normal ? item_source : type == popup_image ? item_source_image : nullptr; });
}

}  // namespace tarnhold
