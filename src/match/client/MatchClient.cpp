/*
 * Runs one match on the screen, from its creation to its removal. init() makes the state machine
 * and the helpers, bindLogicMatchRoom() attaches the simulation and builds the field, and start()
 * sets both room and input going. From then on onFrame() drives the connection and the states,
 * while onFixedStep() passes fixed steps to the current state. The questions about teams, members
 * and match type are answered by the room, so they need it bound. Whichever way the match ends,
 * release() does the cleaning up once.
 */
#include "match/client/MatchClient.h"

#include "app/sound/SoundControl.h"
#include "assets/data/ResourcesCache.h"
#include "core/constants/GameConst.h"
#include "core/time/FrameTime.h"
#include "engine/device/Device.h"
#include "engine/loop/Clocks.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/flow/MatchClientFSM.h"
#include "match/client/flow/MatchTcpClient.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/client/input/MatchClientInputModule.h"
#include "match/client/input/MatchClient_EventRecorder.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

namespace Param = MatchClientConst::Param;

MatchClient::MatchClient() = default;
MatchClient::~MatchClient() = default;

// ---- life

void MatchClient::init(MatchParams create_param, Shared<MatchClientFogCache> fog_cache) {
    _create_param = std::move(create_param);
    _fog_cache = std::move(fog_cache);
    _fsm = MatchClientFSM::create(*this);
    // This is called before the helpers below exist, so code that it runs at once must not use
    // them.
    _fsm->changeState(_create_param.get(Param::start_state_type));

    _input_module = MatchClientInputModule::create(*this);
    _card_helper = MatchClientCardHelper::create(*this);
    _actor_factory = MatchClientActorFactory::create(this);
    // The event maker and the recorder are optional, so later uses have to test for them.
    if (_create_param.get(Param::has_player_event_maker)) _play_event_maker = MatchClient_PlayEventMaker::create(*this);
    if (_create_param.get(Param::has_player_event_recorder)) _event_recorder = MatchClient_EventRecorder::create(*this);

    SoundControl::PrepareUIIngameSound();
    SoundControl::PrepareCommonBattleSound();
}

void MatchClient::bindLogicMatchRoom(Shared<LogicMatchRoom> room) {
    // The room must be set first: the team, the field and the registration below all depend on it.
    _logic_match_room = std::move(room);
    // The view is mirrored for a player of any team but 0. This is settled before the field is
    // made, since the field is given this client in its init().
    _is_mirror = getPlayerTeamType() != 0;
    createField();
    registerUIEvent(LogicEventConst::Brain::custom_play_event,
                    [this](const Shared<LogicEvent>& event) { onCustomPlayEvent(event); });
}

void MatchClient::createField() {
    const auto source = ResourcesCache::Load<engine::Node>("MatchField/MatchClientField");
    // The loaded node is just a pattern; the match works on a copy of it under the given root.
    const auto made = engine::copy(source, _create_param.get(Param::field_root));
    made->setActive(true);
    _field = made->get<MatchClientField>();
    _field->init(this);
}

// Needs init() and bindLogicMatchRoom() before it. The room starts its game before input and
// recorder begin.
void MatchClient::start() {
    engine::deviceSettings().multi_touch = true;
    _logic_match_room->startGame();
    _input_module->start();
    if (_event_recorder) _event_recorder->start();
}

void MatchClient::onFixedStep() {
    if (const auto state = _fsm->getCurrentState()) state->updateFixed();
}

void MatchClient::onFrame() {
    // A requested deletion waits for the start of a frame, so it doesn't happen in the middle of
    // the states' work.
    if (_will_delete_next_update) return delete_();
    if (const auto link = _tcp_client) link->update();
    // Tested after the connection's update, so that a match deleted during it doesn't run its
    // states once more.
    if (!_deleted) _fsm->run();
}

// A second call does nothing. The node is destroyed last; as release() has set _deleted by then,
// onDestroyed() doesn't release again.
void MatchClient::delete_() {
    if (_deleted) return;
    release();
    MatchClientActor::clearSoundSets();
    SoundControl::RemoveAllSoundGroup();
    if (returnsToLobbyUnseen()) SoundControl::PrepareUIOutgameSound();
    TimeScaleControl::reset();
    destroy(node());
}

// After a battle the screen of its result brings the lobby back, sounds and all.
bool MatchClient::returnsToLobbyUnseen() const {
    // Without a room this is false, and the return below then stops at its first test, before
    // isPreview() would read the room.
    const bool has_begun =
        _logic_match_room && _logic_match_room->getMatchStatus() != LogicMatchConst::RoomStatus::create;
    return !has_begun || isPreview() || getStateType() == StateType::error ||
           getStateType() == StateType::error_goback_to_castle;
}

void MatchClient::onDestroyed() {
    // Reached without delete_() when something else destroys the node. Then just the match's own
    // parts are released; sounds and time scale are left as they are.
    if (!_deleted) release();
}

