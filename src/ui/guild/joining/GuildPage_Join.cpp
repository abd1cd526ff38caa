#include "ui/guild/joining/GuildPage_Join.h"

#include "match/client/input/FieldInputModule.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {

namespace {

void searchGuilds(const GuildFindOption& option, AnswerCallback callback) {
    HttpClient::Guild_Search(option.name, option.min_user_count, option.max_user_count, option.min_point,
                             option.cc()->code, option.able_to_join, std::move(callback));
}

bool checkSearchText(const std::string& text) {
    const bool is_enough =
        std::cmp_greater_equal(utf16Length(text), guilds::config(Const::GuildConfig_Min_Name_String));
    if (!is_enough) warn("GUILD_ALARM_NAME_SHORT");
    return is_enough;
}

}  // namespace

// ---- the list

void GuildPage_Join::InitUserData() {
    setShown(iconLoding, false);
    updateLock = false;
    curGuildIndex = 1;
    guildRankerList.clear();
    guildItems.clear();
    find_option = {};
    inputField_guildName->set({});
    setUsable(btn_refresh, true);
    showRegion(true);
}

void GuildPage_Join::Show() {
    UIPageBase::Show();
    curGuildIndex = 1;
    call_server = false;
    guildRankerList.empty() ? Call_GuildFind() : Refresh();
}

void GuildPage_Join::OnBtnClose() {
    UIGuildJoin::instance()->OnBtnTab(UIGuildJoin::page_landing);
}

void GuildPage_Join::OnBtnSearch() {
    const std::string& text = inputField_guildName->get();
    const bool drops_filter = text.empty() && !find_option.name.empty();
    if (!drops_filter && !checkSearchText(text)) return;
    find_option.name = text;
    Call_GuildFind();
}

void GuildPage_Join::OnBtnCheckInRegion() {
    showRegion(!rt_check_only_my_cc->active());
    Call_GuildFind();
}

void GuildPage_Join::showRegion(bool only_own) {
    setShown(rt_check_only_my_cc, only_own);
    find_option.set_cc(
        guilds::countryOrAny(only_own ? RefCountryName::FindRefCC(userData().game_data()->user_cc) : nullptr));
}

void GuildPage_Join::Call_GuildFind() {
    setShown(trEmptyData, guildItems.empty());
    curGuildIndex = 1;
    setUsable(btn_refresh, false);
    searchGuilds(find_option,
                 underLockAndIndicator(this, {.always = [this](const MsgPackMessage& answer) { onFound(answer); }}));
}

void GuildPage_Join::onFound(const MsgPackMessage& answer) {
    ++curGuildIndex;
    guilds::after(find_interval, this, [this] { setUsable(btn_refresh, true); });
    guildRankerList.clear();
    if (answer.failed() || !answer.contains("data")) return;
    guildRankerList = rowsOfAnswer<GuildRanker>(answer, "data");
    Refresh();
}

void GuildPage_Join::Refresh() {
    guildItems.clear();
    Setup();
    scrollRect->setVerticalPosition(1);
}

void GuildPage_Join::Setup() {
    const int target = std::min(curGuildIndex * showGuildCount, static_cast<int>(guildRankerList.size()));
    for (int index = guildItems.size(); index < target; ++index)
        guildItems.add(guildInfoItem, content_root)->Setup(guildRankerList[index], index);
    iconLoding->moveLast();
    setShown(trEmptyData, guildItems.empty());
}

void GuildPage_Join::onFrame() {
    if (updateLock) return;
    const bool can_pull = content_root->size().y >= viewport->size().y;
    setShown(iconLoding, can_pull);
    const float height = viewport->toLocal(iconLoding->worldPosition()).y - viewport->rect().low.y;
    call_server = can_pull && (call_server || (scrollRect->dragged() && height > pull_begins));
    if (!call_server || !FieldInputModule::IsNoneTouch()) return;

    call_server = false;
    if (height <= pull_holds) return;
    UINetworkLoading::instance()->Show();
    UIScreenLock::Show();
    updateLock = true;
    guilds::after(load_more_delay, this, [this] { loadMore(); });
}

void GuildPage_Join::loadMore() {
    updateLock = false;
    if (guildItems.size() >= std::ssize(guildRankerList)) return Call_GuildFind();
    UINetworkLoading::instance()->Hide();
    UIScreenLock::Hide();
    ++curGuildIndex;
    Setup();
}

// ---- the search

void GuildPage_Search::InitUserData() {
    find_interval = RefGuildConfig::GetValue("retry_interval_sec_search_guild");
    setUsable(btn_search, true);
}

void GuildPage_Search::Show() {
    UIPageBase::Show();
    GuildInfoItem::SetupEvnet(whileAlive(this, [this](GuildInfoItem& row, int index) { SetupGuildInfo(row, index); }));
    inputField_guildName->set({});
    setShown(trLoding, false);
    showGuilds({});
}

void GuildPage_Search::OnBtnSearch() {
    if (!checkSearchText(inputField_guildName->get())) return;
    find_option.name = inputField_guildName->get();
    Call_GuildFind();
}

void GuildPage_Search::Call_GuildFind() {
    const auto stopWaiting = [this] {
        guilds::after(find_interval, this, [this] { setUsable(btn_search, true); });
        setShown(trLoding, false);
    };
    setShown(trLoding, true);
    setShown(trEmptyData, false);
    setUsable(btn_search, false);
    searchGuilds(find_option,
                 underLock(this, {.always = stopWaiting,
                                  .refused = tellFailureAnd([this] { setShown(trEmptyData, guildRankerList.empty()); }),
                                  .then = [this](const MsgPackMessage& answer) {
                                      showGuilds(rowsOfAnswer<GuildRanker>(answer, "data"));
                                  }}));
}

void GuildPage_Search::showGuilds(std::vector<Shared<GuildRanker>> found) {
    guildRankerList = std::move(found);
    setShown(trEmptyData, guildRankerList.empty());
    scrollRect->totalCount = static_cast<int>(guildRankerList.size());
    scrollRect->vertical = scrollRect->totalCount > rows_in_view;
    scrollRect->RefillCells();
}

void GuildPage_Search::SetupGuildInfo(GuildInfoItem& row, int index) const {
    if (index < std::ssize(guildRankerList))
        row.Setup(guildRankerList.at(index), 0);
    else
        row.node()->setActive(false);
}

// ---- a row

void GuildInfoItem::ScrollCellIndex(int index) {
    if (_on_index) _on_index(*this, index);
}

void GuildInfoItem::Setup(const Shared<GuildRanker>& guild, int index) {
    guildRanker = guild;
    node()->setActive(true);
    node()->setName(std::to_string(index));
    txt_name->text = engine::literal(guild->name);
    txt_slogan->text = engine::literal(guild->slogan);
    txt_guild_point->text = grouped(guild->point);
    txt_country->text = RefCountryName::GetName(guild->cc);
    txt_member_count->text = guilds::outOf(guild->member_cur_count, guild->member_max_count);
    ui_guild_emblem->Setup(guild->background, guild->icon);
}

void GuildInfoItem::OnBtnGuildInfo() {
    if (guildRanker) UIGuild_Info::instance()->Show(guildRanker->guild_id, {}, false);
}

}  // namespace tarnhold
