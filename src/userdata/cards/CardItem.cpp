/*
 * Answers questions about one card by joining its level and count with the design row that
 * ref_data finds. The methods that read a field of that row expect it to exist, so a card needs a
 * known ref_id or a random card's row first. Levels are converted to the scale that all rarities
 * share, costs come from the row of the level above, and sprites are handed to a callback.
 */
#include "userdata/cards/CardItem.h"

#include <algorithm>

#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

// An empty name is answered at once with a null sprite, so the caller hears back without a search.
void findOptionalSprite(const std::string& name, SpriteCallback callback) {
    if (!name.empty())
        SpriteSource::find(name, std::move(callback));
    else if (callback)
        callback(nullptr);
}

int cappedGrowthLevel(const CardItem& card) {
    return std::min(card.card_growth_level(), RefActorLevelConfig::Card_Max_Level);
}

// An upgrade row holds the price of reaching its own level: a card at level 3 looks up row 4.
Row<RefActorUpgrade> nextUpgrade(const CardItem& card) {
    return RefActorUpgrade::Get(card.ref_data()->rarity, card.level + 1);
}

}  // namespace

// A random card's row goes before the table. The result can be empty, and CardManager leaves out
// such cards.
Row<RefActor> CardItem::ref_data() const {
    return _random_card ? _random_card : RefDataManager::GetRefData<RefActor>(ref_id);
}

bool CardItem::is_hero() const {
    return ref_data()->type == GameConst::RefActor::Type::hero;
}

bool CardItem::is_building() const {
    return ref_data()->type == GameConst::RefActor::Type::structure;
}

bool CardItem::is_spell() const {
    return ref_data()->type == GameConst::RefActor::Type::spell;
}

int CardItem::tier() const {
    return ref_data()->tier;
}

std::string CardItem::name() const {
    return StringManager::GetName(ref_id);
}

int CardItem::card_growth_level() const {
    return RefActorLevelConfig::GetCardGrowthLevel(ref_data()->rarity, level);
}

// Only the card's own growth level is capped here; a hero shows the castle's level as it is, so
// is_max_level turns true for a hero once the castle gets there.
int CardItem::view_level() const {
    return is_hero() ? userData().castle_level() : cappedGrowthLevel(*this);
}

bool CardItem::is_max_level() const {
    return view_level() >= RefActorLevelConfig::Card_Max_Level;
}

// Counts both ends: with a maximum of 15, a rarity that starts at growth level 3 has 15 - 3 + 1 =
// 13 levels of its own.
int CardItem::max_logic_level() const {
    return RefActorLevelConfig::Card_Max_Level - RefActorLevelConfig::Card_Start_Level.at(ref_data()->rarity) + 1;
}

std::string CardItem::str_level() const {
    return StringManager::GetActorLevel(ref_data()->rarity, level);
}

std::string CardItem::str_growth_level() const {
    return std::to_string(cappedGrowthLevel(*this));
}

int CardItem::upgrade_card_cost() const {
    const auto upgrade = nextUpgrade(*this);
    return upgrade ? upgrade->card_cost : 0;
}

int CardItem::upgrade_gold_cost() const {
    const auto upgrade = nextUpgrade(*this);
    return upgrade ? upgrade->gold_cost : 0;
}

// Early access is tested first and wins if both checks hold. The state is overwritten whatever it
// was, newalival included.
void CardItem::RefreshState() {
    namespace State = GameConst::RefActor::State;
    card_state = RefActor::CheckEarlyAccess(ref_id)   ? State::early_access
                 : RefActor::CheckCommingsoon(ref_id) ? State::coming_soon
                                                      : State::locked;
}

void CardItem::set_book_mark(bool on) const {
    if (bookmark_contrroller) bookmark_contrroller->SetBookmark(ref_data(), on);
}

void CardItem::GetIconSprite(SpriteCallback callback) const {
    // A hero without a current skin falls back to the icon of its design row.
    const auto skin = is_hero() ? SkinManager_Client::instance()->GetCurrentSkinInfo(ref_id) : nullptr;
    SpriteSource::find(skin ? skin->icon() : ref_data()->icon, std::move(callback));
}

void CardItem::GetIconSpriteOriginal(SpriteCallback callback) const {
    SpriteSource::find(ref_data()->icon, std::move(callback));
}

void CardItem::GetImageSprite(SpriteCallback callback) const {
    findOptionalSprite(ref_data()->image, std::move(callback));
}

void CardItem::GetPortraitSprite(SpriteCallback callback) const {
    findOptionalSprite(ref_data()->portrait_main, std::move(callback));
}

void CardItem::GetSkillIconSprite(SpriteCallback callback) const {
    SpriteSource::find(ref_data()->skill_icon, std::move(callback));
}

bool CardDeck::IsUsed(int card_id) const {
    return card_id == hero || std::ranges::count(slot, card_id) > 0;
}

}  // namespace tarnhold
