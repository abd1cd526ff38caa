/*
 * Builds the list of heroes that a pair of arrows steps through and keeps the position in it. The
 * player's own cards go in first, then the early access heroes still missing; after sorting, a
 * card with id 0 closes the list. Call build before step or card, since the list is empty until
 * then.
 */
#include "ui/modes/rooms/HeroArrows.h"

#include <algorithm>

#include "core/base/StableSort.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

bool HeroArrows::hasEarlyAccess() {
    return userData().league()->total_season_max_league_ref_id >= RefMatchConfig::early_access_card_min_league_id();
}

void HeroArrows::build(Leading leading, Order order) {
    _hero_list.clear();
    for (const auto& card : userData().card_list())
        if (card->is_hero()) _hero_list.push_back(card);
    if (hasEarlyAccess())
        for (const int id : RefActor::list_early_access_id)
            if (RefActor::IsHero(id) && !std::ranges::count(_hero_list, id, &CardItem::ref_id))
                _hero_list.push_back(makeShared<CardItem>(id, 1));

    // With lent, an early access hero that the player owns is sorted among the ordinary ones.
    const auto leads = [leading](int id) {
        return RefActor::CheckEarlyAccess(id) && (leading == Leading::all || !userData().FindCard(id));
    };
    stableSort(_hero_list, [&](const auto& a, const auto& b) {
        return leads(a->ref_id) || (!leads(b->ref_id) && order(a->ref_data(), b->ref_data()));
    });

    // Without the current hero this is the place of the random one.
    _cur_selected =
        static_cast<int>(std::ranges::find(_hero_list, modes::currentHero(), &CardItem::ref_id) - _hero_list.begin());
    // Added after the search: a miss in a list of 5 gives position 5, which is where this card
    // lands.
    _hero_list.push_back(makeShared<CardItem>(0, 0));
}

void HeroArrows::step(int by) {
    _cur_selected = modes::stepAround(_cur_selected, by, _hero_list.size());
}

}  // namespace tarnhold
