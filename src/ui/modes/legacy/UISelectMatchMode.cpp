/*
 * Drives the team match entry: whether it is open, and a countdown to its next change. In
 * SelectBattleType, RefreshMatchSchedule decides the state and onFrame then rewrites the time once
 * a second. UISelectMatchMode takes its open state from RefreshTeamMatchStatus and counts down
 * while the mode is closed.
 */
#include "ui/modes/legacy/UISelectMatchMode.h"

#include "core/constants/PresentationConst.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/PresentationHandles.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchScheduleManager.h"

namespace tarnhold {

void SelectBattleType::onFrame() {
    // Nothing to count while disabled; otherwise the text is rewritten about once a second, not on
    // every frame.
    if (disable_match_schedule || engine::now() < next_update_time) return;
    next_update_time = engine::now() + 1;
    CheckMatchSchedule();
}

void SelectBattleType::CheckMatchSchedule() {
    // Open counts down to closing, and closed to opening.
    txt_teamMatch_time->text =
        uiText(open_team_match ? "TEAM_MOD_TIME_UNTIL_INACTIVATION" : "TEAM_MOD_TIME_UNTIL_ACTIVATION",
               StringManager::MakeTimeSpanString(userData().RemainMatchSchedule()));
}

void SelectBattleType::RefreshMatchSchedule() {
    constexpr int unavailable = -1, open_for_a_time = 1, always_open = 2;
    // Undoes the hiding that an earlier always_open status left behind.
    setShown(tr_schedule_base, true);
    const auto& schedule = userData().match_schedule_manager()->match_schedule_3v3;
    // Checked before the league, since without a schedule even a player in a high enough league
    // can't enter, and then no text is shown.
    if (!schedule || schedule->status == unavailable) return DisableTeamMatch(false, 0);
    const int needed = RefMatchConfig::GetValueInt(hash31("match.league.cutline.3v3"));
    // A league equal to the cutline is enough.
    if (userData().league()->cur_league_id() < needed) return DisableTeamMatch(true, needed);

    disable_match_schedule = false;
    open_team_match = schedule->status == open_for_a_time || schedule->status == always_open;
    // A mode that is always open has no change to wait for.
    UIMain::instance()->update_match_schedule = schedule->status != always_open;
    if (schedule->status == always_open) return setShown(tr_schedule_base, false);
    setShown(tr_icon_clock, true);
    setShown(txt_teamMatch_time, true);
    // DisableTeamMatch may have widened the text for its league notice.
    txt_teamMatch_time->node()->setSize({136.8f, 23.05f});
}

void SelectBattleType::DisableTeamMatch(bool league, int need_league_id) {
    disable_match_schedule = true;
    open_team_match = false;
    UIMain::instance()->update_match_schedule = false;
    // The time text doubles as the league notice; with no schedule it is hidden.
    setShown(txt_teamMatch_time, league);
    if (!league) return;
    txt_teamMatch_time->text = uiText("CARD_INFO_NOT_LOCK_DESC", StringManager::GetLeagueName(need_league_id));
    setShown(tr_icon_clock, false);
    txt_teamMatch_time->node()->setSize({162, 23.05f});
}

void UISelectMatchMode::Show() {
    SoundControl::PlayUISound(Const::UISound_CardOpen, 1);
    setShown(tr_base, false);
    setShown(tr_tooltip, false);
    setShown(blurred_background, true);
    blurred_background->SnapScreen();
    UIBase::Show();
}

void UISelectMatchMode::onFrame() {
    // The countdown is hidden while the mode is open, so it isn't updated.
    if (open_teamMatch || engine::now() < next_update_time) return;
    next_update_time = engine::now() + 1;
    txt_open_time->text = uiText(string_tag, StringManager::MakeTimeSpanString(userData().RemainMatchSchedule()));
}

void UISelectMatchMode::RefreshTeamMatchStatus(bool open) {
    for (const auto& graphic : target_graphics) {
        setGrayEach({graphic}, !open);
        // Closed images then get the bright grey material; other kinds of graphic don't.
        if (!open && dynamic_cast<Image*>(graphic.get())) graphic->material = Const::Material_Grayscale_Bright;
    }
    open_teamMatch = open;
    btn_team_match->setEnabled(open);
    setShown(txt_open_time, !open);
}

void UISelectMatchMode::OnBtnShowTooltip(int index) {
    constexpr std::array keys{"BATTLE_TEXT_RANKED_DESC", "BATTLE_TEXT_TEAM_DESC", "BATTLE_TEXT_CASUAL_DESC"};
    // Has to come first, as the index picks from both tr_buttons and keys.
    if (index < rank || index > causal) return;
    tr_tooltip->setPosition(tr_buttons[index]->position() + Float3{0, 50, 0});
    txt_tooltip->text = uiText(keys[index]);
    setShown(tr_tooltip, true);
    setShown(tr_base, true);
}

void UISelectMatchMode::OnBtnClose() {
    SoundControl::PlayUISound(Const::UISound_Default_AddSlot, 1);
    Hide();
}

}  // namespace tarnhold
