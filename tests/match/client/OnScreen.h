/*
 * Runs match clients in a test scene against battle servers that the test can reach into, and
 * notes what the clients tell their screens. A test creates clients through the factory and then
 * waits with until(), whose frame() steps the world, paces the server and lets scripted sides act.
 * Calls such as reaches(), runTo() and desert() are built on that wait, while touches step the
 * world directly. The screen callbacks write plain fields that a test reads afterwards. The second
 * fixture adds an opponent in the same scene and switches sessions to bring both into one match.
 */
#pragma once

#include <list>
#include <set>
#include <thread>

#include "app/sound/SoundControl.h"
#include "balance/ScriptedPlayer.h"
#include "engine/device/Device.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "match/StateHash.h"
#include "match/client/BattleHud.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/MatchScreens.h"
#include "match/client/RegisterTypes.h"
#include "match/client/files/AIDataFileManager.h"
#include "match/client/input/MatchClientInputFSM.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/nav/native/HWNative.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/field/MatchClientFieldData.h"
#include "net/wire/TcpMessageFactory.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/text/StringManager.h"
#include "support/InstalledGame.h"
#include "support/LoggedIn.h"
#include "support/SlowRoad.h"
#include "ui/framework/RegisterTypes.h"
#include "ui/framework/popups/UIPopupRoot.h"

namespace tarnhold {

// A player with the whole match client, and the servers at ten times their speed. The test stands in for the screens:
// they note what they are told, and the hand is one touchable card at the foot of the screen.
struct OnScreen : support::LoggedIn, MatchScreens, BattleHud {
    using Client = engine::Ref<MatchClient>;
    static constexpr double frame_seconds = 0.01;
    static constexpr int hero = Const::ActorID_Hero_Jaenne, plain_map = 11;

    // Types are registered before the game is put in place, and the field data node exists before
    // the factory starts. The screens are set here too, so clients made later find this fixture as
    // their listener.
    OnScreen() {
        ui_framework::registerTypes();
        match_client::registerTypes();
        game.emplace();
        HWNative::context::init();
        Const::Init();
        TcpMessageFactory::Init();
        AIDataFileManager::initSingleton();
        engine::device().mobile = true;
        setMatchScreens(this);
        setBattleHud(this);

        const auto data = engine::Node::make("field data")->add<MatchClientFieldData>();
        data->logic_field = engine::Node::make("logic_field", data->node());
        data->logic_field->setSize({700, 945});
        MatchClientFactory::initSingleton(field_root);
        hand->setSize({400, 80});
        hand->setPosition({0, -360, 0});
        hand->add<engine::Image>();
        battleSettings([](server::BattleSettings& battle) {
            battle.frame_seconds = frame_seconds;
            battle.frames_until_ai = 5;
        });
    }

    // Clients go first, inactive ones included, and one step lets their removal take place while
    // the screens are still set. Clearing the screens earlier would leave living clients without a
    // listener. The device settings are global, so they are put back for the next test.
    ~OnScreen() override {
        for (const Client& client : engine::sceneTop().below<MatchClient>(engine::Inactive::count)) client->delete_();
        world.step();
        setMatchScreens(nullptr);
        setBattleHud(nullptr);
        engine::device().mobile = false;
        engine::deviceSettings().multi_touch = true;
    }

    static MatchClientFactory& factory() { return *MatchClientFactory::getSingleton(); }
    void battleSettings(const std::function<void(server::BattleSettings&)>& change) {
        servers.run([&] { change(servers.battle().settings()); });
    }
    // With the count at INT32_MAX, no AI takes the empty place while the first player waits for
    // the second. It replaces the 5 frames set in the constructor.
    void waitForPlayers() {
        battleSettings([](server::BattleSettings& battle) { battle.frames_until_ai = INT32_MAX; });
    }
    void goBy(const support::SlowRoad& road) {
        battleSettings([&](server::BattleSettings& battle) { battle.public_port = road.port(); });
    }
    // Writes the league into the player's row on the server, with the group taken from the
    // reference table, so the league must exist there. The client learns of it only through the
    // fetchNews() at the end.
    void reachLeague(int league) {
        arrange([&](server::Dealing& dealing) {
            server::SyncRow& row = dealing.player.rows.row("/user/league");
            const auto& ref = *dealing.server.rows<RefLeague>().at(league);
            row.set("total_season_max_point", 250);
            row.set("cur_league_group_id", ref.group_id);
            for (const char* column : {"cur_league_ref_id", "total_season_max_league_ref_id"}) row.set(column, league);
        });
        fetchNews();
    }

