#pragma once

#include <functional>
#include <optional>

#include "core/math/IntVector.h"
#include "core/math/Vector2.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// The pieces of the HUD that live inside a field: the ghost of a dragged card, the actors' bars, the zoom and the
// match's own effects. The battle screens answer it; where they don't, nothing of these shows.
class FieldOverlay : public Component {
public:
    // Puts an overlay on or below the field's node. Asked once for each field, before anything else is set up.
    using Maker = std::function<Ref<FieldOverlay>(MatchClientField& field)>;
    static void setMaker(Maker maker);
    static Ref<FieldOverlay> make(MatchClientField& field);

    // The deploy preview
    virtual void initPreview() {}
    virtual void showPreview(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) {}
    virtual void updatePreviewPosition(Vector2 field_pos, IntVector2 cell, bool enabled) {}
    // Where the finger is, when the card can't stand there; none when it can.
    virtual void showRefusal(std::optional<Vector2> field_pos) {}
    virtual void hidePreview() {}
    virtual void resetPreview() {}  // gives its ghost back

    // The bars over the actors; they hear of them on the field's event bridge.
    virtual void initStatus(Ref<MatchClient> match_client) {}
    virtual void updateStatusFixed() {}
    virtual void updateStatus() {}
    virtual void showStatus(Ref<MatchClientActor> actor, bool shown) {}

    // The zoom; points are those of the screen.
    virtual void initZoom(Ref<MatchClientField> field) {}
    virtual void updateZoom() {}
    virtual float zoom() const { return 1; }
    virtual float zoom_default() const { return 1; }
    virtual bool hold_zoom() const { return false; }
    virtual void ScrollField(Float2 from, Float2 to) {}
    virtual void ChangeZoom(Float2 center, float zoom) {}
    virtual Float2 GetTargetScreenPos() const { return {}; }
    virtual void MoveToTargetZoomInWithoutZoomOut(Ref<MatchClientActor> actor, float target_zoom, float tracking_time,
                                                  bool is_tracking, bool is_needOffset, float XOffset, float YOffset) {}
    virtual void hideZoomButtons() {}
    virtual void ClearMatchClientInfo() {}

    // The match's effects, and those for characters without a deploy effect of their own.
    virtual void initEffects(Ref<MatchClient> match_client) {}
    virtual Ref<ActorData> effect_deploy() const;
    virtual Ref<ActorData> effect_deploy_hero() const;
};

}  // namespace tarnhold
