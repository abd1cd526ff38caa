#pragma once

#include "core/constants/MatchConst.h"
#include "match/client/BattleHud.h"
#include "match/client/MatchClient.h"
#include "match/client/input/MatchClientInputFSM.h"
#include "match/client/input/MatchClientInputModule.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"

namespace tarnhold {

// One state of the battle's input.
class MatchClientInputStateBehaviour : public HWModule::FSM::StateBehaviour<LogicEvent> {
public:
    using State = Ptr<StateBehaviour>;
    using Event = Shared<LogicEvent>;
    using Card = Shared<LogicMatchCard>;

    void init(MatchClient& match_client) { _match_client = &match_client; }
    MatchClient& getMatchClient() const { return *_match_client; }
    MatchClient_PlayEventMaker& getEventMaker() const { return *_match_client->getPlayEventMaker(); }

protected:
    MatchClientInputModule& input() const { return *_match_client->getInputModule(); }
    LogicMatchBrain& brain() const { return getEventMaker().getOwnerBrain(); }
    Const::MatchType getMatchType() const { return _match_client->getMatchType(); }
    engine::Ref<FieldOverlay> overlay() const;
    // none on a field without one, and once the field is gone
    engine::Ref<MatchClientDomination> territory() const;

    void changeState(int type) const { getOwner()->changeState(type); }
    template <class T>
    void changeState(int type, T value) const {
        getOwner()->changeState(type, makeShared<LogicEventT<T>>(std::move(value)));
    }

private:
    Ptr<MatchClient> _match_client;
};

// The state of that InputStateType.
template <int type, class Base = MatchClientInputStateBehaviour>
class InputState : public Base {
public:
    int getType() const override { return type; }
};

// Those that put a card on the field.
void createDeployStates(MatchClientInputFSM& fsm);

}  // namespace tarnhold
