/*
 * Fills a player's panel in a battle log: who the player is, the guild, the hero, the league
 * standing and the cards. The shared part, show(), also remembers the user id that the profile
 * button opens later. The player's Setup calls it first and then adds or overrides what depends on
 * the type of match.
 */
#include "ui/league/logs/UIBattleLog_Item_Player.h"

#include "refdata/text/LocalText.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/profile/UIProfile.h"
#include "userdata/cards/CardItem.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void BattleLogPlayerPanel::SetupHeroFrame(int edge_level) {
    // The edge, the emblem and the guild name are optional in a panel and are skipped if not set.
    if (ui_hero_edge) ui_hero_edge->Setup(edge_level);
}

void BattleLogPlayerPanel::SetupGuild(const BattleLogMember& member) {
    if (icon_guild_back && icon_guild_symbol) member.showGuildEmblem(icon_guild_symbol, icon_guild_back);
    if (txt_guild_name) txt_guild_name->text = member.guildName();
}

void BattleLogPlayerPanel::OnFrameAni() {
    if (ui_hero_edge) ui_hero_edge->OnEdgeAnimation();
}

void BattleLogPlayerPanel::OnBtnProfile() {
    UIProfile::openMember(_user_id);
}

void BattleLogPlayerPanel::show(const BattleLogMember& member) {
    _user_id = member.user_id();
    txt_name->text = member.name();
    league::showActorIcon(img_hero, member.number("hero"));
    league::showPlayer(icon_honor, member.number("player_icon"));
    SetupHeroFrame(member.number("hero_edge"));
    SetupGuild(member);
}

void UIBattleLog_Item_Player::Setup(const BattleLogMember& member, const UserMatchLog4& match_log) {
    constexpr int slots = 6;
    const bool is_ranked = match_log.match_type == GameConst::MatchType::ranked,
               has_levels = is_ranked || match_log.match_type == GameConst::MatchType::training;
    show(member);
    // Replaces the plain name that show() has just written with one that has the castle level
    // before it.
    if (has_levels)
        txt_name->text = formatText("<size=14><I><color=#F9CC7BFF>{0}</color></I></size> {1}",
                                    levelText(member.number("castle_level")), member.name());
    const auto hero = league::row<RefActor>(member.number("hero"));
    setShown(txt_heroLevel, has_levels && hero);
    // Without a row there is no rarity to work out the level from, and the label is already
    // hidden.
    if (hero) txt_heroLevel->text = StringManager::GetActorGrowthLevel(hero->rarity, member.number("hero_level"));

    setShown(txt_point, is_ranked);
    member.showStanding(txt_point, icon_star, champions_font_size, grouped(member.points()));
    // Must come after showStanding, whose text and colour it overrides. The raw name is checked,
    // not the one prepared for a label.
    if (StringManager::CheckGM(member.rawText("user_name"))) {
        txt_point->text = localText("Master");
        txt_point->color = Const::LeaugePointFontColors[2];
    }

    card_list.clear();
    for (const auto& card : member.deck()) {
        // The town hall is part of the recorded deck but takes no place among the cards.
        if (card->ref_id == Const::ActorID_TownHall) continue;
        const auto item = card_list.add(card_source, card_root);
        item->Setup(card);
        setShown(item->txt_level, has_levels);
    }
    // Fills up to six places: four cards get two empty ones. A longer deck is not cut.
    while (card_list.size() < slots) {
        const auto item = card_list.add(card_source, card_root);
        Icons::GetEmptyCard(0, into(item->img_icon));
        setShown(item->txt_level, false);
    }
    // Comes last, so that it covers the empty places too.
    enableButtons(card_root, false);
}

}  // namespace tarnhold
