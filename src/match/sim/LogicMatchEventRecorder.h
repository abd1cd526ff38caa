#pragma once

#include <vector>

#include "core/base/Ptr.h"
#include "core/constants/ActorConst.h"
#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

// Turns what happens in a match into one summary for each member. The match client derives one that
// measures the frame rate.
class LogicMatchEventRecorder {
public:
    virtual ~LogicMatchEventRecorder() = default;
    static Shared<LogicMatchEventRecorder> create(LogicMatchRoom& owner);
    // One new summary for each brain that the room has now.
    virtual void init(LogicMatchRoom& owner);

    virtual int getFpsMin() const { return 0; }
    virtual int getFpsMax() const { return 0; }
    virtual int getFpsAvg() const { return 0; }

    const Shared<MatchLog_Summery>& getSummery(int member_id) const { return _summeries.at(member_id); }

    // Called for every play event that took effect.
    void record_ProcessPlayEvent(const LogicMatchBrain& brain, const PlayEvent& play_event);
    void record_UpgradeTownHall(const LogicMatchBrain& brain, int tier);
    void record_Killed(Ptr<LogicActor> attacker, const LogicActor& target);
    void record_ManaGain(const LogicMatchBrain& brain, IntFloat amount, int gain_type);
    void record_ManaSpent(const LogicMatchBrain& brain, IntFloat amount, Const::ManaConsumeType spent_type);
    void record_AccumlateDamage(const LogicActor& attacker, IntFloat damage);
    void record_UseEmotion(const LogicMatchBrain& brain, int emotion_id);

private:
    void record_ProcessPlayEvent_SpawnActor(const LogicMatchBrain& brain, const PlayEvent& play_event);
    void record_ProcessPlayEvent_AddDeckItem(const LogicMatchBrain& brain, const PlayEvent& play_event, int random);
    void record_ProcessPlayEvent_ControlHero(const LogicMatchBrain& brain, const PlayEvent& play_event);
    // none for neutral actors
    Ptr<MatchLog_Summery> summeryOf(const LogicActor& actor) const;

    std::vector<Shared<MatchLog_Summery>> _summeries;  // by member id
};

}  // namespace tarnhold
