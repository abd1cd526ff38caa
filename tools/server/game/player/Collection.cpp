// Cards, decks, skins, emoticons and runes.
#include "server/game/player/Collection.h"

#include <algorithm>
#include <set>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRune.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/store/RefConfig.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"
#include "server/game/player/Loot.h"
#include "server/game/player/Research.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Type = GameConst::RewardType;

// Changes what a player has collected: card levels and copies, cooperative decks, skins, emoticons
// and runes. Handlers check that the player owns what the request names, through ownCard, usable
// or ownRune, and then pay, grant or write rows. What is worn is stored in skin slots and in the
// status column of runes, and dress reads both when a match starts. Hero levels are not bought but
// follow the castle level, through raiseHeroesToKeep at login and when that level rises.
// addCollection registers the handlers and hooks.
constexpr const char* runes = "/user/rune/inventory";
constexpr int runes_to_combine = 3;

// The id 0 is an empty place, and may repeat.
bool repeats(std::vector<int> ids) {
    // The list is taken by value, so the caller keeps its zeros, which saveCoopDeck and
    // chooseEmoticons need to keep places apart. For example {0, 0, 7} becomes {7} and does not
    // repeat, while {0, 7, 7} leaves two ids but a set of one, and does.
    std::erase(ids, 0);
    return std::set(ids.begin(), ids.end()).size() != ids.size();
}

// ---- cards

const RefActor& ownCard(GameCall& call, int id) {
    // The row in /user/card is the proof of ownership; reference data alone would accept a card
    // the player does not have. Some callers use this just for the refusal and drop the result.
    if (!call.player.rows.find("/user/card", id)) throw Refusal(INVALID_PARAM);
    return call.server.row<RefActor>(id);
}

// Spare copies and gold buy the next level.
void upgradeCard(GameCall& call) {
    const RefActor& actor = ownCard(call, call.request.integer("card_ref_id"));
    SyncRow& card = call.player.rows.row("/user/card", actor.id);
    // The price is looked up by the card's rarity and the level it would reach. A card at level 4
    // needs the row for 5, and where there is none the card is at its limit.
    const auto* next =
        call.server.find<RefActorUpgrade>(RefActorUpgrade::MakeKey(actor.rarity, card.integer("level") + 1));
    // Heroes are refused here because their level is set from the castle level; a level bought for
    // one would be overwritten by raiseHeroesToKeep.
    if (!next || call.server.isHero(actor.id)) throw Refusal(REACH_TO_LIMIT);
    // The copies are paid in cards of this same actor, the gold separately, both before the level
    // is written.
    pay(call, Type::card, next->card_cost, actor.id);
    pay(call, Type::gold, next->gold_cost);
    card.set("level", next->level);
    grant(call, {Type::castle_exp, 0, next->castle_exp});
}

void raiseHeroesToKeep(Dealing& dealing) {
    const int level = dealing.player.game().integer("castle_level");
    // Rows that already have the right level are left untouched. The test is for a difference, so
    // a hero above the castle level would be brought down to it as well. The table's key is cast
    // because isHero takes an int.
    for (auto& [id, card] : dealing.player.rows.table("/user/card"))
        if (card.integer("level") != level && dealing.server.isHero(static_cast<int>(id))) card.set("level", level);
}

// Copies of a card that the player has are scrapped for pieces of its rarity, or crafted from them.
void makeCards(GameCall& call) {
    const RefActor& card = ownCard(call, call.request.integer("ref_id"));
    const auto& terms = call.server.row<RefActorRarity>(card.rarity);
    const int count = call.request.integer("count");
    // Both limits come from the card's rarity and apply to crafting and scrapping alike.
    if (count < terms.making_min_count_once || count > terms.making_max_count_once) throw Refusal(INVALID_PARAM);
    // One handler serves two request names, and the name decides the direction. At 10 pieces a
    // copy, crafting 3 copies costs 30 pieces of that rarity.
    if (call.request.name == "CardMaking_Assemble") {
        pay(call, Type::card_piece, count * terms.making_assemble_count, card.rarity);
        return grant(call, {Type::card, card.id, count});
    }
    // The research bonus is added for each copy scrapped, and its fraction is dropped first: with
    // 5 pieces a copy, a bonus of 1.8 and 3 copies, the player gets 3 * (5 + 1) = 18 pieces.
    const float more = researchValue(call, GameConst::Skill::ID::skill_id_card_disassembly_reward);
    pay(call, Type::card, count, card.id);
    grant(call, {Type::card_piece, card.rarity, count * (terms.making_disassemble_count + static_cast<int>(more))});
}

