#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIGuildPage_Chat;

class UIGuild : public UnbuiltScreen<UIGuild> {
public:
    Ref<UIGuildPage_Chat> pageChat;
    void ReserveOpenPageBattle(int reserve_type) { unbuilt("UIGuild::ReserveOpenPageBattle"); }
    bool CheckMessage(const std::string& text) {
        unbuilt("UIGuild::CheckMessage");
        return true;
    }
};

}  // namespace tarnhold
