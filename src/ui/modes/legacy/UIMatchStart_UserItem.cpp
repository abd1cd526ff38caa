/*
 * Fills one player's row from a live match member or from a replay's saved JSON and log. Both
 * paths set the name, hero, player icon and guild through the same helpers. The hero comes from
 * the first card of the deck and gives way to a random icon when it must stay hidden.
 */
#include "ui/modes/legacy/UIMatchStart_UserItem.h"

#include "core/codec/JsonObject.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefItem.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/icons/IconData.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/modes/ModeKit.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

void UIMatchStart_UserItem::UpdateUserItem(const MatchStartMember& member, bool is_opponent) {
    txt_name->text = engine::literal(member.user_data->name);
    RefHonorPlayerIcon::getIcon(member.player_icon, into(img_player_icon));
    // showHero draws the portrait and also tells which edge goes with it, so a hidden hero gets
    // the random edge.
    hero_edge->Setup(showHero(member.array_deck, is_opponent && member.user_data->random_hero)
                         ? member.hero_edge
                         : member.random_hero_edge);
    const auto& guild = member.guild_data;
    if (!guild) return SetupGuild(0, "", 0, 0);
    SetupGuild(guild->guild_id, guild->name, guild->icon, guild->background);
    SetupGrade(member.user_grade);
}

void UIMatchStart_UserItem::UpdateUserItem_Replay(const JsonObject& member, const MatchLog_Player& log,
                                                  bool is_opponent) {
    // An absent number reads as 0, and a guild id of 0 hides the guild.
    const auto number = [&](const std::string& key) { return member.contains(key) ? member.getInteger(key) : 0; };
    txt_name->text = engine::literal(member.getString("user_name"));
    // The result isn't needed, as the record holds a single edge value.
    showHero(log.deck_list, is_opponent && log.user_data->random_hero);
    hero_edge->Setup(number("hero_edge"));
    RefHonorPlayerIcon::getIcon(number("player_icon"), into(img_player_icon));
    SetupGuild(number("guild_id"), member.getString("guild_name"), number("guild_icon"), number("guild_background"));
    SetupGrade(number("user_grade"));
}

bool UIMatchStart_UserItem::showHero(const std::vector<Shared<BattleCardItem>>& deck, bool is_secret) {
    // An empty deck counts as hidden, which keeps front() from being called on it.
    const bool seen = !deck.empty() && !is_secret;
    GetHeroIcon(seen ? deck.front()->ref_data() : nullptr, seen ? deck.front()->skin_id : 0, into(img_hero));
    return seen;
}

void UIMatchStart_UserItem::GetHeroIcon(const Row<RefActor>& actor, int skin_id, SpriteCallback callback) {
    if (!actor) return IconData::GetSprite(random_hero_icon, std::move(callback));
    // Skins are looked up for heroes alone; other actors, and heroes without skin data, use the
    // actor's own icon.
    const auto skin =
        RefActor::IsHero(actor->id) ? SkinManager_Client::instance()->GetSkinInfo(actor->id, skin_id) : nullptr;
    IconData::GetSprite(skin ? skin->icon() : actor->icon, std::move(callback));
}

void UIMatchStart_UserItem::SetupGuild(int guild_id, const std::string& name, int icon, int background) {
    const auto symbol = RefDataManager::GetRefData<RefGuildImage>(RefGuildImage::GetKey_Guild_Symbol(icon));
    setShown(txt_guild_name, guild_id != 0);
    // A guild whose symbol has no data row still shows its name.
    setShown(img_guild_symbol, guild_id != 0 && symbol);
    if (guild_id != 0) {
        txt_guild_name->text = engine::literal(name);
        if (symbol) setSprite(img_guild_symbol, symbol->image);
        Icons::GetGuildIconSymbol(RefGuildImage::GetKey_Guild_Back(background), into(img_guild_flag));
    }
    // Runs last because it depends on the sprite requested above.
    setShown(img_guild_flag, guild_id != 0 && img_guild_flag->sprite);
}

void UIMatchStart_UserItem::SetupGrade(int grade) {
    if (!root_grade) return;
    const auto account = RefDataManager::GetRefData<RefGMAccount>(grade);
    // A grade with no account row hides the whole block.
    setShown(root_grade, account != nullptr);
    if (!account) return;
    Icons::GetSNSIcon(account->grade_icon, into(img_grade));
    txt_grade->text = uiText(account->grade_name);
}

}  // namespace tarnhold