    // ---- time

    // Frames until it holds; false after a minute. While somebody waits for a server, little game time passes.
    bool until(const std::function<bool()>& holds) {
        // The limit is real time, not game time. The condition is tested before the clock, so one
        // that already holds costs no frame, and one that comes true in the last frame still
        // counts.
        const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!holds()) {
            if (std::chrono::steady_clock::now() > limit) return false;
            frame();
        }
        return true;
    }
    // One round of the test loop: look at the active clients, set the server's pace, let the
    // scripts act, then step the world. The step is long (0.05) when some client can advance or
    // its room has ended, otherwise short (0.002) after a real millisecond of sleep, which gives
    // the servers time to answer.
    void frame() {
        bool runs = false;
        int behind = 0;  // the frames that the server has confirmed
        for (const Client& client : engine::sceneTop().below<MatchClient>(engine::Inactive::skip)) {
            if (!isRunning(client)) continue;
            LogicMatchRoom& room = *client->getLogicMatchRoom();
            runs = runs || room.getSyncWorker().canAdvanceFrame() ||
                   room.getMatchStatus() == LogicMatchConst::RoomStatus::end;
            // Replays have no live server to outrun them, so running states above this one don't
            // count. With frame 130 reserved and frame 100 played, a client is 30 behind.
            if (client->getStateType() <= StateType::run_battle_tcp_networked)
                behind = std::max(behind, room.getSyncWorker().getReservedFrame() - room.getFrame());
        }
        letServerWait(behind > 20);
        // A script acts once per new simulation frame: exchange() stores the present frame and
        // returns the one last acted on. If the client has not advanced, the two are equal and the
        // hand rests. Clients that are gone are passed over.
        for (Scripted& player : scripted)
            if (player.client && player.client->getStateType() == StateType::run_battle_tcp_networked &&
                std::exchange(player.frame, frameOf(player.client)) != frameOf(player.client))
                player.hand.act();
        if (!runs) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        world.step(runs ? 0.05 : 0.002);
    }
    // It goes by the real clock: on a busy machine a match would be over before its clients have got far.
    void letServerWait(bool waits) {
        // Acts only when the wish changes. The pace moves between 0.01 and 0.2 seconds a frame,
        // and only if it still has the value expected here. A pace set by somebody else, such as
        // the 0.001 of desert(), is left alone.
        if (std::exchange(server_waits, waits) == waits) return;
        battleSettings([=](server::BattleSettings& battle) {
            const double usual = frame_seconds, slow = 0.2;
            if (battle.frame_seconds == (waits ? usual : slow)) battle.frame_seconds = waits ? slow : usual;
        });
    }
    // Relies on the numeric order of the states: everything from the live battle to the replay
    // preview counts, and the reconnect windup is named separately.
    static bool isRunning(Client client) {
        const int state = client->getStateType();
        return state == StateType::windup_reconnect ||
               (state >= StateType::run_battle_tcp_networked && state <= StateType::run_battle_replay_preview);
    }
    // Gives up early if the client is deleted or falls into error, and reports -1 for a deleted
    // one. The state must match exactly and is looked at between frames, so one that comes and
    // goes within a single frame is missed.
    testing::AssertionResult reaches(Client client, int state) {
        until([&] { return !client || client->getStateType() == state || client->getStateType() == StateType::error; });
        if (client && client->getStateType() == state) return testing::AssertionSuccess();
        return testing::AssertionFailure() << "state " << (client ? client->getStateType() : -1) << "; " << boxText();
    }
    // May stop past the wanted frame, since one step can advance several. A state of error or
    // above ends the wait as well, so the expectation fails only on the time limit. The client
    // must not be deleted meanwhile.
    void runTo(Client client, int frame) {
        EXPECT_TRUE(until([&] { return frameOf(client) >= frame || client->getStateType() >= StateType::error; }));
    }
    // Gives 0 while the client has no room yet, so it can be polled from the start.
    static int frameOf(Client client) {
        return client->getLogicMatchRoom() ? client->getLogicMatchRoom()->getFrame() : 0;
    }

