#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class GuildDataManager;
struct RefCountryName;

class UIGuild_Info : public UnbuiltScreen<UIGuild_Info> {
public:
    void Setup(const Shared<GuildDataManager>& guild_data) { unbuilt("UIGuild_Info::Setup"); }
    void SetCC(const Row<RefCountryName>& country) { unbuilt("UIGuild_Info::SetCC"); }
};

}  // namespace tarnhold
