/*
 * Sets up the raid player's deck, income and spawn rules. The deck list is assembled from the
 * chosen hero, three fixed cards and the raid's deck; once the card deck exists, the raid cards
 * are unlocked into their slots. ContentCardDeckBuild is virtual, so a derived brain can fill its
 * deck differently.
 */
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting.h"

#include "core/constants/Const.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck_GuildHunting.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "refdata/modes/RefGuildMatch.h"

namespace tarnhold {

namespace Spawn = GameConst::CheckSpawnResult;

int LogicMatchBrain_GuildHunting::raid_slot_id() const {
    return getMatchRoom().getCreateInfo<LogicMatchRoomCreateInfo_GuildHunting>()->raid_slot_id;
}

const GuildRaidSetup& LogicMatchBrain_GuildHunting::getRaid() const {
    return getMatchRoom<LogicMatchRoom_GuildHunting>()->getRaid();
}

void LogicMatchBrain_GuildHunting::InitDeckList(const std::vector<Shared<BattleCardItem>>& dealt) {
    // The hero takes the first place in the list; the first dealt card is needed only when none
    // was chosen.
    const auto chosen = getMatchRoom().getServices().selectedHeroCard();
    _deck_list = {chosen ? chosen : dealt.at(0)};  // the server has drawn a hero for a player who leaves it to luck
    for (const int id : {Const::ActorID_TownHall, Const::ActorID_Mine, Const::ActorID_Camp})
        _deck_list.push_back(makeShared<BattleCardItem>(id, 1, 0));
    _deck_list.insert(_deck_list.end(), getRaid().deck.begin(), getRaid().deck.end());
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_GuildHunting::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_GuildHunting>();
}

void LogicMatchBrain_GuildHunting::createCardDeck() {
    // The base has to build the deck before its cards can be unlocked.
    LogicMatchBrain::createCardDeck();
    ContentCardDeckBuild();
}

void LogicMatchBrain_GuildHunting::ContentCardDeckBuild() {
    int slot = 0;
    // Slots count from 0 over the raid's deck alone, so the hero and the fixed cards take none
    // here.
    for (const auto& card : getRaid().deck) UnlockCardNow(slot++, card->ref_id);
}

void LogicMatchBrain_GuildHunting::startGame() {
    LogicMatchBrain::startGame();
    // These settings come after the base start so that they replace whatever mana and income it
    // set.
    RefreshManaState(false);
    _mana = RefGuildMatchConfig::battle_start_user_mana();
    _startUnlockCardNow();
}

void LogicMatchBrain_GuildHunting::RefreshManaState(bool stop) {
    _refill_mana_amount = stop ? IntFloat::zero : RefGuildMatchConfig::battle_uer_refill_mana();
}

Spawn::Enum LogicMatchBrain_GuildHunting::canSpawnCard_Building(const LogicMatchCard& card) {
    // The order decides which reason is reported: a card short of both mana and a builder reports
    // the mana. The mine has a code of its own for that.
    if (!canConsumeMana(card.getTrainingCost()))
        return card.getRefId() == Const::ActorID_Mine ? Spawn::not_enough_mana_for_mine : Spawn::not_enough_mana;
    if (!card.canSpawnDeployCount()) return Spawn::limit_deploy_count;
    return getBuilderRemain() < 1 ? Spawn::not_enough_builder : Spawn::ok;
}

// Characters need no builder, only the mana and a free deploy count.
Spawn::Enum LogicMatchBrain_GuildHunting::canSpawnCard_Character(const LogicMatchCard& card) {
    if (!canConsumeMana(card.getTrainingCost())) return Spawn::not_enough_mana;
    return card.canSpawnDeployCount() ? Spawn::ok : Spawn::limit_deploy_count;
}

}  // namespace tarnhold
