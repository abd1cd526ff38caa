/*
 * Loads how often cards were picked in each season and compares the newest season with the one
 * before. An answer goes through add, which sorts the picks by season, league and tier, and then
 * through compareSeasons, which ranks them and notes how far each card has moved. The queries read
 * the current season only, and only after a load has succeeded. Their lists leave out cards that
 * are played too little, and they give nothing if too few remain.
 */
#include "userdata/cards/CardStatisticsManager_Client.h"

#include <algorithm>

#include "core/base/Log.h"
#include "net/api/HttpClient.h"
#include "net/wire/ClientSyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

using PickedCards = CardStatisticsManager_Client::Cards;

Shared<CardStatisticsData> pickedCard(const PickedCards& cards, int card_id) {
    const auto found = std::ranges::find_if(cards, [&](const auto& card) { return card->refID == card_id; });
    return found == cards.end() ? nullptr : *found;
}

// Most used first; on equal use the higher id goes first, so the order doesn't depend on how the
// cards came in.
void sortByUse(PickedCards& cards) {
    std::ranges::sort(cards, std::greater(), [](const auto& card) { return std::pair(card->usedCount, card->refID); });
}

// Ranks start at 1, and cards with equal use still get different ranks.
void rankByUse(PickedCards& cards) {
    sortByUse(cards);
    int ranking = 0;
    for (const auto& card : cards) card->ranking = ++ranking;
}

}  // namespace

Row<RefActor> CardStatisticsData::refActor() const {
    return RefDataManager::GetRefData<RefActor>(refID);
}

void CardStatisticsManager_Client::Init() {
    completeLoad = false;
    completeCallback = nullptr;
    ClearSeasonData();
    // Without a config row the limits keep the values they had.
    if (const auto config = firstRow<RefCardPickStatConfig>([](const auto&) { return true; })) {
        minUsedCount = config->min_use_cnt;
        minActorTypeCount = config->min_actor_type;
        minHeroTypeCount = config->min_hero_type;
    }
}

void CardStatisticsManager_Client::LoadStatisticsData(std::function<void()> callback) {
    ClearSeasonData();
    completeCallback = callback;
    // The request holds this, so the manager must still exist when the answer comes.
    HttpClient::CardPickStatPopup([this, callback](const MsgPackMessage& answer) {
        if (answer.succeeded())
            onAnswer(answer);
        else if (callback)
            callback();
    });
}

// Appends to the list and then counts all of it, so the caller should pass an empty one. After a
// false for too few cards, those found are still in it.
bool CardStatisticsManager_Client::GetStatisticsDataByparameter(Cards& list, int league_id, int tier) const {
    const Cards* cards = currentCards(league_id, tier);
    if (!cards || _seasons.size() < 2) return false;
    std::ranges::copy(shownOf(*cards, tier), std::back_inserter(list));
    if (std::ssize(list) < fewestShown(tier)) return false;
    sortByUse(list);
    return true;
}

Shared<CardStatisticsData> CardStatisticsManager_Client::GetStatisticsDataByRefID(int league_id, int tier,
                                                                                  int card_id) const {
    const Cards* cards = currentCards(league_id, tier);
    if (!cards || std::ssize(shownOf(*cards, tier)) < fewestShown(tier)) return {};
    // Searches all the cards of the place, not just the shown ones: a card ranked too low for the
    // list is still found if it was used enough.
    const auto card = pickedCard(*cards, card_id);
    return card && card->usedCount >= minUsedCount ? card : nullptr;
}

void CardStatisticsManager_Client::onAnswer(const MsgPackMessage& answer) {
    completeLoad = guarded("card statistics", [&] {
        if (const auto total = ClientSyncData::GetSyncDataSingle<CardPickRateTotalInfo>("card_stat", answer))
            for (const CardPickRate& pick : total->total_pick_rate) add(pick);
        if (_seasons.size() > 1) compareSeasons();
    });
    // The callback is taken out before it runs, so it can start another load without losing the
    // new callback. It runs after a failed reading too.
    if (const auto callback = std::exchange(completeCallback, nullptr)) callback();
}

void CardStatisticsManager_Client::add(const CardPickRate& pick) {
    const RefActor* actor = RefDataManager::FindRefData<RefActor>(pick.card_id);
    if (!actor) return;
    Cards& cards = _seasons[pick.sequence_id][{pick.league_id, actor->tier}];
    // The first pick of a card in a season, league and tier stands; later ones are ignored.
    if (!pickedCard(cards, pick.card_id))
        cards.push_back(makeShared<CardStatisticsData>(CardStatisticsData{pick.card_id, pick.use_cnt}));
}

void CardStatisticsManager_Client::compareSeasons() {
    // The seasons are ordered by number, so the last two count even with a gap: of 4, 7 and 9, the
    // current is 9 and the previous 7.
    currentSeasonSeq = _seasons.rbegin()->first;
    prevSeasonSeq = std::next(_seasons.rbegin())->first;
    Season& previous = _seasons[prevSeasonSeq];
    for (auto& [place, cards] : _seasons[currentSeasonSeq]) {
        if (!RefDataManager::ContainsRefData<RefLeague>(place.first)) continue;
        rankByUse(cards);
        const auto before = previous.find(place);
        if (before == previous.end()) continue;
        rankByUse(before->second);
        // Positive means a climb: from rank 5 to rank 2 gives 5 - 2 = 3. A card that the earlier
        // season lacks is left as it was.
        for (const auto& card : cards)
            if (const auto then = pickedCard(before->second, card->refID))
                card->increaseRate = then->ranking - card->ranking;
    }
}

// The pointer leads into _seasons, so use it before the season data changes.
const PickedCards* CardStatisticsManager_Client::currentCards(int league_id, int tier) const {
    const auto season = _seasons.find(currentSeasonSeq);
    if (!completeLoad || season == _seasons.end()) return nullptr;
    const auto cards = season->second.find({league_id, tier});
    return cards == season->second.end() ? nullptr : &cards->second;
}

// Of the heroes all that are played enough; of other tiers only the first few.
PickedCards CardStatisticsManager_Client::shownOf(const Cards& cards, int tier) const {
    Cards shown;
    // The ranks were given over the whole place; as cards with too little use rank last, dropping
    // them leaves no gaps.
    for (const auto& card : cards)
        if (card->usedCount >= minUsedCount && (tier == 0 || card->ranking <= minActorTypeCount)) shown.push_back(card);
    return shown;
}

}  // namespace tarnhold
