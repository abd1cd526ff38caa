#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "net/wire/SyncMessages.h"
#include "net/wire/TcpMapPacket.h"
#include "server/battle/Players.h"

namespace tarnhold::server {

class BattleConnection;

// One match, from the first player who enters to the last result. A match of several players advances by this
// room's frames: it gives each command its frame and tells everybody. A match of one player runs on their
// device, and the room only takes its records.
class BattleRoom {
public:
    BattleRoom(std::int64_t match_id, int match_type, int map_id, Players& players);

    static int playersIn(int match_type);
    // Keeps a place for a player; false when there is none.
    bool admit(int client_id);
    // Nobody else will come: AIs take the places that are free, and after so many steps also those of players who stay
    // away while others wait.
    void closeEntry(int patience);

    void enter(BattleConnection& player, const TcpMapPacket& request);
    void reconnect(BattleConnection& player, const TcpMapPacket& request);
    void leave(const BattleConnection& player);
    void onMessage(BattleConnection& player, const Shared<TcpMessage>& message);

    // Whether the player may take their place again: the match has begun, or has ended and they don't know how.
    bool awaits(int client_id) const;
    // Then it outlasts a restart of the servers.
    bool awaitsAnybody() const;

    // Every 0.1 s of match time.
    void step();
    void cancel(int end_reason);
    // Over, everybody has left, and nobody will ask for the result.
    bool finished() const;
    bool begun() const { return _phase > Phase::preparing; }
    bool running() const { return _phase == Phase::running; }
    bool over() const { return _phase == Phase::over; }
    std::int64_t matchId() const { return _match_id; }
    int matchType() const { return _match_type; }
    MatchRecord record() const;

    std::string saved() const;
    // All players are away, and only from now on. An error when it can't be read.
    static BattleRoom restored(std::string_view saved, Players& players);

    MsgPackMessage parameters;  // of the request for it; they come back with the results

private:
    enum class Phase { entering, preparing, running, over };
    struct Member {
        int id = 0;
        int team = 0;
        int role = 0;
        bool for_player = false;
        int client_id = 0;  // 0: an AI, or a free place
        MatchStartMember start;
        BattleConnection* connection = nullptr;  // none while the member is away
        int away_since = 0;
        int latency = 0;
        bool ready = false;
        std::vector<Shared<PlayEvent>> requested;  // for the next frame
        std::vector<Shared<SyncFrame>> frames;     // all that took effect
        Shared<TcpMapPacket> end_report;
        bool knows_result = false;
        SummeryData_Member summary;
    };

    void numberPlaces();
    Member* find(int client_id);
    const Member* find(int client_id) const { return const_cast<BattleRoom*>(this)->find(client_id); }
    void take(Member& member, BattleConnection& player);
    int playerCount() const;
    int stepsAway(const Member& member) const { return member.connection ? 0 : _steps - member.away_since; }
    bool isEmpty() const;
    const Member* knownLoser() const;
    // Of all players who are connected.
    template <class Test>
    bool allPresent(Test test) const;
    void sendAll(const TcpMessage& message);

    void stepEntry();
    void stepPreparation();
    void stepMatch();
    void start(const TcpMapPacket& last_request);
    void startWithoutAbsent();
    void beginWhenReady();
    void onMessageBehindTheEnd(Member& member, const Shared<TcpMessage>& message);
    void onLateReport(Member& member, const Shared<TcpMapPacket>& report);
    void onReady(BattleConnection& player, Member& member, int member_id);
    void onSyncReq(BattleConnection& player, Member& member, const SyncReq& request);
    void onRecord(BattleConnection& player, const SyncReq_SinglePlay& record);
    void onSummary(BattleConnection& player, const SummeryData& summaries);
    void onEndReport(BattleConnection& player, Member& member, const Shared<TcpMapPacket>& report);
    void confirmFrame();
    void tellStatus();
    void ping(const Member& member);
    bool isEndCertain();
    Member& reporter();
    void endForDeserters();
    void tellResults();
    PlayedMatch playedBy(const Member& member, const TcpMapPacket& results, const TcpMapPacket& report) const;
    void tellOnceKept(const Member& member, std::function<void()> tell);
    void tellWhatIsKept();
    void tellResultsTo(const Member& latecomer);
    std::vector<MatchEndSecondAckMember> allRewards() const;
    void tellRewards(const Member& member, const Shared<SyncData>& rows);
    void close();

    const std::int64_t _match_id;
    const int _match_type;
    int _map_id;  // 0: the players name it
    Players& _players;
    std::vector<Member> _members;
    Phase _phase = Phase::entering;
    int _patience = std::numeric_limits<int>::max();
    int _steps = 0;
    int _preparing_since = 0;
    int _frame = 0;  // the last confirmed one; of a match played alone, the last recorded one
    Shared<TcpMapPacket> _end_report;
    int _ending_since = 0;
    bool _is_end_doubted = false;
    const Member* _deserter = nullptr;  // of the losing side, when everybody has left the match
    int _over_since = 0;
    std::int64_t _results_time = 0;  // as pings carry it
    std::vector<std::function<void()>> _untold;
    int _awaited_save = 0;  // before they are told
    MatchRecord _record;    // the times and messages of it
};

}  // namespace tarnhold::server
