#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

class GuildPage_Make;

// The first page: the ways to a guild, or the castle level at which they open.
class GuildPage_NoGuild : public UIPageBase {
public:
    Ref<Node> tr_lock_message, tr_btns;
    Ref<Text> text_lock_message;
    int unlock_castle_level = 2;

    void Show() override;

    FIELDS(GuildPage_NoGuild, tr_lock_message, tr_btns, text_lock_message, unlock_castle_level)
};

// The social tab of a player without a guild.
class UIGuildJoin : public UIWindow<UIGuildJoin> {
public:
    static constexpr int page_landing = 0, page_list = 1, page_make = 2, page_emblem = 3, page_search = 4;

    std::vector<Ref<UIPageBase>> pageBases;
    Ref<GuildPage_Make> guildPage_Make;
    Ref<Node> viewport_root;

    void InitUserData() override;
    // For a member it opens their guild instead.
    void Show() override;
    void Setup() { OnBtnTab(page_landing); }
    void OnBtnTab(int index);
    // From any other page to the first, and from the emblem's to that of the new guild.
    void OnBtnBack();

    FIELDS(UIGuildJoin, pageBases, guildPage_Make, viewport_root)
    BUTTONS(UIGuildJoin, OnBtnTab)
    CALLS(UIGuildJoin, OnBtnBack)
};

}  // namespace tarnhold