void MatchClient::release() {
    // Set before the rest, so that a delete_() called during the cleanup returns at once.
    _deleted = true;
    // The tests for null here and below let a match be released that was not fully set up.
    if (_fsm) _fsm->end();
    deleteTcpClient();
    if (_play_event_maker) guarded("end of the input", [this] { _play_event_maker->stop(); });
    guarded("end of the field", [this] { deleteField(); });
}

void MatchClient::deleteTcpClient() {
    // The object itself is kept, so onFrame() goes on updating it after the disconnect.
    if (_tcp_client) _tcp_client->disconnect();
}

void MatchClient::deleteField() {
    if (!_field) return;
    // The overlay must let go of the match while the field still exists. Clearing _field
    // afterwards makes a second call harmless.
    if (const auto overlay = _field->getOverlay()) overlay->ClearMatchClientInfo();
    _field->delete_();
    _field = nullptr;
}

// ---- for screens

void MatchClient::cancelMatch() {
    // The connection is closed before the state changes.
    deleteTcpClient();
    _fsm->changeState(StateType::cancel_match);
}

void MatchClient::stopWatching() {
    _fsm->changeState(StateType::error_goback_to_castle);
}

void MatchClient::cancelRoom(int state_type, int server_id, std::int64_t match_id) {
    MatchParams room;
    room.put(Param::server_id, server_id);
    room.put(Param::match_id, match_id);
    // The new state gets the server and the match through its own parameters; those from init()
    // are unchanged.
    _fsm->changeStateWith(state_type, std::move(room));
}

void MatchClient::registerUIEvent(int type, const LogicEventHandler& callback) {
    // The callback goes to each brain of the bound room, so an event that several brains send
    // arrives once from each.
    for (const auto& brain : _logic_match_room->getBrains()) brain->getEventBridge().register_(type, callback);
}

void MatchClient::OnFadeIn_Coop(const Shared<LogicEvent>& event) {
    _field->StartFadeIn(LogicEvent::getValue<float>(event));
}

void MatchClient::OnFadeOut_Coop(const Shared<LogicEvent>& event) {
    _field->StartFadeOut(LogicEvent::getValue<float>(event));
}

void MatchClient::onCustomPlayEvent(const Shared<LogicEvent>& event) {
    // The event must carry a shared PlayEvent, as it is read without a test.
    const PlayEvent& play_event = *LogicEvent::getValue<Shared<PlayEvent>>(event);
    if (play_event.type == SyncConst::Event_Camera_Work) processCustomEventCameraWork(play_event);
}

// A clip lets the view follow an actor, named by team and card, to its end.
void MatchClient::processCustomEventCameraWork(const PlayEvent& event) {
    constexpr float zoom = 1.3f, y_offset = -160;

    std::vector<LogicActor*> actors;
    // For this kind of event member_id holds a team and param_i the card's id.
    _logic_match_room->getField().getActorListByRefID(Const::TeamType{event.member_id}, event.param_i, actors);
    if (actors.empty()) return;
    // If several actors match, the first in the list is followed. One without a visual leaves the
    // camera where it is.
    const auto visual = _field->getClientActor(Ptr<LogicActor>(actors.front()));
    if (!visual) return;
    // Whole seconds: at 30 frames a second, 100 reserved frames give 3, and fewer than 30 give 0.
    const int seconds = _logic_match_room->getSyncWorker().getReservedFrame() / FrameTime::per_second;
    _field->getOverlay()->MoveToTargetZoomInWithoutZoomOut(visual, zoom, static_cast<float>(seconds), true, true, 0,
                                                           y_offset);
}

// ---- questions

int MatchClient::getStateType() const {
    const auto state = _fsm->getCurrentState();
    // 0 stands for no current state.
    return state ? state->getType() : 0;
}

const LogicMatchRoomCreateInfo& MatchClient::getCreateInfo() const {
    return _logic_match_room->getCreateInfo();
}

Const::MatchType MatchClient::getMatchType() const {
    return _logic_match_room->getMatchType();
}

bool MatchClient::isPreview() const {
    return getMatchType() == GameConst::MatchType::card_preview || getMatchType() == GameConst::MatchType::preview;
}

int MatchClient::getPlayerMemberID() const {
    // The client's id comes from the creation parameters, but the room's create info turns it into
    // a member.
    return getCreateInfo().getMemberIDFromClientID(_create_param.get(Param::client_id));
}

Const::TeamType MatchClient::getPlayerTeamType() const {
    return getCreateInfo().getTeamTypeFromClientID(_create_param.get(Param::client_id));
}

Const::TeamType MatchClient::getOpponentTeamType() const {
    return _logic_match_room->getOpponentTeamType(getPlayerTeamType());
}

LogicMatchBrain& MatchClient::getPlayerBrain() const {
    // Looked up by member, not by team, as a team may have several members.
    return _logic_match_room->getBrain(getPlayerMemberID());
}

}  // namespace tarnhold
