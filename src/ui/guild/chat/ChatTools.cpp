/*
 * Decides whether the player may open a co-op room or give cards to a guild request, and works out
 * the day's donation points. The donation limit comes from the support league, and what was
 * already given comes from the player's own card support record. The check for a single request
 * uses the plain limit, while the allowance functions scale it by the support multiplier.
 */
#include "ui/guild/chat/ChatTools.h"

#include "refdata/modes/RefCoopPvE.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

namespace guilds {
namespace {

// Without a league the limit is 0, so canDonateTo refuses and the allowance is 0 as well.
int dailyMaximum() {
    const auto& league = client().ref_support_league();
    return league ? league->daily_max_response : 0;
}

}  // namespace

void openCoop(const GuildMessageGuildshipMatch* call) {
    // The points are checked before any screen changes, so a refusal leaves the player where they
    // were.
    const int needed = RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::unlock_league_point);
    if (userData().league()->cur_point < needed)
        return UIInform::LockCpNotification(UIInform::Type_Warn, uiText("UNLOCK_CONTENTS_NEED_CP_TOAST", needed));
    UIGuild::instance()->PushTurnOn();
    UIAccount::instance()->Hide();
    UIMenu::instance()->Hide();
    if (call)
        UICoopInfo::instance()->ShowForGuildMatch(false, engine::literal(call->msg),
                                                  numberText(call->ack_user.user_id));
    else
        UICoopInfo::instance()->ShowForGuildMatch(true, uiText("GUILD_TOGETHER_DEFAULT_DESC"), "");
}

bool canDonateTo(const GuildMessageSupprot& request) {
    // May be null when the player does not hold the card; the test of card must stay ahead of
    // card->count.
    const auto card = userData().FindCard(request.request_card_ref_id);
    return !isMe(request.ack_user.user_id) && request.response_card_amount < request.request_card_amount &&
           userData().castle_level() >= UIGuild_Support::card_support_response_castle_level() && card &&
           card->count > 0 && donationsTo(request) < UIGuild_Support::GetSupportPossibleCount(request) &&
           own().user_guild_cardsupport->response_card_amount < dailyMaximum();
}

float dailyAllowance() {
    return supportMultiplier() * static_cast<float>(dailyMaximum());
}

// With a maximum of 20 and a multiplier of 1.5 the allowance is 30; after 12 points given, 18 are
// left.
int remainingAllowance() {
    return toInt32(dailyAllowance()) - own().user_guild_cardsupport->response_card_amount;
}

}  // namespace guilds

}  // namespace tarnhold
