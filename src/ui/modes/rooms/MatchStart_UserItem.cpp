/*
 * Fills one card of the match intro: the name, the hero model with its greeting, and the league,
 * castle and guild. SetupUserItem drives it all: it sets the canvas layers once, then either shows
 * the boss of a challenge or goes on to the name, the hero and the standing. The match type and
 * the side of the card together decide which parts appear. Later, animation events move the intro
 * on and may fade the model out.
 */
#include "ui/modes/rooms/MatchStart_UserItem.h"

#include "engine/picture/Canvas.h"
#include "engine/picture/Layer.h"
#include "match/client/MatchClient.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefDataManager.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/framework/base/UIOverlay.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

namespace {

constexpr int computer_name_id = 9999, practice_opponent_hero = 1002;
constexpr int greeting_text = 700, mirror_greeting_text = 702;

void putOnLayer(Ref<Canvas> canvas, engine::Layer layer) {
    if (!canvas) return;
    canvas->overrideSorting = true;
    canvas->layer = layer;
}

}  // namespace

void MatchStart_UserItem::SetupUserItem(const Shared<MatchStartMember>& member, bool mirror_match, bool player) {
    // exchange returns the old flag while setting it, so the layers are set on the first call
    // only, however often the card is refilled.
    if (!std::exchange(is_puppet_prepared, true)) PreparePuppetitems();
    const Ref<MatchClient> client = UIMatchStart::instance()->GetMatchClient();
    // While there is no match client, the card is filled as for a ranked match.
    const int match_type = client ? client->getMatchType() : GameConst::MatchType::ranked;
    const bool is_practice = match_type == GameConst::MatchType::single_mode;
    const bool is_boss = isOpponent() && match_type == GameConst::MatchType::challenge;
    setShown(img_boss, is_boss);
    if (is_boss) return showBoss(*RefChallengeActor::GetRefactor(modes::challenge_boss));

    // This writes into the shared member record, so the computer's name stays there for later
    // readers.
    if (isOpponent() && (is_practice || match_type == GameConst::MatchType::training))
        member->user_data->name = StringManager::GetName(computer_name_id);
    txt_user_name->text = engine::literal(member->user_data->name.empty() ? StringManager::GetName(computer_name_id)
                                                                          : member->user_data->name);

    // No hero becomes id 0 for the model and an empty text for the bubble, whose parent is then
    // hidden.
    const Row<RefActor> hero = heroOf(*member, client);
    SetUpSelectedHeroImage(hero ? hero->id : 0, player);
    if (txt_bubble) {
        txt_bubble->text =
            hero ? StringManager::FindString(mirror_match ? mirror_greeting_text : greeting_text, hero->id) : "";
        setShown(txt_bubble->node()->parent(), !txt_bubble->text.empty());
    }

    if (is_practice && isOpponent())
        showNoStanding();
    else
        showStanding(*member, match_type);
}

// An empty deck gives no hero in any mode. Outside practice the first card counts, unless the hero
// is random and so stays undisclosed. In practice the opponent has a fixed hero, and the player
// gets the one set by the stage or else the current one.
Row<RefActor> MatchStart_UserItem::heroOf(const MatchStartMember& member, Ref<MatchClient> client) const {
    if (member.array_deck.empty()) return nullptr;
    const auto practice = client ? client->getLogicMatchRoom<LogicMatchRoom_SingleMode>() : nullptr;
    if (!practice) return member.user_data->random_hero ? nullptr : member.array_deck.front()->ref_data();
    if (isOpponent()) return RefActor::GetActor(practice_opponent_hero);
    const auto stage =
        RefDataManager::GetRefData<RefSingleMode>(RefSingleMode::MakeKey(practice->chapter_id(), practice->stage_id()));
    const auto hero = stage && stage->user_hero_ref_id > 0 ? RefActor::GetActor(stage->user_hero_ref_id) : nullptr;
    return hero ? hero : RefActor::GetActor(modes::currentHero());
}

