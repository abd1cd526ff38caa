/*
 * Gets a user's best challenge match with a hero, from the cache or from the server. The callback
 * runs at once on a cache hit, otherwise when the answer comes.
 */
#include "userdata/modes/ChallengeBestMatchManager.h"

#include "net/api/HttpClient.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

Ptr<ChallengeBestMatchManager> ChallengeBestMatchManager::instance() {
    return userData().keeper<ChallengeBestMatchManager>();
}

void ChallengeBestMatchManager::GetBestMatch(int hero_id, int user_id, int user_point,
                                             std::function<void(const Shared<ChallengeModeBestMatch>&)> callback) {
    const auto known = cache_data[{hero_id, user_id}];
    // A match stored at 1200 points is fetched again once the caller passes 1250.
    if (known && known->point == user_point) return callback(known);

    HttpClient::ChallengeMode_BestMatch(user_id, hero_id, [=, this](const MsgPackMessage& answer) {
        if (answer.failed()) return callback(known);
        const auto match = answer.get("best_match").record<ChallengeModeBestMatch>();
        // Stamped with the points of the request, which the next call compares. An answer without
        // a match stores an empty entry, so the next call asks again.
        if (match) match->point = user_point;
        cache_data[{hero_id, user_id}] = match;
        callback(match);
    });
}

}  // namespace tarnhold
