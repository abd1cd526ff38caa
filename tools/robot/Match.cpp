/*
 * Plays a match on the client against the battle server, from its beginning back to the lobby. A
 * constructor begins a match or takes over one already begun, and returns only when cards can be
 * played. Then playOn lets a scripted player act, or the touch methods play by hand, until end
 * gives up and leaves. The touch methods share _finger, the last point touched, so moveTo and lift
 * need a hold or holdField before them.
 */
#include "robot/Match.h"

#include "balance/ScriptedPlayer.h"
#include "core/constants/Const.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/visuals/field/MatchClientField.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefActor.h"
#include "robot/OtherPlayer.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "support/BrainState.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold::robot {
namespace {

constexpr bool as_mouse = true;  // on a desktop the field listens to nothing else

// Turns a request with a callback into a plain call that returns whether the answer was a success.
// The callback writes to a local, so the wait has to finish before the function returns.
template <class Request, class... Arguments>
bool askServer(Robot& robot, Request request, Arguments... arguments) {
    std::optional<bool> succeeded;
    request(arguments..., [&](const MsgPackMessage& answer) { succeeded = userData().PostProcess(answer); });
    robot.waitFor("an answer", [&] { return succeeded.has_value(); });
    return *succeeded;
}

}  // namespace

Match::Match(Robot& robot, int match_type, Seat seat) : _robot(robot) {
    const bool upper = seat == Seat::upper;
    // For the upper seat the limit keeps the AI out for good, as another player is to take the
    // other side; otherwise the AI comes after 5 frames.
    robot.servers().run([&] { robot.servers().battle().settings().frames_until_ai = upper ? INT32_MAX : 5; });
    // The other player has to be seated before this one begins. The upper seat is for ranked
    // matches, so match_type is ignored with it.
    if (upper) OtherPlayer::seatPresent(robot);
    _client = begin(upper ? GameConst::MatchType::ranked : match_type);
    waitForBattle();
}

Match::Match(Robot& robot, Ref<MatchClient> begun) : _robot(robot), _client(begun) {
    waitForBattle();
}

void Match::waitForBattle() {
    _robot.waitFor(
        "the battle",
        [this] {
            // The connection alone isn't enough: the first frames must have run and the hand must
            // be unlocked, or early taps on cards would be lost.
            return _client->getStateType() == StateType::run_battle_tcp_networked && room().getFrame() > 10 &&
                   !hand().getUpdateLockDeckState();
        },
        120);
}

Ref<MatchClient> Match::begin(int match_type) {
    using namespace GameConst::MatchType;
    constexpr int plain_map = 11;
    MatchClientFactory& factory = *MatchClientFactory::getSingleton();
    const int hero = userData().game_data()->hero;
    // Set before the factory is called, as the client is created for this type.
    MatchClient::prepare_match_type = match_type;
    switch (match_type) {
        case ranked:
            return factory.create1v1(hero);
        case training:
            return factory.createTraining(plain_map, hero, hero, 1, 0);
        case tutorial:
            return factory.createTutorialMatch();
        case single_mode:
            return factory.createSingleModeNew(hero, 1, 2);
        case co_op_pve:
            return factory.createCoopPve(hero, 1);
        case challenge:
            // After the beginning, choice 1 is sent again and again until the server declines it;
            // only then are the selections done and the match can be created.
            askServer(_robot, HttpClient::ChallengeMode_Begin);
            while (askServer(_robot, HttpClient::ChallengeMode_Selection, 1)) continue;
            return factory.createChallengeMode(hero);
        case arena:
            askServer(_robot, HttpClient::Arena_Enter, 0);
            askServer(_robot, HttpClient::Arena_Change_Status, GameConst::ArenaMatch::Status::main);
            return factory.createArenaBattle();
        case guild_raid:
            return factory.createGuildHuntingMode(hero, 1, 1);  // for a member of a guild that hunts
    }
    // Nothing is returned after this, so fail has to leave by throwing.
    _robot.fail("the robot can't begin a match of type " + std::to_string(match_type));
}

void Match::playOn(double seconds) {
    constexpr double frame = 1.0 / 30;
    balance::ScriptedPlayer player(room(), brain().getMemberID(), 1);
    for (int last = -1; seconds > 0 && room().getMatchStatus() == LogicMatchConst::RoomStatus::start;
         seconds -= frame) {
        // Drawing runs at 30 frames a second and the match at ten, so the player acts only when
        // the match frame has changed. Two seconds are 60 drawn frames but about 20 acts. Starting
        // last at -1 makes the first round act.
        if (std::exchange(last, room().getFrame()) != room().getFrame()) player.act();
        _robot.frame(frame);
    }
}

// Stops at the result, with time for its screen to come up; end goes on from there to the lobby.
void Match::surrender() {
    _client->getPlayEventMaker()->sendSurrender();
    _robot.waitFor("the result", [this] { return _client->getStateType() == StateType::match_end_second_ack; }, 120);
    _robot.wait(5);
}

void Match::end() {
    surrender();
    _robot.tap(UINewMatchOver::instance()->btn_confirm);
    // The reference turns null once the client is destroyed. From then on this object has no match
    // left, so its other methods must not be called.
    _robot.waitFor("the lobby", [this] { return !_client && UIMain::isShown() && !UISearchOpponent::isShown(); });
    _robot.settle();
    _robot.closeGreetings();
}

