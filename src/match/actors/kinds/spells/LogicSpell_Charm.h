#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/core/LogicBuffEffect.h"
#include "match/actors/kinds/spells/LogicSpell_Aura.h"

// Two spells that take command of the opponents' units. Each lifts the other.
namespace tarnhold {

// Sends units back to their castle, as if their player had called them.
class LogicSpell_Confusion : public LogicSpell_Aura {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("spell.confusion.buff_id");

    // Sends the unit back into the fight when it ends.
    class ConfusionSpellBuffEffect : public LogicBuffEffect {
    protected:
        void EndBuffEffect() override;
    };

protected:
    void _calcFrameValue() override;
    LogicAuraField::AuraType auraType() const override { return LogicAuraField::AuraType::Add_Return; }
    void affect(const LogicAuraField& aura_field, LogicActor& actor) override;

private:
    int returnFrames() const;
};

// Lures units to its centre.
class LogicSpell_SirenSong : public LogicSpell_Aura {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("spell.sirenSong.buff_id");

    // Its parameters are the centre.
    class SirenSongBuffEffect : public LogicBuffEffect {
    protected:
        void StartBuffEffect() override;
        void EndBuffEffect() override;
    };

protected:
    void _calcFrameValue() override;
    LogicAuraField::AuraType auraType() const override { return LogicAuraField::AuraType::Add_Return; }
    void affect(const LogicAuraField& aura_field, LogicActor& actor) override;
};

}  // namespace tarnhold
