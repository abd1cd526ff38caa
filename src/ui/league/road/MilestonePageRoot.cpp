/*
 * Keeps a place of the right height in the league road and builds the page inside it only when it
 * is first shown, updated or given the gauge. Because the height is passed in beforehand, the road
 * can be laid out and scrolled before its pages exist. A page that has been made is kept, and
 * afterwards only switched on and off.
 */
#include "ui/league/road/MilestonePageRoot.h"

#include "ui/league/LeagueKit.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "userdata/progress/MilestoneManager_Client.h"

namespace tarnhold {

void MilestonePageBase::Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) {
    rt_owner = pageRoot.node();
    _pageInfo = pageInfo;
    node()->setHeight(CalcPageHeight(*pageInfo));
}

void MilestonePageBase::SetupGauge(float pageHeight) {
    UILeagueMilestones::instance()->SetupGague(CalcGaugePosition(pageHeight));
}

// rows_height is the sum of the rows, not the height of one. Three rows of 100 with a spacing of
// 10 and margins of 5 and 5 give 300 + 20 + 10 = 330.
float MilestonePageBase::heightOfRows(Ref<Node> group, int rows, float rows_height) {
    const auto layout = group->get<engine::LayoutGroup>();
    if (rows == 0) return 0;
    return rows_height + layout->spacing.y * static_cast<float>(rows - 1) + layout->margins.top +
           layout->margins.bottom;
}

void MilestonePageRoot::Setup(const Shared<MilestonePageInfo>& pageInfo, Ref<Node> rt_boundBox,
                              Ref<MilestonePageBase> source_pageBase, float build_height) {
    milestonePageInfo = pageInfo;
    _rt_boundBox = rt_boundBox;
    _source_pageBase = source_pageBase;
    node()->setHeight(build_height);
    const auto row = league::row<RefLeague>(pageInfo->LeagueID);
    // Only the league that starts at the premiere points takes the banner beside it.
    if (row && row->cutline_point == userData().getMilestonePremiereLeaguePoint())
        UILeagueMilestones::instance()->SetupTarget(node());
    SetActive(false);
}

void MilestonePageRoot::SetActive(bool enable) {
    tr_parent->setActive(enable);
    // makePage is not reached when switching off, so hiding builds nothing. A page made just now
    // was filled by its Setup, so only an older one is updated.
    if (enable && !makePage()) _milestonePageBase->UpdateMilestoneStats();
}

void MilestonePageRoot::UpdateMilestoneStats() {
    makePage();
    _milestonePageBase->UpdateMilestoneStats();
}

void MilestonePageRoot::SetupGauge(float pageHeight) {
    // Makes the page if need be, so the pointer in the next line is set.
    SetActive(true);
    _milestonePageBase->SetupGauge(pageHeight);
}

float MilestonePageRoot::lowerEdge() const {
    // With a position of -200, a lower rect edge of -50 and a parent's lower edge of -1000, the
    // result is 750.
    return node()->position().y + node()->rect().low.y - node()->parent()->rect().low.y;
}

bool MilestonePageRoot::makePage() {
    if (_milestonePageBase) return false;
    _milestonePageBase = SceneObjectCache::Make(_source_pageBase, tr_parent);
    _milestonePageBase->node()->setPosition({});
    _milestonePageBase->Setup(milestonePageInfo, *this);
    return true;
}

}  // namespace tarnhold
