#include "ui/guild/joining/UIGuildJoin.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/joining/GuildPage_SelectEmblem.h"

namespace tarnhold {

void UIGuildJoin::InitUserData() {
    for (const Ref<UIPageBase>& page : pageBases) page->InitUserData();
}

void UIGuildJoin::Show() {
    if (guilds::isMember()) return UIGuild::instance()->Show();
    UIWindow::Show();
    setShown(viewport_root, true);
    Setup();
}

void UIGuildJoin::OnBtnTab(int index) {
    for (const Ref<UIPageBase>& page : pageBases) page->Hide();
    pageBases.at(index)->Show();
    use_back_key = index != page_landing;
}

void UIGuildJoin::OnBtnBack() {
    const auto emblem_page = pageBases.at(page_emblem)->node()->get<GuildPage_SelectEmblem>();
    emblem_page->node()->active() ? emblem_page->OnBtnClose() : OnBtnTab(page_landing);
}

void GuildPage_NoGuild::Show() {
    UIPageBase::Show();
    const bool is_open = userData().castle_level() >= unlock_castle_level;
    setShown(tr_btns, is_open);
    setShown(tr_lock_message, !is_open);
    text_lock_message->text = uiText("GUILD_PAGE_UNLOCK", unlock_castle_level);
}

}  // namespace tarnhold
