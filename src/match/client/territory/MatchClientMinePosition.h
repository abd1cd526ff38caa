#pragma once

#include <array>

#include "core/math/IntVector.h"
#include "engine/objects/Component.h"
#include "match/client/Forward.h"

namespace tarnhold {

class ActorData;

// A spot of the map on which a mine can stand: its bare ore, and marks that guide a held mine or camp card.
class MatchClientMinePosition : public engine::Component {
public:
    using Marks = std::array<engine::Ref<engine::Node>, 2>;  // usable, in the fog

    engine::Ref<engine::Node> enchanced_effect;
    Marks enable_effect_in_mine, enable_effect_in_camp;
    engine::Ref<engine::Node> mine_base_model;
    engine::Ref<ActorData> available_by_camp_effect;
    FIELDS(MatchClientMinePosition, enchanced_effect, enable_effect_in_mine, enable_effect_in_camp, mine_base_model,
           available_by_camp_effect)

    void init(engine::Ref<MatchClientField> field, IntVector2 cell, bool enhanced);
    void updateFixed();

    // Both show from the next fixed step on. The type is MatchClientDomination::mine_card or camp_card.
    void showEnableEffect(bool show, int type);
    void setEnabledByCamp(bool enable);
    void showAvailableEffect_By_Camp();

    IntVector2 getCellPos() const { return _cell_pos; }
    bool isOccupied() const;
    bool canBuild() const;
    // Whether some of it lies in the fog.
    bool isRevealed() const;

private:
    LogicMatchRoom& room() const;
    bool hasKnownMine() const;
    void updateEnableEffect();
    void updateMineBaseModel();

    engine::Ref<MatchClientField> _field;
    IntVector2 _cell_pos;
    bool _show_enable_effect = false;
    int _enable_effect_type = -1;
    bool _enabled_by_camp = false;
    int _revision = -1;  // of what is drawn; -1: draw anew
    int _fog_revision = -1;
};

}  // namespace tarnhold