    // A program that ends sooner is told its result again.
    bool serverKnowsThatHeKnows() {
        return until([this] {
            bool awaited = false;
            // The flag is read as soon as run() returns, so the closure must have finished by
            // then. The same holds for the other questions put to the servers here.
            servers.run([&] {
                for (const auto& [id, room] : servers.battle().rooms())
                    awaited = awaited || room.awaits(session().user_id);
            });
            return !awaited;
        });
    }
    // Nobody but the server hears of these frames.
    void letServerRun(std::int64_t match_id, int frames) {
        // All the steps happen in one call, with no world step between, so the clients fall behind
        // by that many frames. The room must exist.
        servers.run([&] {
            for (int i = 0; i < frames; ++i) servers.battle().room(match_id)->step();
        });
    }
    // Until the server knows who has gone.
    bool isAlone(std::int64_t match_id) {
        // Counts the members marked online and wants exactly one. If both have gone, the count is
        // 0 and the wait runs to its limit.
        return until([&] {
            std::ptrdiff_t present = 0;
            servers.run([&] {
                present = std::ranges::count(servers.battle().room(match_id)->record().members, true,
                                             &server::MatchRecord::Member::online);
            });
            return present == 1;
        });
    }
    // Everybody has left it: until the server waits for them no longer.
    void desert(std::int64_t match_id) {
        const auto setFrameSeconds = [this](double seconds) {
            battleSettings([=](server::BattleSettings& battle) { battle.frame_seconds = seconds; });
        };
        // Ten times faster than the usual 0.01, so that the server's waiting time passes quickly.
        // A room that no longer exists counts as stopped.
        setFrameSeconds(0.001);
        // An EXPECT rather than an ASSERT, so that after a timeout the usual pace is still
        // restored below.
        EXPECT_TRUE(until([&] {
            bool runs = false;
            servers.run([&] {
                const server::BattleRoom* room = servers.battle().room(match_id);
                runs = room && room->running();
            });
            return !runs;
        }));
        setFrameSeconds(frame_seconds);
    }

    // ---- playing

    // From now on a script plays that side, and no touch.
    void script(Client client) {
        // The client must already have its room, which is dereferenced here. The last frame acted
        // on starts at 0, so the first move comes once the match has left frame 0.
        scripted.push_back({client, {*client->getLogicMatchRoom(), client->getPlayerMemberID(), 7}});
        client->getPlayEventMaker()->getInputFSM().stop();
    }
    // Two clients whose simulations agree at the same frame give the same value, which makes their
    // states comparable without looking inside.
    static std::uint64_t hashOf(Client client) {
        StateHash hash;
        client->getLogicMatchRoom()->hashState(hash);
        return hash.value();
    }
    static Shared<LogicMatchCard> cardOf(Client client, int ref_id) {
        return client->getPlayerBrain().getCardDeck().FindCard(ref_id);
    }

