#pragma once

#include <functional>
#include <map>
#include <utility>

#include "net/wire/ApiRecords.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

// Fetches the matches behind the lines of the challenge's ranking.
class ChallengeBestMatchManager : public UserDataKeeper {
public:
    static Ptr<ChallengeBestMatchManager> instance();
    // Another server has other players under the same ids.
    void ForgetAccount() override { RemoveReplay(); }

    // A match is good as long as the user's points are the same. After a failure: the one that was known, or none.
    void GetBestMatch(int hero_id, int user_id, int user_point,
                      std::function<void(const Shared<ChallengeModeBestMatch>&)> callback);
    void RemoveReplay() { cache_data.clear(); }

private:
    std::map<std::pair<int, int>, Shared<ChallengeModeBestMatch>> cache_data;  // by hero and user
};

}  // namespace tarnhold
