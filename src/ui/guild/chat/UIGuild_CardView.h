#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIGuild_CardView : public UnbuiltScreen<UIGuild_CardView> {
public:
    bool refill_loop = false;
    void RefreshMessage() { unbuilt("UIGuild_CardView::RefreshMessage"); }
    void RefreshLoop() { unbuilt("UIGuild_CardView::RefreshLoop"); }
    void SetLastSupportChatTime() { unbuilt("UIGuild_CardView::SetLastSupportChatTime"); }
    void RefreshRequest() { unbuilt("UIGuild_CardView::RefreshRequest"); }
    void RefreshDesc() { unbuilt("UIGuild_CardView::RefreshDesc"); }
};

}  // namespace tarnhold
