#pragma once

#include <initializer_list>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/Forward.h"
#include "net/wire/PlayEvent.h"

namespace tarnhold {

// Every command that enters a match goes through the maker of its brain: it checks the command against
// the brain's state and requests the play event. Refusals are result codes, 0 is success. Touch input
// and the AI derive their own.
class LogicPlayEventMaker {
public:
    virtual ~LogicPlayEventMaker() = default;
    template <class T>
    static Shared<T> create(LogicMatchBrain& owner_brain) {
        auto maker = makeShared<T>();
        maker->init(owner_brain);
        return maker;
    }

    virtual void init(LogicMatchBrain& owner_brain);
    virtual void start() {}
    virtual void doStep() {}
    // once per rendered frame, outside of the simulation
    virtual void updateRealtime() {}

    LogicMatchBrain& getOwnerBrain() const { return *_owner_brain; }

    // A request id comes back with the event.
    virtual GameConst::CheckSpawnResult::Enum spawnActor(const Shared<LogicMatchCard>& card, Vector2 field_pos,
                                                         IntVector2 cell_position, int req_id);
    // The hero's skill in that slot.
    virtual GameConst::CheckControlHeroResult::Enum controlHero(Const::HeroSkillType type, Vector2 position,
                                                                int extra_value);
    virtual GameConst::CheckUnlockCardResult::Enum unlockCard(int slot_index, const Shared<BattleCardItem>& item);
    virtual GameConst::CheckUnlockCardResult::Enum unlockCard_Random(int slot_index, int tier,
                                                                     Shared<BattleCardItem>& selected_card);
    virtual int sendEmotion(int e_type, int emotion_sub_id);
    // 1 when it was sent before
    virtual int sendSurrender();
    virtual int selectRandomSpell(int slot_index, int changed_spell_id, bool is_use);
    virtual GameConst::CheckUpgradeTownHallResult::Enum upgradeTownHall();
    virtual void customShowInform(int show_type, std::initializer_list<int> values) {}
    // GameConst::CheckAbilityResult, or what refused the spawn that belongs to the ability
    virtual int addAbility(int ability_id);
    virtual int changeCardViewIndex(int move_card_index, int target_card_index, int target_view_index);

    // Called after each of the brain's events, whether it took effect or not.
    virtual void onPlayEventSynced(const Shared<PlayEvent>& event) {}
    // Moves a wanted position to one where the card may stand; false when there is none.
    virtual bool snapToSafeDomination(const Shared<LogicMatchCard>& card, IntVector2& cell_pos, Vector2& field_pos) {
        return false;
    }

protected:
    virtual GameConst::CheckSpawnResult::Enum spawnActor_Building(const LogicMatchCard& card, Vector2 field_pos,
                                                                  IntVector2 cell_position, int req_id);
    virtual GameConst::CheckSpawnResult::Enum spawnActor_Hero(const LogicMatchCard& card, Vector2 field_pos,
                                                              IntVector2 cell_position, int req_id);
    virtual GameConst::CheckSpawnResult::Enum spawnActor_Spell(const LogicMatchCard& card, Vector2 field_pos,
                                                               IntVector2 cell_position, int req_id);
    virtual GameConst::CheckSpawnResult::Enum spawnActor_Other(const LogicMatchCard& card, Vector2 field_pos,
                                                               IntVector2 cell_position, int req_id);

    Ptr<LogicMatchBrain> _owner_brain;
    bool _send_surrender = false;
};

// Commands of a brain that no sync worker has taken yet.
class LogicPlayEventReqContainer {
public:
    explicit LogicPlayEventReqContainer(const LogicMatchBrain& owner) : _owner(owner) {}

    void add(Shared<PlayEvent> event) { _req_play_events.push_back(std::move(event)); }
    // All of them in one request; none when there are none.
    Shared<SyncReq> flush();
    void discardAll() { _req_play_events.clear(); }

private:
    const LogicMatchBrain& _owner;
    std::vector<Shared<PlayEvent>> _req_play_events;
};

// The confirmed frames of a brain, kept for the whole match.
class LogicPlayEventContainer {
public:
    explicit LogicPlayEventContainer(const LogicMatchBrain& owner) : _owner(owner) {}

    // Replaces an earlier frame of the same number.
    void reserveFrame(Shared<SyncFrame> sync_frame);
    // none when nothing happens in that frame
    Shared<SyncFrame> getFrame(int frame) const { return _reserved_sync_frames.get(frame); }
    // Both ends included, in order; none when there is nothing.
    Shared<SyncFrameMember> grabSyncFrameMember(int begin_frame, int end_frame) const;

private:
    const LogicMatchBrain& _owner;
    OrderedMap<int, Shared<SyncFrame>> _reserved_sync_frames;
};

}  // namespace tarnhold
