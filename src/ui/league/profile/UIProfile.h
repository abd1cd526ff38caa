#pragma once

#include <array>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct GuildMember;
struct GuildMessageJoinRequest;

class UIProfile : public UnbuiltScreen<UIProfile> {
public:
    void SetMyInfo(int page) { unbuilt("UIProfile::SetMyInfo"); }
    void OnBtnClose() { unbuilt("UIProfile::OnBtnClose"); }
    void Show_from_GuildInfo(const Shared<GuildMember>& member_data) { unbuilt("UIProfile::Show_from_GuildInfo"); }
    void Show_from_GuildJoinReq(const Shared<GuildMessageJoinRequest>& guild_msg) {
        unbuilt("UIProfile::Show_from_GuildJoinReq");
    }
    void SetOtherInfo(const std::string& name, int score, int user_id, int page, std::int64_t match_id) {
        unbuilt("UIProfile::SetOtherInfo");
    }
};

}  // namespace tarnhold