// Gives the first brain of the other team, which in a team match is just one of several.
LogicMatchBrain& Match::opponent() const {
    return *room().getBrains(_client->getOpponentTeamType()).at(0);
}

// ---- by touch

Match::Slot Match::unlock(int card_id) {
    const auto board = UIUnlockBoard::instance();
    // unlockUnit arrives with the board open, where another tap on the slot isn't wanted.
    if (!board->isOpen()) _robot.tap(hand().getFirstEmptySlot()->GetHitObject());
    _robot.tap(board->FindItemSlot(card_id));
    _robot.tap(board->btn_unlock);
    _robot.waitFor("the card in the hand", [=] { return hand().getSlotIndex(card_id) >= 0; });
    return hand().getDeckItemFromRefID(card_id);
}

// Settles on the first unused unit of the board and waits for its mana, without looking for a
// cheaper one. The card is returned only when it can be played. The hand needs an empty slot.
Match::Slot Match::unlockUnit() {
    const auto board = UIUnlockBoard::instance();
    _robot.tap(hand().getFirstEmptySlot()->GetHitObject());
    for (const auto& item : Robot::all<UIUnlockBoard_CardItem>(board)) {
        if (item->is_used() || item->item()->ref_data()->type != Const::ActorType_Character) continue;
        _robot.waitFor("mana", [&] { return brain().getMana().toInt() >= item->item()->ref_data()->unlock_cost; }, 60);
        const Slot slot = unlock(item->item()->ref_id);
        // A board that stays open would lie over the field that the card is dragged to.
        if (board->isOpen()) _robot.tap(board->btn_close);
        _robot.waitFor("the card", [=] { return slot->state() == UICardDeck_ItemBase::State_Available; }, 90);
        return slot;
    }
    _robot.fail("the board offers no unit");
}

void Match::play(Slot slot, IntVector2 cell) {
    hold(slot->GetHitObject());
    moveTo(cell);
    lift();
    // Ten more match frames, about a second, give the command time to take effect before the
    // caller goes on.
    const int sent = room().getFrame();
    _robot.waitFor("the command", [=, this] { return room().getFrame() > sent + 10; });
}

// Remembers where the finger went down, which needn't be the node's middle if that is covered.
void Match::hold(Ref<Node> node) {
    const std::optional<Float2> point = reachablePoint(node);
    if (!point) _robot.fail("no finger reaches " + pathOf(node));
    engine::input().touch(0, _finger = *point, engine::TouchPhase::began, as_mouse);
    _robot.wait(0.2);
}

void Match::holdField(IntVector2 cell) {
    engine::input().touch(0, _finger = onScreen(cell), engine::TouchPhase::began, as_mouse);
    _robot.wait(0.2);
}

void Match::moveTo(IntVector2 cell) {
    constexpr int moves = 6;
    // The start is copied, because _finger changes with each step; 60 pixels become six moves of
    // 10.
    const Float2 from = _finger, to = onScreen(cell);
    for (int move = 1; move <= moves; ++move) {
        engine::input().touch(0, _finger = lerp(from, to, static_cast<float>(move) / moves), engine::TouchPhase::moved,
                              as_mouse);
        _robot.frame();
    }
    _robot.frame();
}

void Match::lift() {
    engine::input().touch(0, _finger, engine::TouchPhase::ended, as_mouse);
    _robot.wait(0.2);
}

// Cells are counted as this player sees them, while positions are measured from the middle of the
// field. With cells of size 1 on a field 24 wide, column 12 lies at 12.5 - 12 = 0.5. In the
// mirrored seat both signs flip.
Vector2 Match::positionOf(IntVector2 cell) const {
    const Vector2 size = room().getField().getMeasurement().grid_size;
    const Vector2 seen = Vector2(size.x * IntFloat(cell.x + 0.5), size.y * IntFloat(cell.y + 0.5)) -
                         room().getField().getSize() * IntFloat::half;
    return _client->isMirror() ? -seen : seen;
}

// Goes from the match's position to the field's visual one, then to the world and to screen
// pixels, so touches follow the camera and the mirroring.
Float2 Match::onScreen(IntVector2 cell) const {
    const Float2 shown = _client->getField()->toVisualPosition(positionOf(cell));
    return engine::toScreen(_client->getField()->field_rt->toWorld({shown.x, shown.y, 0}));
}

// ---- on this client alone

void Match::setMana(int mana) {
    support::BrainState::mana(brain()) = IntFloat::fromInt(mana);
    // Raised along with the mana, so that the change shows in the revision too.
    ++support::BrainState::revision(brain());
    _robot.frame();
}

Ptr<LogicActor> Match::place(LogicMatchBrain& owner, int card_id, IntVector2 cell) {
    const auto card = makeShared<LogicMatchCard>(&owner.getCardDeck(), -1, card_id);
    // Units take a position, which positionOf has already turned for the upper seat.
    if (!card->isBuilding()) return owner.SpawnCard(card, positionOf(cell));
    // these are told their cell, counted from the other corner in the upper seat
    const LogicDominationData& cells = room().getDominationData();
    // With 24 columns, column 0 becomes 23 and column 5 becomes 18.
    if (_client->isMirror()) cell = {cells.size_x().toInt() - 1 - cell.x, cells.size_y().toInt() - 1 - cell.y};
    return owner.SpawnCard(card, Vector2::fromInts(cell.x, cell.y));
}

}  // namespace tarnhold::robot
