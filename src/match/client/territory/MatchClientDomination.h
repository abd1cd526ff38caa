#pragma once

#include <array>
#include <vector>

#include "engine/objects/Component.h"
#include "match/client/Forward.h"

namespace tarnhold {

class MatchClientDominationRenderer;

// Shows where a card may be played: four outlines, one at a time, and the map's mine spots. Its node lies in the
// middle of the field's rectangle.
class MatchClientDomination : public engine::Component {
public:
    std::array<engine::Ref<MatchClientDominationRenderer>, 4> renderers;  // by Const::DominationRenderType_*
    engine::Ref<MatchClientMinePosition> mine_position_source;
    FIELDS(MatchClientDomination, renderers, mine_position_source)

    // Of showMinePositionEffect: which card is being dragged.
    static constexpr int mine_card = 0, camp_card = 1;

    void init(engine::Ref<MatchClientField> field);
    void updateFixed();
    void update();

    void showArea(const LogicMatchCard& card);
    void showArea(int render_type);
    void hideArea();
    void showMinePositionEffect(bool show, int type);

    int getAreaRenderType() const { return _area_render_type; }  // -1: none
    engine::Ref<MatchClientField> getField() const { return _field; }
    const std::vector<engine::Ref<MatchClientMinePosition>>& getMinePositionList() const { return _mine_pos_list; }

private:
    void createMinePositions();

    engine::Ref<MatchClientField> _field;
    std::vector<engine::Ref<MatchClientMinePosition>> _mine_pos_list;
    int _area_render_type = -1;
};

}  // namespace tarnhold
