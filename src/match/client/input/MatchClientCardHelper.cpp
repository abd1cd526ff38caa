/*
 * Looks up icons and texts for cards, abilities, tiers and empty slots. Icons go through IconData,
 * which is given the caller's callback for the sprite; texts come back directly from
 * StringManager. The object holds nothing but the match, which it asks for its type and for replay
 * where the answer depends on the mode.
 */
#include "match/client/input/MatchClientCardHelper.h"

#include "core/constants/GameConst.h"
#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/icons/IconData.h"

namespace tarnhold {

Shared<MatchClientCardHelper> MatchClientCardHelper::create(MatchClient& match_client) {
    return makeShared<MatchClientCardHelper>(match_client);
}

void MatchClientCardHelper::getIconSprite(const LogicMatchCard& card, SpriteCallback callback) const {
    IconData::GetSprite(card.getRefActor()->icon, std::move(callback));
}

void MatchClientCardHelper::getIconSpriteReal(const LogicMatchCard& card, SpriteCallback callback) const {
    IconData::GetSprite(card.getRealRefActor()->icon, std::move(callback));
}

// Picks by match: outside a replay the slot shows unit_icon_empty, in a co-op replay the frame of
// a random slot, in other replays InGame_AddCard. Replay is tested first, so a live co-op match
// gets unit_icon_empty too.
void MatchClientCardHelper::getIconSpriteEmpty(SpriteCallback callback) const {
    if (!_match_client.getCreateInfo().isReplay()) return IconData::GetSprite("unit_icon_empty", std::move(callback));
    if (isCoop()) return getIconSpriteRandomSlot(std::move(callback));
    IconData::GetSprite("InGame_AddCard", std::move(callback));
}

void MatchClientCardHelper::getIconSpriteRandomSlot(SpriteCallback callback) const {
    IconData::GetSprite("card_frame_random", std::move(callback));
}

void MatchClientCardHelper::getSkillIconSprite(const LogicMatchCard& card, SpriteCallback callback) const {
    IconData::GetSprite(card.getRefActor()->skill_icon, std::move(callback));
}

void MatchClientCardHelper::getAbilityIconSprite(const LogicMatchAbility& ability, SpriteCallback callback) const {
    IconData::GetSprite(ability.getRefAbility()->icon, std::move(callback));
}

// Goes by the card's ref id, not by getRefActor() as the icon does.
std::string MatchClientCardHelper::getName(const LogicMatchCard& card) const {
    return StringManager::GetName(card.getRefId());
}

std::string MatchClientCardHelper::getDesc(const LogicMatchCard& card) const {
    return StringManager::GetDesc(card.getRefId());
}

std::string MatchClientCardHelper::getModeLockState(const LogicMatchCard& card) const {
    return isCoop() ? StringManager::FormatUIString("CO_OP_UNLOCK_WAVE", card.getModeLockCondition()) : std::string();
}

std::string MatchClientCardHelper::getTier(int tier) const {
    constexpr std::string_view tabs[] = {"BATTLE_SLOT_TAB2", "BATTLE_SLOT_TAB3", "BATTLE_SLOT_TAB4"};
    // Tier 1 takes BATTLE_SLOT_TAB2 and tier 3 BATTLE_SLOT_TAB4; 0, 4 or a negative tier gives an
    // empty text and doesn't reach the array.
    return tier >= 1 && tier <= std::ssize(tabs) ? StringManager::FindUIString(tabs[tier - 1]) : std::string();
}

bool MatchClientCardHelper::isCoop() const {
    return _match_client.getMatchType() == GameConst::MatchType::co_op_pve;
}

}  // namespace tarnhold