    // Where a position of the simulation is seen.
    static Float2 onScreen(Client client, Vector2 position) {
        // A mirrored client sees the field turned by half a circle: (100, 200) is shown at (-100,
        // -200).
        const Float2 shown = Float2(position) * (client->isMirror() ? -1.0f : 1.0f);
        return engine::toScreen(client->getField()->field_rt->toWorld({shown.x, shown.y, 0}));
    }
    // The half size is added in simulation coordinates, before the mirroring, so that the offset
    // is turned along with the cell.
    static Float2 onScreen(Client client, IntVector2 cell) {
        const LogicDominationData& grid = client->getLogicMatchRoom()->getDominationData();
        return onScreen(client, grid.MakeCellPos(cell) + grid.half_size());
    }
    Float2 onHand() const { return engine::toScreen(hand->worldPosition()); }
    // Two steps follow each phase, so the phases of a drag don't arrive together. They bypass
    // frame(), so scripts don't act and the server's pace isn't adjusted meanwhile.
    void finger(engine::TouchPhase phase, Float2 point, int id = 0) {
        engine::input().touch(id, point, phase);
        world.step();
        world.step();
    }
    // Out of the hand and to that point, where the finger stays.
    void carry(const Shared<LogicMatchCard>& card, Float2 point) {
        // Set before the touch begins, because findRayCastHit() answers with it when the finger
        // meets the hand. It stays set after the drag.
        in_hand = Item{.card = card};
        finger(engine::TouchPhase::began, onHand());
        finger(engine::TouchPhase::moved, point);
    }
    void drag(const Shared<LogicMatchCard>& card, Float2 point) {
        carry(card, point);
        finger(engine::TouchPhase::ended, point);
    }

    // ---- what the player is left with

    static std::string boxText() { return UIPopupRoot::newest() ? UIPopupRoot::newest()->txt_desc->text : ""; }
    // Waits for the client to be deleted, then checks what a match could leave behind: a changed
    // time scale, an open box or missing lobby sounds. The first message may use the client
    // because it still exists if the wait failed.
    testing::AssertionResult endsInTheLobby(Client client) {
        if (!until([&] { return !client; })) return testing::AssertionFailure() << "state " << client->getStateType();
        if (TimeScaleControl::product() != 1) return testing::AssertionFailure() << "time runs at another speed";
        if (UIPopupRoot::newest()) return testing::AssertionFailure() << "a box is up: " << boxText();
        if (!engine::sound().hasGroup("snd_ui_outgame.button_click_01")) return testing::AssertionFailure() << "mute";
        return testing::AssertionSuccess();
    }

    // ---- the screens

    void NewMatchClient_ShowMatchStartUI(Client client, Done done) override { Show_NewMatchClient(client, done); }
    // Normally the intro is over at once. With holds_intro set, the callback is kept in intro_end
    // and the test must call it to let the match go on.
    void Show_NewMatchClient(Client client, Done done) override {
        client->getField()->node()->setActive(true);
        holds_intro ? void(intro_end = done) : done();
    }
    void Show(Screen screen) override { shown.insert(screen); }
    void Hide(Screen screen) override { shown.erase(screen); }
    void Show_NoAnswer() override { shown.insert(Screen::UIBattleNetError); }
    // Shares its screen with the two other network notices; the flag, like the list of tries,
    // tells them apart. Hide() doesn't reset either.
    void Show_WaitReady() override {
        Show(Screen::UIBattleNetError);
        waits_for_others = true;
    }
    void Show_Reconnecting(int try_count) override {
        Show(Screen::UIBattleNetError);
        tries.push_back(try_count);
    }
    void StartShow(const Shared<TcpMapPacket>&) override { ++results; }
    void ReturnToCastle() override { Show(Screen::UIMain); }
    void StartGoBackCastleAnimation(bool, int) override { Show(Screen::UIMain); }
    void logInAgain() override { ++new_logins; }
    void onCreateRoomSuccess(Room, Client, const std::string& code, std::int64_t match_id, int server_id) override {
        opened = {code, match_id, server_id};
    }
    void onCreateRoomFail(Room, int error_code) override { refusal = error_code; }
    void onJoinRoomFail(Room, int error_code) override { refusal = error_code; }

