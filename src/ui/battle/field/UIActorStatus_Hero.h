/*
 * Adds to the shield bar what only a hero has: tier label, skill charge and notices, which arrive
 * through the handler interface. Setup fills the private state below and has to come before the
 * updates that compare against it.
 */
#pragma once

#include "match/visuals/heroes/MatchClientHero.h"
#include "ui/battle/field/UIActorStatus.h"

namespace tarnhold {

// A hero's bar also shows the tier, the charge of the skill, and what the runes have to say.
class UIActorStatus_Hero : public UIActorStatus_WithShield, public ILogicActorStatusNoticeHandler {
public:
    Ref<Animator> skill_gauge_animator;
    Ref<Image> skill_gauge, skill_gauge_stroke;
    Ref<Text> txt_new_level, txt_active_notice;
    Ref<Node> root_active_notice;

    void Setup(Ref<UIActorStatusRoot> owner, Actor actor) override;
    void updateFixed() override;
    void ShowActiveNotice(const std::string& notice) override;
    virtual void UpdateTier();

    FIELDS(UIActorStatus_Hero, skill_gauge_animator, skill_gauge, skill_gauge_stroke, txt_new_level, txt_active_notice,
           root_active_notice)

protected:
    void UpdateStatus() override;

private:
    bool isShieldTouched() const;
    void refreshSkillGauge();
    void showFullLook(bool full);

    Ptr<LogicHero> _hero_logic_actor;
    // Without _skill the charge isn't refreshed at all; without _cancel_skill the gauge stays with
    // _skill.
    Shared<LogicMatchHeroSkill> _skill, _cancel_skill;
    GaugeGrid _skill_gauge_grid_list;
    // The values last drawn; updateFixed compares them with the current ones to find out whether a
    // redraw is due.
    int _tier = 0, _skill_revision = 0, _cancel_skill_revision = 0;
    bool _full_gauge = false;
};

}  // namespace tarnhold
