#pragma once

#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// Uncovers an area. Cast on an enemy castle it shows some of the opponents' cards, too.
class LogicSpell_Seer : public LogicSpell {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;

protected:
    void _calcFrameValue() override;
    void setFogInstanceData() override;
    void UpdateCommand_Spell() override;
    void startDisappear() override;
    void Reveal_at_Despawn() override {}

private:
    bool CheckTownInSpell(Vector2 position) const;
    bool seesOpponentBuilding() const;
    void revealOpponentDeck();

    int _match_fog_revision = 0;  // the last one it looked at
    bool _town_in_spell = false;
    int _open_card_count = 0;  // cards that it may still show
};

}  // namespace tarnhold
