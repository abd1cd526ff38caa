/*
 * Finds hero frames that have risen in level and celebrates them one by one. takeNewFrames
 * compares the levels with those it saw last, Setup queues the result and prepares the first, and
 * ShowHeroWinComplete starts the routine that plays the queue. The routine and the button share
 * _is_confirm: SetupEdge raises it, the button lowers it, and the routine then moves on. Cues of
 * the animation switch from the previous frame to the new one.
 */
#include "ui/league/logs/UIHeroWinComplete.h"

#include "ui/battle/search/UISearchOpponent.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

void UIHeroWinComplete::InitUserData() {
    _known_levels.clear();
    // The result is dropped on purpose: this call only records the present levels, so frames that
    // the user already has are not celebrated.
    takeNewFrames();
}

std::vector<Shared<UserHonorHeroEdge>> UIHeroWinComplete::takeNewFrames() {
    std::vector<Shared<UserHonorHeroEdge>> earned;
    for (const auto& [hero, edge] : userData().honor_system_manager()->HeroEdgeMap()) {
        // A hero not seen before counts as level 0. A known level of 2 and a present one of 3 make
        // a rise, and a second call finds 3 against 3 and reports nothing.
        const int known = std::exchange(_known_levels[hero], edge->level);
        if (edge->level > known && edge->level >= UICardHeroEdge::first_framed_level) earned.push_back(edge);
    }
    return earned;
}

void UIHeroWinComplete::Setup(const std::vector<Shared<UserHonorHeroEdge>>& user_edge) {
    _list_user_edge.insert(_list_user_edge.end(), user_edge.begin(), user_edge.end());
    // The queue starts again from its first entry, and SetupEdge moves the index on to 1.
    _show_index = 0;
    SetupEdge();
}

void UIHeroWinComplete::ShowHeroWinComplete() {
    engine::start(UIMain::instance(), present());
}

void UIHeroWinComplete::Show() {
    background->SnapScreen();
    UIWindow::Show();
}

void UIHeroWinComplete::Hide() {
    // An empty queue also makes is_product false.
    _list_user_edge.clear();
    UIWindow::Hide();
}

void UIHeroWinComplete::OnAnimationProcess(int index) {
    if (index == 0) setShown(tr_eff_prev, true);
    if (index == 1) changeFrame();
    if (index == 2) setShown(tr_btn_confirm, true);
}

void UIHeroWinComplete::SetupEdge() {
    if (_show_index >= std::ssize(_list_user_edge)) return;
    const UserHonorHeroEdge& change = *_list_user_edge[_show_index++];
    showAll(std::array{icon_hero->node(), tr_ribbon, tr_eff_prev, tr_eff_cur, tr_eff_back, tr_btn_confirm}, false);
    league::showHeroIcon(icon_hero, change.hero_ref_id);
    const auto earned = league::row<RefHonorHeroEdge>(change.level);
    txt_complete_title->text = earned ? uiText("TROPHY_EDGE_NOTICE", earned->win_count) : "";
    const auto prepare = [](Ref<UICardHeroEdge> frame, int level, Ref<Image> effect) {
        frame->Setup(level);
        frame->Disable_Object();
        effect->sprite = frame->icon_hero_edge->sprite;
        // A level whose frame has no picture shows no effect. present and changeFrame test the
        // same sprite to decide whether to show the frame itself.
        setShown(effect, effect->sprite != nullptr);
    };
    prepare(prev_edge, change.prev_level, icon_prev_edge_eff);
    prepare(cur_edge, change.level, icon_cur_edge_eff);
    _is_confirm = true;
}

Routine UIHeroWinComplete::present() {
    // Looks again every 0.1 seconds until none of these windows is in the way.
    while (UISearchOpponent::isShown() || UIRankUp::instance()->rankup_product() || UISeasonEnd::isShown() ||
           UISeasonEndChallenge::isShown())
        co_await Seconds{0.1f};
    Show();
    while (true) {
        showAll(std::array{tr_ribbon, icon_hero->node(), tr_eff_back}, true);
        setShown(prev_edge, icon_prev_edge_eff->sprite != nullptr);
        prev_edge->OnEdgeAnimation();
        fire(animator_product, "reward");
        while (_is_confirm) co_await NextFrame{};
        if (_show_index >= std::ssize(_list_user_edge)) break;
        SetupEdge();
        // SetupEdge has just hidden the parts, so this leaves a pause of a second between two
        // heroes.
        co_await Seconds{1};
    }
    Hide();
}

void UIHeroWinComplete::changeFrame() {
    setShown(tr_eff_prev, false);
    setShown(tr_eff_cur, true);
    setShown(prev_edge, false);
    setShown(cur_edge, icon_cur_edge_eff->sprite != nullptr);
    cur_edge->OnEdgeAnimation();
    SoundControl::PlayUISound_WithDownVolumeBGM(Const::UISound_League_Promoted, 0.5f);
    SoundControl::PlayUISound(Const::UISound_Effect_FlipCard_Legendry);
}

}  // namespace tarnhold
