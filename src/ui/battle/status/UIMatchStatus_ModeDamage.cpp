/*
 * Shows the running damage of a raid, a mark for a beaten high score and the time for which mana
 * support lasts. setup fetches the player's log and the room once, and onFrame reads both twice a
 * second.
 */
#include "ui/battle/status/UIMatchStatus_ModeDamage.h"

#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/IManaSupportLimitedRoom.h"
#include "ui/battle/PanelKit.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {

void UIMatchStatus_ModeDamage::setup(Ref<MatchClient> match_client) {
    _match_client = match_client;
    limitatate_room = match_client->getLogicMatchRoom<IManaSupportLimitedRoom>();
    target_summery = match_client->getLogicMatchRoom()->GetMatchLog_Summery(match_client->getPlayerMemberID());
    next_update_time = engine::now() + 1;
    rt_new_high_score_achieve->setActive(false);
    root_mana_support_view->setActive(static_cast<bool>(limitatate_room));
    txt_acc_attack_point->text = txt_remain_mana_support_time->text = "0";
}

void UIMatchStatus_ModeDamage::onFrame() {
    if (!_match_client || !takeTurn(next_update_time, 0.5)) return;
    const int score = toInt32(std::floor(target_summery->total_damage));
    txt_acc_attack_point->text = grouped(score);
    // Once lit, the mark stays until the next setup, and the score is no longer compared.
    if (!rt_new_high_score_achieve->active() && GuildHuntingSystem::IsOverHighScore(score))
        rt_new_high_score_achieve->setActive(true);

    // The view is active only if setup found a room with limited support, so this check also
    // guards the pointer below.
    if (!root_mana_support_view->active()) return;
    const float seconds = limitatate_room->remain_support_time();
    if (seconds <= 0) return root_mana_support_view->setActive(false);
    txt_remain_mana_support_time->text = StringManager::MakeTimeSpanString_SimpleHHMMSS(TimeSpan::fromSeconds(seconds));
}

}  // namespace tarnhold
