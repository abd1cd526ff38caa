// A small match inside a screen that shows a card at work: a recorded clip, or a free field for two.

#include "core/constants/Const.h"
#include "match/client/states/State_RunBattle_Replay.h"
#include "match/client/states/States.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/widgets/Transitions.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {
namespace {

// ---- the two sides

class PreviewStart : public MatchClientStateBehaviourBase {
    // Builds the start message that a server would otherwise send and passes it on as the event of
    // the next state. Nothing goes over a link, and no bot files are fetched.
    void update() override {
        std::vector<Shared<MatchStartMember>> members;
        for (const int team : {0, 1}) {
            const auto& member = members.emplace_back(makeShared<MatchStartMember>());
            member->user_data = makeShared<BattleUserData>();
            // Each side has one member, so the member id and the team are the same number, 0 or 1.
            member->user_data->member_id = member->user_data->team_type = team;
            for (const int ref_id : deck()) member->array_deck.push_back(makeShared<BattleCardItem>(ref_id, 1, 0));
            // Comes last, so a subclass finds user_data in place and may overwrite what was set
            // above.
            describe(*member);
        }
        changeState(StateType::create_logic_match_room,
                    packet(TcpMessageID::MatchStart, {{"map_id", mapID()}, {"array_member", Value::of(members)}}));
    }

    virtual int mapID() const = 0;
    virtual std::vector<int> deck() const = 0;
    virtual void describe(MatchStartMember& member) const {}
};

// A clip may play any card.
class State_PreparePreviewScene : public FlowState<StateType::prepare_preview_scene, PreviewStart> {
    // The recorded log must be among the parameters, as it is dereferenced unchecked.
    int mapID() const override { return createParam().get(Param::match_log_for_replay)->map_id; }

    std::vector<int> deck() const override {
        std::vector<int> ids;
        for (const auto& [id, actor] : allRows<RefActor>()) ids.push_back(id);
        return ids;
    }
};

class State_StartCardPreview : public FlowState<StateType::start_card_preview, PreviewStart> {
    int mapID() const override { return 11; }

    std::vector<int> deck() const override {
        // These lead the deck in this order and skip the tests below.
        constexpr int first[] = {Const::ActorID_Hero_Jaenne, Const::ActorID_TownHall, Const::ActorID_Mine,
                                 Const::ActorID_Camp, Const::ActorID_Spell_Seer};
        std::vector<int> ids(std::begin(first), std::end(first));
        // A card from the list above is counted once in it and so is not added again.
        for (const auto& [id, actor] : allRows<RefActor>())
            if (actor->isReleased() && actor->type != Const::ActorType_Hero && !actor->logic_actor.empty() &&
                !std::ranges::count(first, id))
                ids.push_back(id);
        return ids;
    }

    void describe(MatchStartMember& member) const override {
        member.client_id = 1;
        member.bot_id = 5;
        member.user_data->castle_level = member.user_data->rank = member.user_data->league_id = 1;
    }
};

// ---- running

// While any preview holds it, the cards of all rarities start at level 1.
class LevelOneCards {
public:
    // The weak pointer lets all previews share one holder without keeping it alive. If a second
    // preview opens while the first runs, it gets the same object, and the levels return only when
    // both have let go. A second holder would save the ones as the real levels.
    static std::shared_ptr<LevelOneCards> hold() {
        static std::weak_ptr<LevelOneCards> held;
        auto levels = held.lock();
        if (!levels) held = levels = std::make_shared<LevelOneCards>();
        return levels;
    }
    // Members are initialised before this body runs, so _real_levels already has the old values
    // when they are overwritten.
    LevelOneCards() { RefActorLevelConfig::Card_Start_Level.fill(1); }
    ~LevelOneCards() { RefActorLevelConfig::Card_Start_Level = _real_levels; }

private:
    const decltype(RefActorLevelConfig::Card_Start_Level) _real_levels = RefActorLevelConfig::Card_Start_Level;
};

class PreviewRun : public State_RunBattle_Replay {
public:
    // The levels stay held after this state is left, until the client is deleted.
    void onEnter(State, Event) override {
        getClient().start();
        _levels = LevelOneCards::hold();
    }
    // Every state is told of the deletion, so the hold ends even if another state is current by
    // then. In a state that was never entered the pointer is already null.
    void onClientDeleted() override { _levels = nullptr; }

private:
    std::shared_ptr<LevelOneCards> _levels;
};

class State_RunBattle_CardPreview : public FlowState<StateType::run_battle_card_preview, PreviewRun> {};

// The fade board uncovers the clip at its start, and covers its last two seconds.
class State_RunBattle_Replay_Preview : public FlowState<StateType::run_battle_replay_preview, PreviewRun> {
    static constexpr int opening_frames = 10, closing_frames = 20;
    static constexpr float fade_seconds = 1.5f;

    void onEnter(State prev_state, Event event) override {
        // The override replaces the inherited version, so without this call the client would not
        // start and the levels would not be held.
        PreviewRun::onEnter(prev_state, event);
        const auto field = getClient().getField();
        field->node()->setActive(true);
        field->getOverlay()->hideZoomButtons();
    }

    void updateFixed() override {
        // The step comes first, so the frame read below is the one just reached.
        PreviewRun::updateFixed();
        const auto board = createParam().get(Param::fadeinout_object);
        if (!board) return;
        const int frame = syncWorker().getFrame();
        // The frame is tested before the exchange, so the flag is set only when the fade really
        // starts. A clip first seen beyond frame 10 gets no opening fade.
        if (frame <= opening_frames && !std::exchange(is_start_fadeout, true)) board->StartFadeOut(fade_seconds);
        // With 300 reserved frames, the board starts to cover the clip at frame 280. Twenty frames
        // last two seconds, so a fade of 1.5 seconds is done before the end.
        if (syncWorker().getReservedFrame() - frame <= closing_frames && !std::exchange(is_start_fadein, true))
            board->StartFadeIn(fade_seconds);
    }

    // Neither flag is cleared again, so each fade starts at most once for this state object.
    bool is_start_fadeout = false;
    bool is_start_fadein = false;
};

class State_EndCardPreview : public FlowState<StateType::end_card_preview> {
    void onEnter(State, Event) override {
        // For a client that is no preview, entering this state does nothing.
        if (getClient().isPreview()) getClient().deleteAtNextFrame();
    }
};

}  // namespace

void createPreviewStates(MatchClientFSM& fsm) {
    // PreviewStart and PreviewRun are only bases and have no StateType, so they are not created
    // here.
    fsm.createStates<State_PreparePreviewScene, State_StartCardPreview, State_RunBattle_CardPreview,
                     State_RunBattle_Replay_Preview, State_EndCardPreview>();
}

}  // namespace tarnhold
