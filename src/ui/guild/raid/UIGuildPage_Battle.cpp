/*
 * Fills the battle page of the guild window with tiles. A plain tile is greyed and only tells that
 * its mode is still to come, while the raid's tile overrides this with live data. That tile has
 * one path for data: refresh asks the guild hunting system, and the answer redraws the tile as
 * open, with time and tickets, or as closed, with the points gathered so far. While a raid is
 * open, a timer checked in each frame updates the remaining time and asks the server again when it
 * has run out.
 */
#include "ui/guild/raid/UIGuildPage_Battle.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {

void UIGuildPage_Battle::InitUserData() {
    for (const auto& slot : slots) slot->InitUI();
}

void UIGuildPage_Battle::Show() {
    UIPageBase::Show();
    for (const auto& slot : slots) slot->RefeshOnShow();
}

void UIGuildPage_Battle::OnBtnHelp(int battle_type) {
    if (battle_type == BattltType_Hunting)
        UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("GUILD_UI_RAID"), uiText("GUILD_UI_RAID_HELP"));
}

// ---- any tile

void UIGuildPage_BattleSlot::InitUI() {
    node()->moveLast();
    if (baord) baord->material = Const::Material_Grayscale;
    set_is_loading(false);
}

void UIGuildPage_BattleSlot::OnSelect() {
    inform("NEWGAME_COMING_DESC");
}

void UIGuildPage_BattleSlot::set_is_loading(bool loading) {
    setShown(loading_indicator, loading);
}

Ref<Button> UIGuildPage_BattleSlot::button() const {
    return node()->get<Button>();
}

// ---- the raid's

void UIGuildPage_BattleSlot_Hunting::InitUI() {
    // onEnabled may come before the user data is there; until this is set it asks for nothing.
    _has_player = true;
    set_is_loading(false);
    showOpen(false);
    setShown(rt_notice, false);
    // The gauge ends at the points needed to open a raid, so a full gauge means that the condition
    // is met.
    point_gauge->setRange(0, static_cast<float>(GuildHuntingSystem::guild_hunting_open_cp_condition()));
    point_gauge->set(0);
}

void UIGuildPage_BattleSlot_Hunting::onEnabled() {
    if (_has_player) refresh(false);
}

void UIGuildPage_BattleSlot_Hunting::RefeshOnShow() {
    // The indicator goes on before the request. In the other order, an answer that came at once
    // would be followed by an indicator that nobody turns off.
    set_is_loading(true);
    refresh(false);
}

void UIGuildPage_BattleSlot_Hunting::refresh(bool force) {
    GuildHuntingSystem::RefreshGuildHunting(force, whileAlive(this, [this] { OnRefreshedGuildHuntingData(); }));
}

void UIGuildPage_BattleSlot_Hunting::OnRefreshedGuildHuntingData() {
    set_is_loading(false);
    showOpen(GuildHuntingSystem::is_open());
    setShown(rt_notice, GuildHuntingSystem::is_remain_reward());
    // Only the branch that matches the raid's state is filled; showOpen has just hidden the root
    // of the other.
    if (is_activate_guild_raid()) {
        RefreshRemainHuntingTime();
        txt_remain_ticket->text =
            guilds::outOf(GuildHuntingSystem::remain_play_ticket(), GuildHuntingSystem::daily_ticket_amount());
    } else {
        point_gauge->set(static_cast<float>(GuildHuntingSystem::charge_point()));
        // The text is read back from the gauge, so the numbers and the bar can't disagree.
        txt_point_amount->text = formatText("{0} / {1}", toInt32(point_gauge->get()), toInt32(point_gauge->maximum()));
    }
}

void UIGuildPage_BattleSlot_Hunting::showOpen(bool is_open) {
    setShown(root_opened, is_open);
    setShown(root_before_open, !is_open);
    button()->setEnabled(is_open);
}

void UIGuildPage_BattleSlot_Hunting::RefreshRemainHuntingTime() {
    txt_remain_time->text =
        uiText("GUILD_HUNT_LIMIT_TIME", StringManager::MakeTimeSpanString(GuildHuntingSystem::RemainTime()));
    // With time left the text is renewed each second. At zero a raid that the server still reports
    // as open is asked about every 10 seconds, not every second.
    next_update_time.setIn(GuildHuntingSystem::RemainTime() > TimeSpan() ? 1 : 10);  // the server's clock may be behind
}

// The server closes a raid only when somebody asks for it.
void UIGuildPage_BattleSlot_Hunting::onFrame() {
    if (!is_activate_guild_raid() || !next_update_time.isDue()) return;
    // Time is left, so only the text and the timer are renewed, without a request.
    if (GuildHuntingSystem::is_open() && GuildHuntingSystem::RemainTime() > TimeSpan())
        return RefreshRemainHuntingTime();
    // Stopped before asking, or each frame would send another request until the answer came. If
    // the raid is still open, the answer sets the timer again.
    next_update_time.stop();
    set_is_loading(true);
    refresh(true);
}

void UIGuildPage_BattleSlot_Hunting::OnSelect() {
    if (!is_activate_guild_raid()) return;
    UIGuild::instance()->PushTurnOn();
    UIGuildHunting::instance()->Show();
}

// Another member may have cleared a road since the last refresh.
void UIGuildPage_BattleSlot_Hunting::OnBtnResult() {
    // Rewards already known are shown without a request; only an empty list is worth a forced
    // refresh.
    if (GuildHuntingSystem::HasRewardables()) return showRewards();
    set_is_loading(true);
    GuildHuntingSystem::RefreshGuildHunting(
        true, whileAlive(this, [this] {
            // The tile is redrawn first, which also turns off the indicator, before the popup or
            // the message appears.
            OnRefreshedGuildHuntingData();
            GuildHuntingSystem::HasRewardables() ? showRewards() : inform("GUILD_HUNT_CLEAR_REWARD_NOT_READY_TOAST");
        }));
}

void UIGuildPage_BattleSlot_Hunting::showRewards() {
    // After a claim the tile is refreshed, so the reward notice follows the new state.
    UIGuildHuntingRewardAvaliables::instance()->Show(whileAlive(this, [this] { refresh(false); }));
}

}  // namespace tarnhold
