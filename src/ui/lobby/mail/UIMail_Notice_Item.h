/*
 * Declares the row of a single notice and a plain picture banner. The row keeps its notice and
 * link, as presses that come after Setup need them.
 */
#pragma once

#include <string>

#include "engine/Names.h"
#include "engine/widgets/Layout.h"
#include "ui/framework/Forward.h"

namespace tarnhold {

struct Notice;

// One notice: words or a picture, and perhaps a link. All parts but the title may be missing.
class UIMail_Notice_Item : public Component {
public:
    Ref<Image> type_icon;
    Ref<Text> title, body, txt_image_body, btn_text;
    Ref<DWebImage> body_image;
    Ref<Node> footer;
    Ref<engine::LayoutElement> le_space;

    void Setup(const Shared<Notice>& notice);
    const Shared<Notice>& notice() const { return _notice; }
    // Follows the detail_url of the latest Setup. UILoginNotice shows its detail button by it, and
    // OnBtnPicture chooses between the link and the events.
    bool hasDetail() const { return !_detail_url.empty(); }
    void OnClickDetail();
    void OnBtnPicture();

    FIELDS(UIMail_Notice_Item, type_icon, title, body, txt_image_body, btn_text, body_image, footer, le_space)
    BUTTONS(UIMail_Notice_Item, OnClickDetail, OnBtnPicture)

private:
    Shared<Notice> _notice;
    std::string _detail_url;
};

class UINoticeBanner_Item : public Component {
public:
    Ref<DWebImage> img_notice;

    void Setup(const Shared<Notice>& notice);

    FIELDS(UINoticeBanner_Item, img_notice)
};

}  // namespace tarnhold
