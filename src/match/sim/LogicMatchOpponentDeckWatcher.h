#pragma once

#include "core/base/OrderedMap.h"
#include "match/Forward.h"

namespace tarnhold {

// Which cards of a team the other team has seen. For views: it differs from client to client.
class LogicMatchOpponentDeckWatcher {
public:
    // The card that an actor gives away: the random spell, whatever spell it stood for.
    static int cardOf(const LogicActor& actor);
    static int makeKey(int member_id, int ref_id) { return member_id + ref_id * 100; }

    bool isRevealed(int member_id, int ref_id) const { return _revealed_list.contains(makeKey(member_id, ref_id)); }
    void onRevealed(int member_id, int ref_id) {
        if (_revealed_list.add(makeKey(member_id, ref_id))) ++_revision;
    }
    int getRevision() const { return _revision; }

private:
    OrderedSet<int> _revealed_list;
    int _revision = 1;
};

}  // namespace tarnhold
