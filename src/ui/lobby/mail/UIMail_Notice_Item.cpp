/*
 * Fills a notice row from the payload of its notice. Words go to the body and the footer, a
 * picture to the web image and a text of its own. Setup shows one side and hides the other each
 * time, as rows are pooled and may have held a notice of the other kind.
 */
#include "ui/lobby/mail/UIMail_Notice_Item.h"

#include "engine/device/Device.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold {
namespace {

// The payload must be there; NoticeList and UILoginNotice leave out notices without one. With no
// current content the value is empty.
std::string contentOf(const Notice& notice, const std::string& key) {
    const auto content = notice.payload_data()->current_content();
    return content ? content->get(key) : "";
}

}  // namespace

void UIMail_Notice_Item::Setup(const Shared<Notice>& notice) {
    _notice = notice;
    _detail_url = contentOf(*notice, "detail_url");
    title->text = contentOf(*notice, "title");

    const bool is_picture = notice->type == GameConst::NoticeType::popup_image;
    setShown(body, !is_picture);
    setShown(body_image, is_picture);
    const std::string words = is_picture ? contentOf(*notice, "body") : "";
    setShown(txt_image_body, !words.empty());
    setText(txt_image_body, words);
    if (body && !is_picture) body->text = contentOf(*notice, "body");
    if (body_image && is_picture) body_image->Setup(contentOf(*notice, "image_url"));
    if (le_space) le_space->preferred.y = is_picture ? 12 : 7;

    const std::string label = contentOf(*notice, "detail_btn_text");
    // Only a notice in words gets the footer, and only with a label; a picture is pressed itself,
    // through OnBtnPicture.
    setShown(footer, !is_picture && !label.empty());
    if (btn_text) btn_text->text = label;
    engine::markLayout(node()->parent());
}

void UIMail_Notice_Item::OnClickDetail() {
    if (!_detail_url.empty()) engine::openAddress(_detail_url);
}

// A picture without a link closes the login notice and goes to the events.
void UIMail_Notice_Item::OnBtnPicture() {
    hasDetail() ? OnClickDetail() : UILoginNotice::instance()->leaveForEvents();
}

void UINoticeBanner_Item::Setup(const Shared<Notice>& notice) {
    img_notice->Setup(contentOf(*notice, "image_url"));
    node()->setActive(true);
}

}  // namespace tarnhold
