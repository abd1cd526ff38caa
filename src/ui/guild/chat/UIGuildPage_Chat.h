#pragma once

#include "ui/Unbuilt.h"
#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

class UIGuildPage_Chat : public UIPageBase {
public:
    int update_chat_state = 0;  // 2: the list is filled anew
    void UpdateMessageIndex() { unbuilt("UIGuildPage_Chat::UpdateMessageIndex"); }
    void SetSrollToCell(int index) { unbuilt("UIGuildPage_Chat::SetSrollToCell"); }
    void SetLastChatLocalTime() { unbuilt("UIGuildPage_Chat::SetLastChatLocalTime"); }
    static bool CheckMessage(std::string& text, int min_count) {
        unbuilt("UIGuildPage_Chat::CheckMessage");
        return true;
    }
};

}  // namespace tarnhold
