#pragma once

#include <string>

#include "match/client/Forward.h"
#include "refdata/store/SpriteSource.h"

namespace tarnhold {

class LogicMatchAbility;

// How the battle screens show the cards of this match. An icon comes at once or after loading, none without a name.
class MatchClientCardHelper {
public:
    static Shared<MatchClientCardHelper> create(MatchClient& match_client);
    explicit MatchClientCardHelper(MatchClient& match_client) : _match_client(match_client) {}

    // What the card stands for now, and the card itself.
    void getIconSprite(const LogicMatchCard& card, SpriteCallback callback) const;
    void getIconSpriteReal(const LogicMatchCard& card, SpriteCallback callback) const;
    void getIconSpriteEmpty(SpriteCallback callback) const;
    void getIconSpriteRandomSlot(SpriteCallback callback) const;
    void getSkillIconSprite(const LogicMatchCard& card, SpriteCallback callback) const;
    void getAbilityIconSprite(const LogicMatchAbility& ability, SpriteCallback callback) const;

    std::string getName(const LogicMatchCard& card) const;
    std::string getDesc(const LogicMatchCard& card) const;
    // The wave that unlocks it; empty outside of co-op matches.
    std::string getModeLockState(const LogicMatchCard& card) const;
    std::string getTier(int tier) const;

private:
    bool isCoop() const;

    MatchClient& _match_client;
};

}  // namespace tarnhold