// The cards of a deck for battles in company, one row for each place.
void saveCoopDeck(GameCall& call) {
    namespace Config = GameConst::CoopPvE::Config;
    const int deck = call.request.integer("deck_id");
    const int places = call.server.setting<RefCoopPvEConfig>(Config::deck_slot_count);
    std::vector<int> cards = call.request.numbers("card_id");
    // Decks are numbered from 1. A list shorter than the deck is accepted, a longer one is not.
    if (deck < 1 || deck > call.server.setting<RefCoopPvEConfig>(Config::deck_count) || std::ssize(cards) > places ||
        repeats(cards))
        throw Refusal(INVALID_PARAM);
    // Places that the request leaves out are filled with 0, so their rows are written as empty
    // instead of keeping an earlier card. It also makes the index below valid for each place.
    cards.resize(places);
    for (int place = 1; place <= places; ++place) {
        // Deck 2, place 3 becomes slot 203. Slots of different decks stay apart as long as a deck
        // has fewer than 100 places. Places count from 1, the vector from 0.
        const int slot = deck * 100 + place, card = cards[place - 1];
        // An empty place needs no check, and a card lent for this mode need not be owned.
        if (card != 0 && !ModeDecks::isLent(call.server, call.player, card)) ownCard(call, card);
        call.player.rows.add(
            "/user/coop/pve/deck/slot", slot,
            rowOf({{"slot_id", slot}, {"deck_id", deck}, {"deck_slot_id", place}, {"card_ref_id", card}}));
    }
    call.player.rows.row("/user/coop/pve").set("deck_id", deck);
}

// ---- skins and emoticons

template <class T>
const T& usable(GameCall& call, int type, int id) {
    const T& row = call.server.row<T>(id);
    // Free items can be used by everyone; the others must be owned. The type tells owns which kind
    // of thing the id belongs to.
    if (row.promotion_type != GameConst::Skin::PromotionType::free && !owns(call.player, type, id))
        throw Refusal(INVALID_PARAM);
    return row;
}

void wearSkin(GameCall& call) {
    const int actor = call.server.row<RefActor>(call.request.integer("target_actor")).id;
    const int skin = call.request.integer("skin_id");
    const bool basic = skin == GameConst::Skin::BasicSkin::id;  // worn without a slot
    // The basic skin skips both checks, since it belongs to no single actor. Another skin must be
    // usable by the player and made for just this actor.
    if (!basic && usable<RefSkin>(call, Type::skin, skin).target_actor != actor) throw Refusal(INVALID_PARAM);
    // The row is kept under the actor even for the basic skin; target_actor is then 0.
    call.player.rows.add("/user/skin/skin_slot", actor,
                         rowOf({{"slot_id", actor}, {"target_actor", basic ? 0 : actor}, {"skin_id", skin}}));
}

void chooseEmoticons(GameCall& call) {
    const int slots = call.server.setting<RefCommonConfig>(hash31("skin_emoticon_max_slot"));
    std::vector<int> chosen = call.request.numbers("emoticon_id");
    if (std::ssize(chosen) > slots || repeats(chosen)) throw Refusal(INVALID_PARAM);
    // As with decks, the slots that were not sent are filled with 0 and so cleared.
    chosen.resize(slots);
    for (int slot = 1; slot <= slots; ++slot) {
        const int id = chosen[slot - 1];
        if (id != 0) usable<RefEmoticon>(call, Type::emoticon, id);
        call.player.rows.add("/user/skin/emoticon_slot", slot, rowOf({{"slot_id", slot}, {"emoticon_id", id}}));
    }
}

// ---- runes: the status of one is the hero who wears it

SyncRow& ownRune(GameCall& call, int slot) {
    SyncRow* rune = call.player.rows.find(runes, slot);
    // A slot can have a row and still be empty, because combineRunes sets rune_id to 0 and leaves
    // the row in place.
    if (!rune || rune->integer("rune_id") == 0) throw Refusal(INVALID_PARAM);
    return *rune;
}

const RefRune& kindOf(GameCall& call, const SyncRow& rune) {
    return call.server.row<RefRune>(rune.integer("rune_id"));
}

