#pragma once

#include <memory>

#include "core/base/OrderedMap.h"
#include "core/math/Vector2.h"
#include "match/client/Forward.h"

namespace tarnhold {

// A deploy takes effect only when the server has confirmed its frame. Until then a ghost shows where the actor will
// stand, for five seconds at most.
class MatchClientWaitSpawn : public std::enable_shared_from_this<MatchClientWaitSpawn> {
public:
    static Shared<MatchClientWaitSpawn> create(MatchClient& match_client);
    explicit MatchClientWaitSpawn(MatchClient& match_client) : _match_client(match_client) {}

    void spawn(const LogicMatchCard& card, Vector2 field_pos, int req_id);
    // A ghost that is still loading comes all the same, and goes by its time-out.
    void remove(int req_id);
    void reset();
    void updateFixed();

    int count() const { return static_cast<int>(_wait_spawn_map.size()); }

private:
    struct WaitSpawn {
        engine::Ref<MatchClientActor> actor;  // none while it loads
        double req_time = 0;                  // real time at which it appeared

        bool isTimeout() const;
    };

    void show(engine::Ref<MatchClientActor> ghost, Vector2 field_pos, int req_id);

    MatchClient& _match_client;
    OrderedMap<int, WaitSpawn> _wait_spawn_map;  // by request
};

}  // namespace tarnhold
