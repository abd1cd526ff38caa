#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/lobby/main/UIPageBase.h"
#include "userdata/guild/GuildFindOption.h"

namespace tarnhold {

class MsgPackMessage;
class UIGuild_Emblem;
struct GuildRanker;

// A guild that a search has found.
class GuildInfoItem : public Component {
public:
    using SetupCallback = std::function<void(GuildInfoItem& row, int index)>;

    Ref<Text> txt_name, txt_slogan, txt_guild_point, txt_country, txt_member_count;
    Ref<UIGuild_Emblem> ui_guild_emblem;

    // How the rows of a looping list get their guilds.
    static void SetupEvnet(SetupCallback callback) { _on_index = std::move(callback); }
    void ScrollCellIndex(int index);
    void Setup(const Shared<GuildRanker>& guild, int index);
    void OnBtnGuildInfo();

    FIELDS(GuildInfoItem, txt_name, txt_slogan, txt_guild_point, txt_country, txt_member_count, ui_guild_emblem)
    BUTTONS(GuildInfoItem, OnBtnGuildInfo)
    CALLS(GuildInfoItem, ScrollCellIndex)

private:
    static inline SetupCallback _on_index;

    Shared<GuildRanker> guildRanker;
};

// The guilds that the server offers, a few more at each pull beyond the list's end.
class GuildPage_Join : public UIPageBase {
public:
    Ref<Node> trEmptyData, iconLoding, viewport, content_root, rt_check_only_my_cc;
    Ref<ScrollView> scrollRect;
    Ref<GuildInfoItem> guildInfoItem;
    Ref<Button> btn_refresh;
    Ref<InputField> inputField_guildName;

    void InitUserData() override;
    void Show() override;
    void Call_GuildFind();
    void OnBtnSearch();
    void OnBtnCheckInRegion();
    void OnBtnClose();
    void onFrame() override;

    FIELDS(GuildPage_Join, trEmptyData, iconLoding, viewport, content_root, rt_check_only_my_cc, scrollRect,
           guildInfoItem, btn_refresh, inputField_guildName)
    BUTTONS(GuildPage_Join, Call_GuildFind, OnBtnSearch, OnBtnCheckInRegion, OnBtnClose)

private:
    static constexpr int showGuildCount = 6;  // rows a page
    static constexpr double find_interval = 4, load_more_delay = 0.7;
    static constexpr float pull_begins = 20, pull_holds = 5;  // how high the icon stands above the lower edge

    void onFound(const MsgPackMessage& answer);
    void Refresh();
    void Setup();
    void showRegion(bool only_own);
    void loadMore();

    std::vector<Shared<GuildRanker>> guildRankerList;
    PooledRows<GuildInfoItem> guildItems;
    GuildFindOption find_option;
    int curGuildIndex = 1;     // pages on show
    bool call_server = false;  // the player is pulling
    bool updateLock = false;   // more is being loaded
};

// Finds guilds anywhere by a part of their name.
class GuildPage_Search : public UIPageBase {
public:
    Ref<InputField> inputField_guildName;
    Ref<Node> trLoding, trEmptyData;
    LoopOf<GuildInfoItem> scrollRect;
    Ref<Button> btn_search;

    void InitUserData() override;
    void Show() override;
    void OnBtnSearch();
    void Call_GuildFind();
    void SetupGuildInfo(GuildInfoItem& row, int index) const;

    FIELDS(GuildPage_Search, inputField_guildName, trLoding, trEmptyData, scrollRect, btn_search)
    BUTTONS(GuildPage_Search, OnBtnSearch)

private:
    static constexpr int rows_in_view = 5;

    void showGuilds(std::vector<Shared<GuildRanker>> found);

    std::vector<Shared<GuildRanker>> guildRankerList;
    GuildFindOption find_option;
    double find_interval = 3;
};

}  // namespace tarnhold
