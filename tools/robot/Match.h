#pragma once

#include "core/constants/GameConst.h"
#include "match/client/MatchClient.h"
#include "robot/Robot.h"
#include "ui/battle/hand/UICardDeck2.h"

namespace tarnhold::robot {

// A match that the robot plays, from the lobby and back to it.
//
//     Match match(robot);
//     match.play(match.unlockUnit(), {12, 14});
//     match.end();
class Match {
public:
    using Slot = UICardDeck2::Slot;
    // In the upper seat the field is turned. It takes a ranked match against somebody who does nothing.
    enum class Seat { lower, upper };

    // From the lobby until the battle runs and the hand takes touches. The other side is a bot's.
    explicit Match(Robot& robot, int match_type = GameConst::MatchType::training, Seat seat = Seat::lower);
    // The same for a match that a screen has begun.
    Match(Robot& robot, Ref<MatchClient> begun);
    // A bot that knows the game plays in the player's place for so many seconds, unless the match ends before.
    void playOn(double seconds);
    // Gives up, and waits for the whole result.
    void surrender();
    // The same, and on to the lobby.
    void end();

    Ref<MatchClient> client() const { return _client; }
    LogicMatchRoom& room() const { return *_client->getLogicMatchRoom(); }
    LogicMatchBrain& brain() const { return _client->getPlayerBrain(); }
    LogicMatchBrain& opponent() const;
    static UICardDeck2& hand() { return *UICardDeck2::instance(); }

    // ---- by touch. Cells count from the lower left as the player sees them: 25 across, the own castle near row 5.
    // On the unlock board; answers the slot, in which the card still counts down. The board stays open.
    Slot unlock(int card_id);
    // The first unit that the board offers, and waits until it can be played.
    Slot unlockUnit();
    // Drags it there, and waits until the command has come back.
    void play(Slot slot, IntVector2 cell);
    // The finger stays down until it is lifted.
    void hold(Ref<Node> node);
    void holdField(IntVector2 cell);
    void moveTo(IntVector2 cell);
    void lift();

    // ---- on this client alone, so not for matches that are compared
    void setMana(int mana);
    // An actor of any card for either side, at no cost.
    Ptr<LogicActor> place(LogicMatchBrain& owner, int card_id, IntVector2 cell);

private:
    Ref<MatchClient> begin(int match_type);
    void waitForBattle();
    Vector2 positionOf(IntVector2 cell) const;
    Float2 onScreen(IntVector2 cell) const;

    Robot& _robot;
    Ref<MatchClient> _client;
    Float2 _finger;
};

}  // namespace tarnhold::robot
