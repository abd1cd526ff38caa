/*
 * Draws a guild emblem in two layers, and records an index only for a layer that it draws.
 */
#include "ui/guild/home/UIGuild_Emblem.h"

#include "ui/framework/Kit.h"

namespace tarnhold {

void UIGuild_Emblem::Setup(int idx_bg, int idx_symbol) {
    if (idx_bg != unchanged && img_emblem_bg) {
        Icons::GetGuildEmblemBG(idx_bg, into(img_emblem_bg));
        _index_bg = idx_bg;
    }
    if (idx_symbol != unchanged && img_emblem) {
        Icons::GetGuildEmblem(idx_symbol, into(img_emblem));
        _index_symbol = idx_symbol;
    }
}

}  // namespace tarnhold