    std::optional<Item> item_cur_selected() override { return selected; }
    // Only a ray that meets the hand's node finds a card, and the result is still empty if no card
    // was put in the hand.
    std::optional<Item> findRayCastHit(const std::vector<engine::Hit>& hits) override {
        return std::ranges::count(hits, hand, &engine::Hit::node) ? in_hand : std::nullopt;
    }
    void StartAttentionEffect(int slot) override { shaken.push_back(slot); }
    void showCardDrag(bool on) override { card_drag_shown = on; }
    void moveSkillTarget(Float2) override { skill_target_shown = true; }
    void hideSkillTarget() override { skill_target_shown = false; }

    struct Scripted {
        Client client;
        balance::ScriptedPlayer hand;
        int frame = 0;
    };
    struct OpenedRoom {
        std::string code;
        std::int64_t match_id = 0;
        int server_id = 0;
    };

    // Optional so that it can be built in the constructor's body, after the types are registered,
    // and not before it with the other members.
    std::optional<support::InstalledGame> game;
    const engine::Ref<engine::Node> field_root = engine::Node::make("match_field_root");
    const engine::Ref<engine::Node> hand = engine::Node::make("hand");
    std::list<Scripted> scripted;
    // What letServerWait() was last asked for, not the server's actual pace, which others can
    // change.
    bool server_waits = false;

    bool holds_intro = false;
    Done intro_end;
    std::set<Screen> shown;
    bool waits_for_others = false;
    std::vector<int> tries;
    int finales = 0, results = 0, new_logins = 0;
    OpenedRoom opened;
    // Shared by failed creating and failed joining; the later code overwrites the earlier one.
    int refusal = 0;
    std::optional<Item> in_hand, selected;
    std::vector<int> shaken;
    bool card_drag_shown = false, skill_target_shown = false;
};

// The player against a second client in the same scene, which a script plays.
struct TwoOnScreen : OnScreen {
    // By now the member other has already taken the session of the base's login, since members are
    // initialised before this body. The new login therefore gives the player a different account
    // from the opponent's.
    TwoOnScreen() { loginAsNewPlayer(); }

    // The one who comes first has team 0. The opponent leaves early: their rewards would go to the player's data.
    void meet(bool player_first = true) {
        const Session own = session();
        waitForPlayers();
        // Runs the newcomers in order: with player_first false, the opponent is created first. The
        // session is switched before each client is made, so each belongs to its own account.
        for (const bool is_player : {player_first, !player_first}) {
            become(is_player ? own : other);
            Client& client = is_player ? player : opponent;
            client = factory().create1v1(hero);
            // The opponent is new to the game.
            if (!is_player) client->getCreateParam().put(MatchClientConst::Param::render_fog_both_sight, true);
            // The first must be waiting for a match before the second is created, or the teams
            // could be swapped. The second need only reach login before the session is switched
            // back. A failed ASSERT leaves only meet(), so the caller has to check for it.
            ASSERT_TRUE(reaches(client, is_player == player_first ? StateType::wait_match : StateType::login));
        }
        become(own);
        ASSERT_TRUE(reaches(player, StateType::run_battle_tcp_networked));
        ASSERT_TRUE(reaches(opponent, StateType::run_battle_tcp_networked));
        // Only now, because script() needs the room of a running match.
        script(opponent);
    }
    // Counts every call, whichever client it concerns. Once the opponent has its first end
    // acknowledgement, its hash is taken while the room still exists, and the deletion waits for
    // the next frame, so the client outlives this call.
    void ApplyEndResult(const Shared<TcpMapPacket>&, bool) override {
        ++finales;
        if (!opponent || opponent->getStateType() != StateType::match_end_first_ack) return;
        opponents_hash = hashOf(opponent);
        opponent->deleteAtNextFrame();
    }

    const Session other = session();
    Client player, opponent;
    // Stays 0 until the opponent's match has ended; compare it with hashOf(player) at the end.
    std::uint64_t opponents_hash = 0;
};

}  // namespace tarnhold
