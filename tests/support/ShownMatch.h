/*
 * Runs a headless match on the real tables and, if wanted, binds a client to it that shows the
 * field. stepRoom() advances the logic and frame() the picture; step() joins the two in a fixed
 * ratio. The room can also run without a client, so a test can compare the hashes of a shown and a
 * hidden match. The Stage is held by reference and must outlive each match made on it.
 */
#pragma once

#include "balance/HeadlessMatch.h"
#include "balance/ScriptedPlayer.h"
#include "core/math/Random.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/picture/Screen.h"
#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/MatchClient.h"
#include "match/client/RegisterTypes.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFog.h"
#include "match/visuals/fog/MatchClientFogCache.h"
#include "support/InstalledGame.h"
#include "support/SourceFolder.h"
#include "support/World.h"
#include "ui/framework/RegisterTypes.h"

namespace tarnhold::support {

// The installed game with its tables, on a screen of 540 x 960.
struct Stage {
    Stage() {
        // A static, so the tables are loaded by the first Stage of the process and kept for later
        // ones.
        [[maybe_unused]] static const bool loaded = (balance::loadTables(sourceFile("data")), true);
        ui_framework::registerTypes();
        match_client::registerTypes();
        Const::Init();
        engine::setScreenSize(540, 960);
    }

    World world;
    InstalledGame game;
    Shared<MatchClientFogCache> fog_cache = MatchClientFogCache::create();
};

// A match of the real tables with its field but without the flow: the test makes its steps.
class ShownMatch {
public:
    // The seat is a member's index from 0, while client ids count from 1: seat 0 is client 1.
    // Without shown there is no client, and field(), visualOf(), frame() and waitForFog() must not
    // be called.
    struct Setup {
        int seat = 0;
        int map_id = 10;
        bool shown = true;
        std::vector<int> deck0{1000, 100, 101, 102, 104, 214, 302, 401, 10};
        std::vector<int> deck1{1001, 103, 106, 108, 203, 304, 303, 403, 11};
    };

    ShownMatch(Stage& stage, const Setup& setup)
        : _stage(stage),
          _match(7, setup.map_id, setup.deck0, setup.deck1, 5,
                 {.prepare = [&](LogicMatchRoomCreateInfo& info) { info.setClientID(setup.seat + 1); }}) {
        // The client is bound before the game starts, so it is already there for whatever the
        // start brings about.
        if (setup.shown) show(setup.seat);
        room().startGame();
    }
    ~ShownMatch() {
        // The client goes before the node that it was given as its field root; the room is a
        // member and outlives both.
        if (_client) _client->delete_();
        destroy(_root);
    }

    LogicMatchRoom& room() { return *_match.room; }
    MatchClientField& field() { return *_client->getField(); }
    Ref<MatchClientActor> visualOf(const Ptr<LogicActor>& actor) { return field().getClientActor(actor); }

    // Call it once: each call adds another pair of players.
    void letBothPlay() {
        for (const int member : {0, 1}) _players.emplace_back(room(), member, member + 1);
    }

    // Past all rules of cards. Buildings are placed by cell.
    Ptr<LogicActor> spawn(int ref_id, int member, int x, int y) {
        LogicMatchBrain& brain = room().getBrain(member);
        return brain.SpawnCard(makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, ref_id), Vector2::fromInts(x, y));
    }

    void stepRoom() {
        // where a card lands exactly is the issuer's own draw; the room must need none
        Random::seed(static_cast<std::uint64_t>(room().getFrame()));
        for (balance::ScriptedPlayer& player : _players) player.act();
        // Only a shown match seeds again, at frame 50 with 100050 instead of 50. If the room drew
        // from Random, its state would then differ from that of a hidden match.
        if (_client) Random::seed(static_cast<std::uint64_t>(room().getFrame()) + 100'000);
        room().doStep();
        // Follows the room's step, so the field sees the state that the step has just made.
        if (_client) field().updateFixed();
    }

    void frame(double seconds) {
        field().update();
        _stage.world.step(seconds);
    }

    // Logic frames, each with so many rendered ones.
    void step(int steps = 1, int frames = 2) {
        for (int i = 0; i < steps; ++i) {
            stepRoom();
            // The rendered frames share a tenth of a second: two of them last 0.05 each. With
            // none, or without a client, only the logic moves.
            for (int j = 0; _client && j < frames; ++j) frame(0.1 / frames);
        }
    }

    void waitForFog() {
        // A build that is already running may have begun with older data, so it is waited for
        // first; the forced one after it is the one that counts.
        _stage.world.waitFor([&] { return !field().getFog()->isBuilding(); });
        field().getFog()->forceUpdateFogData();
        _stage.world.waitFor([&] { return !field().getFog()->isBuilding(); });
    }

    // Covers the room only, nothing of the client, so shown and hidden matches can be compared.
    std::uint64_t hash() {
        StateHash hash;
        room().hashState(hash);
        return hash.value();
    }

private:
    void show(int seat) {
        _root = Node::make("field_root");
        _root->setSize(engine::least_canvas);
        MatchParams param;
        param.put(MatchClientConst::Param::client_id, seat + 1);
        param.put(MatchClientConst::Param::field_root, _root);
        _client = Node::make("MatchClient")->add<MatchClient>();
        // Stays disabled, as stepRoom() and frame() update its field by hand.
        _client->setEnabled(false);
        _client->init(std::move(param), _stage.fog_cache);
        _client->bindLogicMatchRoom(_match.room);
        InstalledGame::settle();
        field().node()->setActive(true);
    }

    Stage& _stage;
    balance::HeadlessMatch _match;
    std::vector<balance::ScriptedPlayer> _players;
    Ref<Node> _root;
    Ref<MatchClient> _client;
};

}  // namespace tarnhold::support