// It takes the place of the hero's rune of the same type.
void equipRune(GameCall& call) {
    SyncRow& rune = ownRune(call, call.request.integer("slot_id"));
    const RefRune& kind = kindOf(call, rune);
    const RefActor& hero = ownCard(call, call.request.integer("target_actor"));
    if (hero.type != GameConst::RefActor::Type::hero) throw Refusal(INVALID_PARAM);
    // A target_actor of 0 fits any hero; otherwise the rune can be worn by that one hero alone.
    if (kind.target_actor != 0 && kind.target_actor != hero.id) throw Refusal(INVALID_CONDITION);
    // The status is compared first, so empty slots, whose status is 0, never reach the lookup of
    // their kind. This must come before the new status is set, or the rune would take itself off
    // again.
    for (auto& [slot, worn] : call.player.rows.table(runes))
        if (worn.integer("status") == hero.id && kindOf(call, worn).type == kind.type) worn.set("status", 0);
    // As the status holds a single hero, a rune worn by another one moves over without further
    // steps.
    rune.set("status", hero.id);
}

// The rarer they are, the more it costs and the better are the chances.
void combineRunes(GameCall& call) {
    const std::vector<int> slots = call.request.numbers("slots_id");
    if (slots.size() != runes_to_combine) throw Refusal(INVALID_PARAM);
    int score = 0;
    for (const int slot : slots) {
        // Each rune is emptied as soon as its score is read. A slot named twice is therefore
        // refused the second time, when ownRune finds rune_id 0. The rarity has to be read before
        // the columns are cleared.
        SyncRow& rune = ownRune(call, slot);
        score += call.server.row<RefRuneCompositeRarityScore>(kindOf(call, rune).rarity).score;
        for (const char* column : {"rune_id", "main_option_id", "set_option_id", "status"}) rune.set(column, 0);
        rune.set("additional_option_id", "");
    }
    // Scores of 1, 1 and 2 add up to 4; at a value of 100 the price is 400 gold. The same sum then
    // picks the row of odds.
    pay(call, Type::gold, score * call.server.row<RefRuneCompositeCost>(Type::gold).value_per_rarity);
    const auto& odds = call.server.row<RefRuneCompositePer>(score);
    // The leading 0 fills the place of rarity 0, so that normal stands at 1, rare at 2, unique at
    // 3 and legend at 4, and the drawn place can be used as the rarity.
    const int rarity =
        drawPlace(call.server.luck, {0, odds.normal_per, odds.rare_per, odds.unique_per, odds.legend_per});
    call.answer.put("slot_id", drawRune(call, rarity, 0));
}

}  // namespace

void dress(Player& player, MatchStartMember& member) {
    // Cards whose actor has no skin slot row keep the skin_id they came with.
    for (const auto& card : member.array_deck)
        if (const SyncRow* worn = player.rows.find("/user/skin/skin_slot", card->ref_id))
            card->skin_id = worn->integer("skin_id");

    // The first card of the deck is taken as the hero. The deck must not be empty, as at(0) throws
    // then.
    const int hero = member.array_deck.at(0)->ref_id;
    // The whole inventory is searched, since a rune points to its hero and not the other way
    // round. The values are copied into new objects for the match.
    for (const auto& [slot, worn] : player.rows.table(runes)) {
        if (worn.integer("status") != hero) continue;
        const auto& rune = member.array_rune.emplace_back(makeShared<BattleRuneData>());
        rune->rune_id = worn.integer("rune_id");
        rune->main_option_id = worn.integer("main_option_id");
        rune->additional_option_id = worn.text("additional_option_id");
        rune->set_option_id = worn.integer("set_option_id");
    }
    showHonors(player, member);
}

void addCollection(GameServer& server) {
    server.on("Upgrade_Card", upgradeCard);
    server.on_castle_level.push_back(raiseHeroesToKeep);
    server.on_login.push_back(raiseHeroesToKeep);  // of players from before they grew with it
    server.on({"CardMaking_Assemble", "CardMaking_Disassemble"}, makeCards);
    server.on("CoopPvE_DeckSave", saveCoopDeck);
    server.on("Skin_Equip", wearSkin);
    server.on("Emoticon_Equip", chooseEmoticons);
    server.on("Equip_Rune", equipRune);
    // Needs no hero in the request: a status of 0 takes the rune off whoever wears it.
    server.on("Unequip_Rune", [](GameCall& call) { ownRune(call, call.request.integer("slot_id")).set("status", 0); });
    server.on("Composite_Rune", combineRunes);

    // Upgrades take no time, so there are no slots for them.
    server.on({"Upgrade_Start", "Upgrade_Complete", "Upgrade_Cancel", "Upgrade_FinishNow", "Upgrade_OpenSlot"},
              [](GameCall&) { throw Refusal(INVALID_PARAM); });
}

}  // namespace tarnhold::server
