/*
 * Plans the device's reminders from scratch out of the bonus periods, the match windows and the
 * monthly board. Each source gives its times as seconds from now, and scheduleAll turns them into
 * notifications with ids of their kind. The old ones are cancelled before anything is checked, so
 * a player who is offline or has switched the alarm off is left with none.
 */
#include "app/bridges/LocalPush.h"

#include "app/root/AppHost.h"
#include "core/services/LocalPref.h"
#include "net/api/HttpClient.h"
#include "platform/Platform.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"
#include "userdata/matches/MatchScheduleManager.h"
#include "userdata/rewards/UserBuffManager_Client.h"

namespace tarnhold::LocalPush {
namespace {

// Each kind has a hundred ids.
void scheduleAll(int first_id, std::string_view text_key, const std::vector<int>& seconds_ahead) {
    // Times that have passed use up no id: from 300 on, {-5, 60, 90} gives 300 in 60 seconds and
    // 301 in 90. What would go beyond the hundredth is dropped, so it can't run into the ids of
    // the next kind.
    int id = first_id;
    for (const int seconds : seconds_ahead)
        if (seconds > 0 && id < first_id + 100)
            platform().notifications->schedule(id++, DateTime::utcNow() + TimeSpan::fromSeconds(seconds),
                                               uiText(text_key));
}

}  // namespace

void planNotifications() {
    platform().notifications->cancelAll();
    // A player who never touched the setting counts as having the alarm on.
    if (!HttpClient::instance()->is_online() || LocalPref::getInt(Const::PrefID_Alarm, 1) != 1) return;

    constexpr int bonus = GameConst::Buff::Type::unpack_card_pack_bonus;
    const Ptr<UserBuffManager_Client> buffs = userData().user_buff_manager_client();
    scheduleAll(Const::LocalPushID_Event_Begin_Unpack_Card_Pack_Bonus, "PUSH_PACK_BONUS_BEGINS",
                buffs->GetLocalPushTimeList(bonus, false));
    scheduleAll(Const::LocalPushID_Event_End_Unpack_Card_Pack_Bonus, "PUSH_PACK_BONUS_ENDS",
                buffs->GetLocalPushTimeList(bonus, true));

    std::vector<int> windows;
    for (const TimeSpan wait : userData().match_schedule_manager()->GetMatchScheduleRemainTime())
        windows.push_back(toInt32(wait.totalSeconds()));
    scheduleAll(Const::LocalPushID_EventMatchOpen, "PUSH_TEAM_BATTLES_OPEN", windows);
    scheduleAll(Const::LocalPushID_MonthlyAmount, "PUSH_MONTHLY_REWARD", appHost().monthlyBoardPushSeconds());
}

}  // namespace tarnhold::LocalPush
