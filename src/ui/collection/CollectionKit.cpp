/*
 * Implements the helpers that the collection screens share: cards made for display, questions
 * about the player's progress, texts, and small operations on widgets. The functions keep no state
 * of their own and ask userData() or a singleton anew at each call, so their answers follow the
 * player's data. Sprites arrive through callbacks, which is why shownIfFound hides an image first
 * and decides later. setCardState is the one helper here that writes to a card it is given.
 */
#include "ui/collection/CollectionKit.h"

#include "refdata/battle/RefRune.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/shop/packs/UICashShop_CardPack_Banner.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/tutorial/director/UITutorialPopup.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchLogManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold::collection {

// Makes a new CardItem, so the state set here touches no card that the player owns.
Shared<CardItem> displayCard(int ref_id, int level, std::uint8_t state) {
    const auto card = makeShared<CardItem>(ref_id, level);
    card->card_state = state;
    return card;
}

Shared<CardItem> displayCard(const Row<RefActor>& actor, int level, std::uint8_t state) {
    const auto card = displayCard(actor->id, level, state);
    // A random card also gets the row it was made from; for the other types the id is enough.
    if (isRandom(*actor)) card->SetRandomCard(actor);
    return card;
}

bool canUpgradeNow(const CardItem& card) {
    // The copies come first: a card at its highest level fails there, and its gold cost is never
    // asked for.
    return hasCopiesToUpgrade(card) && userData().game_data()->gold >= card.upgrade_gold_cost();
}

float shareOfCost(std::int64_t copies, const CardItem& card) {
    // A cost of 0 would divide by zero, so it counts as full. The share has no upper limit: 5
    // copies at a cost of 20 give 0.25, and 30 give 1.5.
    const int cost = card.upgrade_card_cost();
    return cost > 0 ? static_cast<float>(copies) / static_cast<float>(cost) : 1;
}

void setCardState(CardItem& card, std::uint8_t state) {
    // Set before Update, so that the new count already sees the new state.
    card.card_state = state;
    userData().card_summery()->Update();
}

bool hasReachedLeagueOf(const RefActor& actor) {
    // Compares ids and not points, so this holds only while a higher league has a higher id.
    // Reaching exactly the unlocking league is enough.
    return RefLeague::GetLeague(userData().league()->total_season_max_point)->id >= actor.unlock_league_ref_id;
}

int bestLeagueId() {
    return userData().league()->total_season_max_league_ref_id;
}

int currentHero() {
    return userData().game_data()->hero;
}

int winsOf(int hero_id) {
    return userData().match_log_manager()->GetHeroWinCount(hero_id);
}

std::string heroSkillText(int hero_id) {
    return formatText("<color=#FFD17C>{0}</color>\n{1}", StringManager::GetSkillName(hero_id),
                      StringManager::GetSkillDesc(hero_id));
}

Shared<UserHonorHeroEdge> heroEdgeOf(int hero_id) {
    return userData().honor_system_manager()->GetHeroEdge(hero_id);
}

Row<RefHonorHeroEdge> heroFrameOf(int hero_id) {
    const auto edge = heroEdgeOf(hero_id);
    // Without an edge the level counts as 1, so callers needn't test for null themselves.
    return RefHonorHeroEdge::GetHeroEdge_FromLevel(edge ? edge->level : 1);
}

Shared<SkinInfo> wornSkin(int hero_id) {
    return SkinManager_Client::instance()->GetCurrentSkinInfo(hero_id);
}

std::string wornIcon(const RefActor& actor) {
    // Only heroes are looked up for a skin. Other cards, and a hero for whom no skin is found,
    // fall through to the row's own icon.
    const auto skin = isHero(actor) ? wornSkin(actor.id) : nullptr;
    return skin ? skin->icon() : actor.icon;
}

std::string wornPortrait(const RefActor& actor) {
    const auto skin = isHero(actor) ? wornSkin(actor.id) : nullptr;
    return skin ? skin->portrait() : actor.portrait_battle;
}

std::string copiesText(const CardItem& card, std::string_view pattern) {
    // With the default pattern, 12 copies at a cost of 20 read "12/20". At the highest level there
    // is no next cost, and the same card reads "12/∞".
    return formatText(pattern, card.count, card.is_max_level() ? "∞" : numberText(card.upgrade_card_cost()));
}

