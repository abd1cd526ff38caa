#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MilestonePageRoot;
struct MilestonePageInfo;

// One stretch of the league road. Heights are told before anything is built, from the templates.
class MilestonePageBase : public Component {
public:
    virtual void Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot);
    virtual float CalcPageHeight(const MilestonePageInfo& pageInfo) const = 0;
    virtual void UpdateMilestoneStats() {}

    // For the page on which the player stands; pageHeight is that of its lower edge above the road's.
    virtual float CalcGaugePosition(float pageHeight) const { return -1; }
    virtual void SetupGauge(float pageHeight);

protected:
    // Of so many rows in a group, with its spacing and margins; 0 without rows.
    static float heightOfRows(Ref<Node> group, int rows, float rows_height);

    Ref<Node> rt_owner;
    Shared<MilestonePageInfo> _pageInfo;
};

// Keeps a page's place in the road, and makes the page when it is first needed.
class MilestonePageRoot : public Component {
public:
    Ref<Node> tr_parent;
    Shared<MilestonePageInfo> milestonePageInfo;

    void Setup(const Shared<MilestonePageInfo>& pageInfo, Ref<Node> rt_boundBox, Ref<MilestonePageBase> source_pageBase,
               float build_height);
    void SetActive(bool enable);
    bool IsEnable() const { return tr_parent->active(); }
    bool IsOverlaps() const { return node()->worldRect().overlaps(_rt_boundBox->worldRect()); }
    void UpdateMilestoneStats();
    void SetupGauge(float pageHeight);
    // Above the lower end of the road.
    float lowerEdge() const;

    FIELDS(MilestonePageRoot, tr_parent)

private:
    // False when it was there already.
    bool makePage();

    Ref<Node> _rt_boundBox;
    Ref<MilestonePageBase> _source_pageBase, _milestonePageBase;
};

}  // namespace tarnhold
