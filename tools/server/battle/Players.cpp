/*
 * Builds the plain default members of a match: castle level 1 and at most one card, the hero.
 */
#include "server/battle/Players.h"

namespace tarnhold::server {

MatchStartMember Players::player(int client_id, int match_type, int hero_ref_id) {
    MatchStartMember member;
    member.client_id = client_id;
    member.user_data = makeShared<BattleUserData>();
    member.user_data->castle_level = 1;
    member.user_data->random_hero = hero_ref_id == 0;
    if (hero_ref_id != 0) member.array_deck.push_back(makeShared<BattleCardItem>(hero_ref_id, 1, 0));
    return member;
}

MatchStartMember Players::ai(const AIPlace& place) {
    // Named with its class so that an override of player isn't called here; client id 0 marks an
    // AI.
    MatchStartMember member = Players::player(0, place.match_type, place.hero_ref_id);
    member.bot_id = place.bot_id;
    member.bot_difficulty = place.bot_difficulty;
    return member;
}

}  // namespace tarnhold::server
