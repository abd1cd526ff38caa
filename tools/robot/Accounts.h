#pragma once

namespace tarnhold::server {
struct Dealing;
}

namespace tarnhold::robot {

// The kinds of player that the robot can be.
enum class Account {
    first_start,  // nothing is agreed to, and the tutorial lies ahead
    beginner,     // a new account that is past all that
    loner,        // the advanced one without a guild
    advanced,     // some weeks old: castle level 7, the sixth league, a guild, chests, and gold and rubies to spend
};

// Makes a new player of the game server into one of these.
void prepare(server::Dealing& dealing, Account account);
// As the battle server reports it after a ranked match.
void winMatch(server::Dealing& dealing);

}  // namespace tarnhold::robot
