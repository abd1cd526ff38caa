#pragma once

#include <optional>

#include "core/math/IntVector.h"
#include "ui/battle/Forward.h"

namespace tarnhold {

// The ghost of the card that is being placed, with its name and its ranges. It keeps the ghost between two drags.
class UIActorPreview : public Component {
public:
    Ref<Node> domination_range, sight_range, none_attack_range, attack_range, refusal;
    Ref<Text> txt_name;

    void Init() { Hide(); }
    void Show(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card);
    void UpdatePosition(Vector2 pos, IntVector2 cell_pos, bool enable);
    void showRefusal(std::optional<Vector2> pos);
    void Hide() { node()->setActive(false); }
    void Reset();
    void onFrame() override;

    bool is_visible() const { return node()->active(); }
    const Row<RefActor>& ref_data() const;

    FIELDS(UIActorPreview, domination_range, sight_range, none_attack_range, attack_range, refusal, txt_name)

private:
    void takeGhost(Ref<MatchClientActor> ghost, const Row<RefActor>& shown);
    void showGain();
    void setupUI(const std::string& name, IntFloat attack_power);
    void showRange(Ref<Node> outline, bool shown, IntFloat cells) const;

    Ref<MatchClient> _match_client;
    Shared<LogicMatchCard> _card;
    Row<RefActor> _face;  // what the card stood for when its ghost was asked for
    Ref<MatchClientActor> _preview_actor;
    Vector2 _grid_size, target_pos;
    IntVector2 _cell;
    bool update_enable = false, target_enable = false;
};

}  // namespace tarnhold