std::string lockReason(const CardItem& card) {
    // These two states come before the league, since they explain the lock whatever league the
    // player has reached.
    if (card.card_state == CardState::coming_soon) return uiText("CARD_INFO_COMING_SOON");
    if (card.card_state == CardState::early_access) return uiText("CARD_INFO_AVALIABLE");
    const Row<RefActor> actor = card.ref_data();
    return hasReachedLeagueOf(*actor) ? uiText("CARD_INFO_NOT_FOUND_TITLE")
                                      : StringManager::GetLeagueName(actor->unlock_league_ref_id);
}

std::string tierText(int tier) {
    // Tier 2 becomes the key DECK_TAB_Tier2. Outside 1 to 3 no key is built, and the text stays
    // empty.
    return tier >= 1 && tier <= 3 ? uiText(formatText("DECK_TAB_Tier{0}", tier)) : "";
}

std::string rarityText(int rarity) {
    // Heroes have a key with a word instead of a number, so they are sorted out before the
    // numbered range is tried.
    if (rarity == Rarity::hero) return uiText("CARD_GRADE_COMMANDER");
    return rarity >= Rarity::normal && rarity <= Rarity::legend ? uiText(formatText("CARD_GRADE_{0}", rarity)) : "";
}

std::string wornSkinName(int hero_id) {
    const auto skin = wornSkin(hero_id);
    return skin ? skin->str_skin_name() : "";
}

void tellRunesAreLocked() {
    inform("MILESTONE_UNLOCK_CONTENTS_ERROR",
           uiText("UNLOCK_CONTENTS_NEED_LEVEL", HeroRuneSystem::require_castle_level));
}

void tellNotOpenYet() {
    inform("GUILD_CONTENTS_READY_DESC");
}

SpriteCallback shownIfFound(Ref<Image> image) {
    // Hidden at once, so that the former picture doesn't stand there while the new one loads.
    setShown(image, false);
    return [image, take = into(image)](Shared<Sprite> sprite) {
        take(sprite);
        // Shows the image only if this sprite really ended up in it; an answer that didn't get in
        // changes nothing. A null sprite leaves it hidden.
        if (image && image->sprite == sprite) setShown(image, sprite != nullptr);
    };
}

void setImagesBelow(Ref<Node> node, const Shared<Material>& material) {
    // Inactive images are included, so parts that are switched on later match the rest. UICard
    // passes null to take its grey material off again.
    for (const Ref<Image>& image : node->below<Image>(Inactive::count)) image->material = material;
}

void moveOnto(Ref<Node> node, Ref<Node> target) {
    node->setWorldPosition(target->worldPosition());
}

void keepInside(Ref<Node> node, Ref<Node> bound) {
    const engine::Rect own = node->worldRect(), room = bound->worldRect();
    // With room from 0 to 500, a node from -30 to 70 moves by 30, and one from 450 to 550 by -50.
    // One that fits gets 0, because min cuts off the positive distance. The left side is tested
    // first.
    const float way = own.low.x < room.low.x ? room.low.x - own.low.x : std::min(0.0f, room.high.x - own.high.x);
    node->setWorldPosition(node->worldPosition() + Float3{way, 0, 0});
}

void playOutgame(const std::string& group, Ref<Node> place, float delay) {
    SoundControl::PlayGroupSound("snd_ui_outgame." + group, place, delay);
}

void showBars(bool shown) {
    setShown(UIMenu::instance(), shown);
    setShown(UIAccount::instance(), shown);
}

void showRuneSet(Ref<Image> symbol, int set_option_id) {
    const auto* set = RefRuneSetOption::FindSetGroupData(set_option_id);
    IconData::GetSprite(set ? set->icon() : "", shownIfFound(symbol));
}

void refreshShopChests() {
    // The banner may be missing from the shop, and then there is nothing to refresh.
    if (const auto banner = UINewCashShop::instance()->cardpack_banner) banner->RefreshItem();
}

void showRuneHelp(std::function<void()> closed) {
    UITutorialPopup::instance()->ShowTutorialPopup(rune_help, std::move(closed));
}

bool offerShopIfLacking(int payment_type, std::int64_t price, PopupAction leaving) {
    const UserGameData& player = *userData().game_data();
    // Having exactly the price is enough: at a price of 500, 499 gold brings the offer and 500
    // returns false. Payment types other than gold and cash also return false, so the caller goes
    // on with its purchase.
    if (payment_type == RewardType::gold && player.gold < price)
        UIPopupRoot::SpawnnotEnoughGold(std::move(leaving));
    else if (payment_type == RewardType::cash && player.Cash() < price)
        UIPopupRoot::SpawnNotEnoughRuby(std::move(leaving));
    else
        return false;
    return true;
}

}  // namespace tarnhold::collection
