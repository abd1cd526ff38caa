#pragma once

namespace tarnhold {

class MatchClientFSM;
class MatchParams;
class MsgPackMessage;

// Each file of this folder gives the machine its states.
void createSearchStates(MatchClientFSM& fsm);
void createPreparationStates(MatchClientFSM& fsm);
void createBattleStates(MatchClientFSM& fsm);
void createReconnectStates(MatchClientFSM& fsm);
void createRoomStates(MatchClientFSM& fsm);
void createReplayStates(MatchClientFSM& fsm);
void createPreviewStates(MatchClientFSM& fsm);
void createWatchStates(MatchClientFSM& fsm);

// What StateType::connect_to_battle_server is entered with, from an answer of the game server that names a match.
MatchParams connectParamOf(const MsgPackMessage& answer);

}  // namespace tarnhold
