#include "ui/guild/joining/GuildPage_SelectEmblem.h"

#include "ui/framework/Kit.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/joining/GuildPage_Make.h"
#include "ui/guild/joining/UIGuildJoin.h"

namespace tarnhold {

void GuildPage_SelectEmblem::Init(int emblem_bg, int emblem_symbol) {
    selected_tab = tab_backgrounds;
    selected_emblem->Setup(emblem_bg, emblem_symbol);
}

void GuildPage_SelectEmblem::Show() {
    UIPageBase::Show();
    if (emblem_items.empty()) makeItems();
    SetEmblemItem();
}

void GuildPage_SelectEmblem::makeItems() {
    for (int index = 0; index < choice_count; ++index) {
        const Ref<UIGuild_Emblem> item = emblem_items.emplace_back(SceneObjectCache::Make(item_source, tr_inbase));
        item->node()->get<Button>()->clicks.add<GuildPage_SelectEmblem>(this, 0,
                                                                        [this, item] { OnSelectEmblem(item); });
    }
}

// Each choice shows what the emblem would become.
void GuildPage_SelectEmblem::SetEmblemItem() {
    const bool of_grounds = selected_tab == tab_backgrounds;
    const int ground = selected_emblem->index_bg(), symbol = selected_emblem->index_symbol();
    for (int index = 0; index < choice_count; ++index)
        emblem_items[index]->Setup(of_grounds ? index : ground, of_grounds ? symbol : index);
    mark(emblem_items[std::clamp(of_grounds ? ground : symbol, 0, choice_count - 1)]);

    for (const int tab : {tab_backgrounds, tab_symbols})
        Icons::GetGuildEmblemTab(tab == selected_tab ? 0 : 1, into(tab_btns[tab - 1]->node()->get<Image>()));
}

void GuildPage_SelectEmblem::mark(Ref<UIGuild_Emblem> item) {
    selected_board->setParent(item->node());
    selected_board->resetPlacement();
    selected_board->moveFirst();
}

void GuildPage_SelectEmblem::OnSelectTab(int index) {
    if (std::exchange(selected_tab, index) != index) SetEmblemItem();
}

void GuildPage_SelectEmblem::OnSelectEmblem(Ref<UIGuild_Emblem> item) {
    if (selected_tab == tab_symbols)
        selected_emblem->Setup(UIGuild_Emblem::unchanged, item->index_symbol());
    else
        selected_emblem->Setup(item->index_bg(), UIGuild_Emblem::unchanged);
    mark(item);
    fire(anim_flag, "change");
}

void GuildPage_SelectEmblem::onBtnConfirm() {
    UIGuildJoin::instance()->guildPage_Make->ui_guild_emblem->Setup(selected_emblem->index_bg(),
                                                                    selected_emblem->index_symbol());
    OnBtnClose();
}

// Without the other page's Show, which would forget what was typed.
void GuildPage_SelectEmblem::OnBtnClose() {
    Hide();
    setShown(UIGuildJoin::instance()->guildPage_Make, true);
}

}  // namespace tarnhold
