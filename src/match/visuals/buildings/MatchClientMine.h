#pragma once

#include "match/visuals/buildings/MatchClientBuilding.h"

namespace tarnhold {

// A building with a label that tells what it gives its owner.
class MatchClientSupplier : public MatchClientBuilding {
public:
    float getTeamColorHue() const override { return buildingHue(); }

protected:
    void linkResources() override;
    void resetResourcesForReuse() override;

    Ref<Animator> _info_animator;
    Ref<Text> _info_text;
};

class MatchClientCamp : public MatchClientSupplier {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void updateFixed() override;
    // What it would add now to the limit of its owner's army.
    void updateInfoText(const LogicMatchBrain& owner);

protected:
    void resetResourcesForReuse() override;
    void onEndActivating(Event param) override;
};

class MatchClientMine : public MatchClientSupplier {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void initDragDeploy(const Row<RefActor>& ref_data) override;
    void updateInfoText(int refill_amount);

protected:
    void bindLogicEvent() override;

private:
    void onRefillMana(Event param);
    const LogicMine& mine() const;
};

}  // namespace tarnhold
