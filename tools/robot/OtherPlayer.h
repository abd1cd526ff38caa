#pragma once

#include <functional>
#include <optional>

#include "balance/HeadlessMatch.h"
#include "balance/ScriptedPlayer.h"
#include "engine/objects/Component.h"
#include "net/tcp/TcpClientBare.h"
#include "robot/Robot.h"

namespace tarnhold::robot {

// Another player's program, without its screens. It takes its seat in a match. If it plays, a script does so in a room
// of its own; else it takes no further part. Asleep, it doesn't even hear that the match begins.
class OtherPlayer : public Component {
public:
    enum class Manner { asleep, idle, plays };

    // The present player searches for a ranked match, and the robot goes on with a new one, on another device.
    static Ref<OtherPlayer> seatPresent(Robot& robot, Manner manner = Manner::idle, Account next = Account::advanced);
    // Lets the other player into the room that waits for a guest or for its host.
    static Ref<OtherPlayer> sendToRoom(Robot& robot, int client_id, int hero, Manner manner = Manner::idle);

    // The other player's own; none before it starts, or if they don't play.
    Ptr<LogicMatchRoom> room() const { return _match ? _match->room.get() : nullptr; }
    void surrender();

    void onFrame() override;

private:
    struct Identity {
        int client_id = 0, session_id = 0, hero = 0;
    };

    void connect(int port, std::function<void()> once_connected);
    void search();
    void enter(std::int64_t match_id);
    void onMatchStart(const TcpMapPacket& start);
    void startToPlay(const TcpMapPacket& start);
    void play();
    void say(int id, std::initializer_list<std::pair<std::string_view, Value>> values);

    Identity _own;
    Manner _manner = Manner::idle;
    TcpClientBare _link;
    std::function<void()> _once_connected;
    bool _searches = false;
    std::int64_t _match_id = 0;
    int _member_id = 0;
    std::optional<balance::HeadlessMatch> _match;
    std::optional<balance::ScriptedPlayer> _hand;
    bool _has_reported = false;
};

}  // namespace tarnhold::robot
