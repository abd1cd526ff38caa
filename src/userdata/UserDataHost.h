#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/base/Ptr.h"

namespace tarnhold {

class MsgPackMessage;
struct RefHonorStoryMission;
struct UserHonorPlayerIconMission;
struct UserQuest;

// What the player's data asks of the screens. Where nobody answers, nothing shows and nothing is in the way.
class UserDataHost {
public:
    virtual ~UserDataHost() = default;

    // Input is blocked while there are more locks than unlocks.
    virtual void LockScreen() {}
    virtual void UnlockScreen() {}

    // The quest's gauge runs from `gauge_from`; without it, it stands.
    virtual void SpawnNewNotiBanner(const Shared<UserQuest>& quest, float delay, std::optional<int> gauge_from) {}
    virtual void SpawnNotiBanner(const Shared<UserHonorPlayerIconMission>& mission, float delay) {}
    virtual void SpawnStoryNotiBanner(const Row<RefHonorStoryMission>& mission, float delay) {}
    // No notice of unlocked content for so many seconds.
    virtual void SetNextUnlockTime(float seconds) {}
    virtual bool isMainShown() { return false; }
    // A pack opening, a rank-up, or the end of a league or challenge season.
    virtual bool isCeremonyShown() { return false; }

    // The server has refused what the player waits for.
    virtual void TellFailure(const MsgPackMessage& answer) {}

    // Starts the ticker of notices, after each login.
    virtual void InitRealTimeNotice() {}

    // Whether the player can pay. If not, a box offers to buy the missing gold, and `bought` is called after that.
    virtual bool CheckPurchasePossible(int payment_type, int amount, std::function<void()> bought) { return true; }

    // By LockTargetContentType.
    virtual bool IsUnlockContent(int content_type) { return true; }
    virtual std::string UnlockConditionString(int content_type) { return {}; }
};

UserDataHost& userDataHost();
// none: nobody answers
void setUserDataHost(Ptr<UserDataHost> host);

}  // namespace tarnhold
