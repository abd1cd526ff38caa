#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/combat/LogicAuraField.h"
#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// A spell that acts on all who stand in its aura, once its hit time is over.
class LogicSpell_Aura : public LogicSpell {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void ApplyAuraEffect(LogicAuraField& aura_field, const std::vector<LogicActor*>& affectable_list) final;

protected:
    void UpdateCommand_Spell() override;

    virtual LogicAuraField::AuraType auraType() const { return LogicAuraField::AuraType::Normal; }
    virtual Const::TeamType auraTeamType() const;  // the opponents'
    virtual void affect(const LogicAuraField& aura_field, LogicActor& actor) = 0;
    // The actor as a character that the spell can reach; none for everything else.
    Ptr<LogicCharacter> reachableCharacter(LogicActor& actor) const;
};

// Speeds up the caster's side.
class LogicSpell_Berserk : public LogicSpell_Aura {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("spell.berserk.buff_id");

protected:
    void _calcFrameValue() override;
    Const::TeamType auraTeamType() const override { return _team_type; }
    void affect(const LogicAuraField& aura_field, LogicActor& actor) override;
};

// Strikes once, and shortens the reach of those who shoot.
class LogicSpell_DarkFog : public LogicSpell_Aura {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("spell.darkfog.buff_id");

protected:
    void _calcFrameValue() override;
    void UpdateCommand_Spell() override;
    void affect(const LogicAuraField& aura_field, LogicActor& actor) override;
};

}  // namespace tarnhold
