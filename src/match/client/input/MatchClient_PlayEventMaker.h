#pragma once

#include "match/client/Forward.h"
#include "match/sim/LogicPlayEventMaker.h"

namespace tarnhold {

// The player's commands. It reads touches, shows a ghost until a deploy comes back from the server, and says why
// something was refused.
class MatchClient_PlayEventMaker : public LogicPlayEventMaker {
public:
    static Shared<MatchClient_PlayEventMaker> create(MatchClient& match_client);
    explicit MatchClient_PlayEventMaker(MatchClient& match_client);

    // As the player's brain calls them.
    void start() override;
    void doStep() override;
    void updateRealtime() override;
    void onPlayEventSynced(const Shared<PlayEvent>& event) override;
    void customShowInform(int show_type, std::initializer_list<int> values) override;

    // While the link is down, and after the end.
    void stop();
    void restart();

    // It numbers the requests itself.
    GameConst::CheckSpawnResult::Enum spawnActor(const Shared<LogicMatchCard>& card, Vector2 field_pos,
                                                 IntVector2 cell_position, int) override;
    int addAbility(int ability_id) override;
    void informSpawnActorResult(GameConst::CheckSpawnResult::Enum result) const;
    int generateReqID() { return ++_last_req_id; }

    MatchClientInputFSM& getInputFSM() const { return *_input_fsm; }
    MatchClientWaitSpawn& getWaitSpawn() const { return *_wait_spawn; }

private:
    static void informAddAbilityResult(int result);

    MatchClient& _match_client;
    Shared<MatchClientInputFSM> _input_fsm;
    Shared<MatchClientWaitSpawn> _wait_spawn;
    int _last_req_id = 1;
};

}  // namespace tarnhold
