#pragma once

#include "engine/Names.h"

namespace tarnhold {

// A speech bubble that keeps itself inside the lobby. An unseen text gives it its size, and the seen one follows once
// that is laid out.
class UITooltipText : public Component {
public:
    Ref<Text> txt_inside_text, txt_view_text, txt_title;
    Ref<Image> img_base;

    void Setup(const std::string& title, const std::string& tooltip_text);

    void onFrame() override;

    FIELDS(UITooltipText, txt_inside_text, txt_view_text, txt_title, img_base)

private:
    void alignBoard();

    bool _init = false;
};

}  // namespace tarnhold
