#pragma once

#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchRoom.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// A screen of a match. It holds the client from PrepareBattle until CleanUpBattle or the client's end, and what it has
// taken from the room is good for just as long: whatever runs by itself asks getMatchClient() first.
template <class T>
class UISingletonBattle : public UISingleton<T> {
public:
    // Overrides of these call them first.
    void InitSingleton() override {
        UISingleton<T>::InitSingleton();
        UISingletonFactory::addBattle(this);
    }
    void PrepareBattle(Ptr<MatchClient> match_client) override { _match_client = match_client.get(); }
    void CleanUpBattle() override { _match_client = nullptr; }

    // Returns none or 0 without a match.
    Ref<MatchClient> getMatchClient() const { return _match_client; }
    Ptr<LogicMatchRoom> getLogicMatchRoom() const {
        return _match_client ? _match_client->getLogicMatchRoom().get() : nullptr;
    }
    Ptr<const LogicTimer> getTimer() const { return getLogicMatchRoom() ? &getLogicMatchRoom()->getTimer() : nullptr; }
    Ptr<MatchClientCardHelper> getMatchCardHelper() const {
        return _match_client ? _match_client->getCardHelper().get() : nullptr;
    }
    int getMatchType() const { return getLogicMatchRoom() ? _match_client->getMatchType() : 0; }
    int getPlayerMemberID() const { return getLogicMatchRoom() ? _match_client->getPlayerMemberID() : 0; }
    bool is3v3MapStyle() const { return getLogicMatchRoom() && getLogicMatchRoom()->is3v3MapStyle(); }

private:
    Ref<MatchClient> _match_client;
};

}  // namespace tarnhold
