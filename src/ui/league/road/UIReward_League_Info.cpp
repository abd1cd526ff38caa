/*
 * Fills a tooltip that shows what one league adds to rewards. Show takes a league id, looks up one
 * growth row per line by view type and league, and passes it to fill, which picks the writer for
 * that type. The writers read different params of the row, so a line's viewtype decides what
 * param2 means. InitUserData blanks the lines and lets the attendance icon be fetched anew.
 */
#include "ui/league/road/UIReward_League_Info.h"

#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefQuest.h"
#include "ui/league/LeagueKit.h"

namespace tarnhold {

void Reward_League_desc::Init() {
    setShown(icon_gold, false);
    showAll(icon_card, false);
    showAll(txt_card_count, false);
}

void UIReward_League_Info::InitUserData() {
    for (const auto& desc : reward_descs) desc->Init();
    _set_icon = false;
    // Calls the base directly, since this class's own Hide does nothing while the popup animation
    // reports IsOpen.
    UIWindow::Hide();
}

void UIReward_League_Info::Show(int league_id) {
    if (reward_descs.empty()) return;
    Show();
    for (const auto& desc : reward_descs) {
        const auto view = league::row<RefLeagueGrowthView>(RefLeagueGrowthView::makeKey(desc->viewtype, league_id));
        if (!view) return;
        fill(*desc, *view);
        // view_sequence counts from 1, so the row with 1 goes to index 0.
        desc->node()->setSiblingIndex(view->view_sequence - 1);
    }
    SetAttendanceRewardIcon();
}

void UIReward_League_Info::SnapTooltip(Ref<Node> target) {
    if (target) tr_base->setWorldPosition(target->worldPosition());
}

void UIReward_League_Info::Hide() {
    if (!popup_animation()->IsOpen()) UIWindow::Hide();
}

void UIReward_League_Info::fill(Reward_League_desc& desc, const RefLeagueGrowthView& view) {
    switch (desc.viewtype) {
        case match_reward_cardpack:
        case quest_complete_reward:
        case ad_gacha_reward:
            return show_growth_rate(desc, view);
        case match_reward_gold:
            return show_gold(desc, view);
        case attendance_sequence:
            return show_attendance_sequence(desc, view);
        case guild_cardsupport_request:
            return Set_CardCount(desc, view);
        case guild_cardsupport_response:
            return show_cardsupport_response(desc, view);
    }
}

void UIReward_League_Info::show_growth_rate(Reward_League_desc& desc, const RefLeagueGrowthView& view) {
    // param1 is a fraction: 0.25 gives 25 and the percent text, while 0 gives the basic text.
    const int percent = toInt32(view.param1 * 100);
    desc.txt_growth_rate->text = percent < 1 ? uiText("LEAGUE_PROMOTE_BASIC") : uiText("LEAGUE_PROMOTE_DATA", percent);
}

void UIReward_League_Info::show_gold(Reward_League_desc& desc, const RefLeagueGrowthView& view) {
    desc.txt_growth_rate->text = numberText(view.param2, "#");
    setShown(desc.icon_gold, true);
}

void UIReward_League_Info::show_attendance_sequence(Reward_League_desc& desc, const RefLeagueGrowthView& view) {
    desc.txt_ruby_count->text = formatText("{0}~{1}", view.param2, view.param3);
}

void UIReward_League_Info::Set_CardCount(Reward_League_desc& desc, const RefLeagueGrowthView& view) {
    // With counts of 10, 2, 0 and 0 the first two kinds read x10 and x2 and the others are hidden.
    // A kind past the fourth has no param and is hidden too. tr_base and icon_card must be at
    // least as long as txt_card_count, or at() throws.
    const std::array counts{view.param2, view.param3, view.param4, view.param5};
    for (std::size_t kind = 0; kind < desc.txt_card_count.size(); ++kind) {
        const bool given = kind < counts.size() && counts[kind] > 0;
        showAll(std::array{desc.tr_base.at(kind), desc.icon_card.at(kind), desc.txt_card_count[kind]->node()}, given);
        if (given) desc.txt_card_count[kind]->text = formatText("x{0:#}", counts[kind]);
    }
}

void UIReward_League_Info::show_cardsupport_response(Reward_League_desc& desc, const RefLeagueGrowthView& view) {
    Set_CardCount(desc, view);
    if (desc.txt_desc_max) desc.txt_desc_max->text = uiText("LEGAUE_PROMOTE_DESC_MAX", view.param7);
}

void UIReward_League_Info::SetAttendanceRewardIcon() {
    if (_set_icon) return;
    const auto first = firstRow<RefAttendanceRewards>([](const auto& row) { return row.id == 1; });
    // Stays false when the row is not found, so a later Show looks again.
    _set_icon = first != nullptr;
    if (first) Icons::GetPaymentIcon(first->reward_type, 0, into(img_attendance_reward));
}

}  // namespace tarnhold
