#pragma once

#include "core/constants/PresentationConst.h"
#include "core/text/ColorText.h"
#include "engine/picture/PresentationHandles.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

class SkinInfo;
struct RefHonorHeroEdge;
struct RefLeague;
struct UserHonorHeroEdge;

// What the screens of the collection do alike.
namespace collection {

namespace CardState = GameConst::RefActor::State;
namespace Rarity = GameConst::RefActor::Rarity;
namespace RewardType = GameConst::RewardType;

inline constexpr int castle_id = 1, mine_id = 3, camp_id = 5;
inline constexpr int rune_help = 64;  // as a content of the tutorial
inline constexpr Color half_grey{0.5f, 0.5f, 0.5f, 1};

// ---- cards

// One that is only shown.
Shared<CardItem> displayCard(int ref_id, int level, std::uint8_t state = CardState::locked);
Shared<CardItem> displayCard(const Row<RefActor>& actor, int level, std::uint8_t state = CardState::locked);
inline bool isOwned(const CardItem& card) {
    return card.card_state < CardState::locked;
}
inline bool isRandom(const RefActor& actor) {
    return actor.type == Const::ActorType_Random;
}
inline bool isHero(const RefActor& actor) {
    return actor.type == Const::ActorType_Hero;
}
// Spells and artifacts have an emblem where the others have a figure.
inline bool hasEmblem(const RefActor& actor) {
    return actor.type == Const::ActorType_Spell || actor.type == Const::ActorType_Artifact;
}
inline bool hasCopiesToUpgrade(const CardItem& card) {
    return !card.is_max_level() && card.count >= card.upgrade_card_cost();
}
bool canUpgradeNow(const CardItem& card);
// So many copies as a share of what the card's next level costs; 1 where that is nothing.
float shareOfCost(std::int64_t copies, const CardItem& card);
// The badges are counted anew.
void setCardState(CardItem& card, std::uint8_t state);
// By the most points that the player has ever had.
bool hasReachedLeagueOf(const RefActor& actor);
int bestLeagueId();
int currentHero();
int winsOf(int hero_id);
// The name of a hero's skill, and below it what it does.
std::string heroSkillText(int hero_id);
Shared<UserHonorHeroEdge> heroEdgeOf(int hero_id);
// The first frame for a hero who has earned none.
Row<RefHonorHeroEdge> heroFrameOf(int hero_id);
Shared<SkinInfo> wornSkin(int hero_id);
// Those of a hero's skin, else the row's.
std::string wornIcon(const RefActor& actor);
std::string wornPortrait(const RefActor& actor);

// ---- words

// The copies against the next level's cost.
std::string copiesText(const CardItem& card, std::string_view pattern = "{0}/{1}");
// Why the player doesn't have it: the league that brings it, or that it is still to be found.
std::string lockReason(const CardItem& card);
std::string tierText(int tier);
std::string rarityText(int rarity);
std::string wornSkinName(int hero_id);
// The toast that says from which castle level on there are runes.
void tellRunesAreLocked();
void tellNotOpenYet();

// ---- widgets; those that a template leaves out are skipped

inline bool isShown(Ref<Node> node) {
    return node && node->active();
}
inline bool isShown(Ref<Component> component) {
    return component && component->node()->active();
}
// For a sprite that may not exist: the image is shown only with it.
SpriteCallback shownIfFound(Ref<Image> image);
void setImagesBelow(Ref<Node> node, const Shared<Material>& material);
void moveOnto(Ref<Node> node, Ref<Node> target);
// Sideways only.
void keepInside(Ref<Node> node, Ref<Node> bound);
// A group of the set "snd_ui_outgame".
void playOutgame(const std::string& group, Ref<Node> place, float delay = 0);
// The symbol of a set of runes; hidden for a rune of none.
void showRuneSet(Ref<Image> symbol, int set_option_id);

// ---- other screens

// The account bar and the menu.
void showBars(bool shown);
void refreshShopChests();
void showRuneHelp(std::function<void()> closed = {});
// Whether the player lacks the gold or rubies. If so, the shop is offered, and `leaving` runs on the way there.
bool offerShopIfLacking(int payment_type, std::int64_t price, PopupAction leaving = {});

}  // namespace collection

}  // namespace tarnhold