void MatchStart_UserItem::showStanding(const MatchStartMember& member, int match_type) {
    const BattleUserData& user = *member.user_data;
    RefHonorPlayerIcon::getIcon(member.player_icon, into(img_player_icon));
    RefHonorNameTag::getNameTagSprite(user.name_tag, into(img_player_name_tag));
    setShown(root_league_point, !isOpponent() || match_type != GameConst::MatchType::training);
    // League 1 stands in when the player has none, so that the icon and the name have something to
    // show.
    const int league_id = user.ref_league() ? user.ref_league()->id : 1;
    league_icon->Setup(league_id);
    txt_league_point->text = grouped(user.point);
    txt_league_name->text = StringManager::GetLeagueName(league_id);
    txt_castle_level->text = numberText(user.castle_level);
    setShown(txt_castle_level->node()->parent(),
             match_type != GameConst::MatchType::guildship_casual && match_type != GameConst::MatchType::friendship);
    if (member.guild_data && member.guild_data->guild_id != 0)
        SetupGuild(*member.guild_data);
    else
        SetupEmptyGuild();
}

// Clears the texts and icons as well as hiding parts, since the card may still hold those of an
// earlier filling.
void MatchStart_UserItem::showNoStanding() {
    setSprite(img_player_icon, "icon_profile_01");
    setSprite(img_player_name_tag, "Frame_Owner_01");
    setShown(root_league_point, false);
    setShown(txt_castle_level->node()->parent(), false);
    txt_league_name->text.clear();
    league_icon->Clear();
    ClearGuild();
}

void MatchStart_UserItem::showBoss(const RefActor& boss) {
    removeSkinItem();
    setSprite(img_boss, boss.image);
    txt_user_name->text = boss.GetName();
    setShown(txt_bubble->node()->parent(), false);
    showNoStanding();
}

// Info and background go to different layers on the two sides, so teamtype has to be set before
// the first filling; a later change does not reach the canvases.
void MatchStart_UserItem::PreparePuppetitems() {
    using engine::Layer;
    putOnLayer(canvas_Puppet_pivot, Layer::Puppet);
    putOnLayer(canvas_userinfo, isOpponent() ? Layer::PuppetOverlay : Layer::TopLayer);
    putOnLayer(canvas_background, isOpponent() ? Layer::UIOverlay : Layer::Puppet);
}

void MatchStart_UserItem::SetUpSelectedHeroImage(int hero_id, bool player) {
    removeSkinItem();
    // The callback captures player by value, so it has its own copy whenever load calls it.
    if (const auto hero = RefActor::GetActor(hero_id))
        _current_item_skin.load(hero->portrait_battle, popppet_attach_pivot(), [player](Item_Skin& model) {
            model.refreshMaskState(true, player ? engine::Layer::PuppetOverlay : engine::Layer::Puppet, 0);
        });
}

void MatchStart_UserItem::SetupGuild(const BattleGuildData& guild) {
    if (txt_guild_name) txt_guild_name->text = engine::literal(guild.name);
    setShown(ui_guild_emblem, true);
    if (ui_guild_emblem) ui_guild_emblem->Setup(guild.background, guild.icon);
}

// ClearGuild comes first, because it empties the very text that is written next.
void MatchStart_UserItem::SetupEmptyGuild() {
    ClearGuild();
    if (txt_guild_name) txt_guild_name->text = uiText("CLAN_NOT_IN_A_CLAN");
}

void MatchStart_UserItem::ClearGuild() {
    if (txt_guild_name) txt_guild_name->text.clear();
    setShown(ui_guild_emblem, false);
}

void MatchStart_UserItem::OnAnimEventShowField() {
    UIMatchStart::instance()->OnAnimEventShowField();
}

void MatchStart_UserItem::OnAnimEventHideSearchOpponent() {
    UISearchOpponent::instance()->Hide();
    // There may be no model, as with a random hero, and only cards with the flag set fade theirs
    // out.
    if (const auto model = _current_item_skin.get(); model && end_start_to_puppet_fade_out) model->setAniStateFadeOut();
}

void MatchStart_UserItem::OnAnimEventThisHide() {
    UIMatchStart::instance()->OnAnimationEnd();
}

}  // namespace tarnhold
