#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class GuildDataManager;
struct RefCountryName;

class UIGuild_Info : public UnbuiltScreen<UIGuild_Info> {
public:
    using UIBase::Show;
    void Show(int guild_id, const Shared<GuildDataManager>& guild_data, int page) { unbuilt("UIGuild_Info::Show"); }
    void Setup(const Shared<GuildDataManager>& guild_data) { unbuilt("UIGuild_Info::Setup"); }
    void SetCC(const Row<RefCountryName>& country) { unbuilt("UIGuild_Info::SetCC"); }
};

}  // namespace tarnhold
