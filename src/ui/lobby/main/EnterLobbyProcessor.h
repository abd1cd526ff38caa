#pragma once

#include <vector>

#include "engine/Names.h"
#include "ui/framework/UIHost.h"

namespace tarnhold {

enum class LoginJobType : int {
    SeasonEnd,
    LoginImageNotice,
    RubyMemberShip,
    LoginAttendance,
    BattleEndResult,
    PackageArrival,
    HeroFrames,
    LegendCard
};

// One thing that may need the player's attention as they enter the lobby. It finds the screen locked, and leaves
// it so.
class IJobBase {
public:
    virtual ~IJobBase() = default;
    virtual Routine DoJob(EnterReason reason) = 0;
};

// Shows what awaits the player after the login or a battle, one thing after the other. Meanwhile no content is renewed.
class EnterLobbyProcessor {
public:
    static EnterLobbyProcessor& instance();

    void PrepareEnterJob(EnterReason reason);
    void StartEnterProcess();
    // With the job that is under way.
    void StopEnterProcess() { enter_main_routine.stop(); }
    bool isRunning() const { return enter_main_routine.running(); }

    // Returns none for an unknown type.
    static std::unique_ptr<IJobBase> CreateJob(LoginJobType type);

private:
    Routine run(std::vector<LoginJobType> jobs);
    static void PostEndJob();

    EnterReason process_reason = EnterReason::Non;
    engine::RoutineHandle enter_main_routine;
};

}  // namespace tarnhold
