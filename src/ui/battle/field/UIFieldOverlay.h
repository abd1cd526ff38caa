/*
 * Joins the HUD pieces inside a field behind the FieldOverlay interface, so that match code can
 * drive them without knowing their classes. Nearly every method hands its arguments unchanged to
 * one of four components: preview, status bars, zoom or effects. The overlay keeps no state of its
 * own besides these references. Each component has its own init call, which comes before its
 * updates.
 */
#pragma once

#include "match/visuals/field/FieldOverlay.h"
#include "ui/battle/field/UIActorStatusRoot.h"
#include "ui/battle/field/UIMatchEffectRoot.h"
#include "ui/battle/field/UIZoom.h"
#include "ui/battle/hand/UIActorPreview.h"

namespace tarnhold {

// The pieces of the HUD that lie inside a field, and are zoomed with it.
class UIFieldOverlay : public FieldOverlay {
public:
    // None of the four references is tested before use, so the template has to supply them all.
    Ref<UIActorPreview> preview;
    Ref<UIActorStatusRoot> status_root;
    Ref<UIZoom> zoom_control;
    Ref<UIMatchEffectRoot> effect_root;

    // Returns the base type, which is all the field needs to hold; of() casts it back for the HUD.
    static Ref<FieldOverlay> makeFor(MatchClientField& field);
    // Returns none without a match, or before its field is built.
    static Ref<UIFieldOverlay> of(Ref<MatchClient> match_client);

    // The preview's init takes no match; the client arrives with each showPreview instead.
    void initPreview() override { preview->Init(); }
    void showPreview(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) override {
        preview->Show(match_client, card);
    }
    void updatePreviewPosition(Vector2 field_pos, IntVector2 cell, bool enabled) override {
        preview->UpdatePosition(field_pos, cell, enabled);
    }
    void showRefusal(std::optional<Vector2> field_pos) override { preview->showRefusal(field_pos); }
    void hidePreview() override { preview->Hide(); }
    void resetPreview() override { preview->Reset(); }

    // The status root ignores the client it is given and finds its field among the nodes above it,
    // so the overlay must already hang in the field.
    void initStatus(Ref<MatchClient> match_client) override { status_root->init(match_client); }
    void updateStatusFixed() override { status_root->updateFixed(); }
    void updateStatus() override { status_root->update(); }
    void showStatus(Ref<MatchClientActor> actor, bool shown) override;

    // Takes the field itself and not the client, unlike the init calls for status and effects.
    void initZoom(Ref<MatchClientField> field) override { zoom_control->init(field); }
    void updateZoom() override { zoom_control->update(); }
    float zoom() const override { return zoom_control->zoom(); }
    // A plain member of the zoom control, while zoom() and hold_zoom() are asked through calls.
    float zoom_default() const override { return zoom_control->zoom_default; }
    bool hold_zoom() const override { return zoom_control->hold_zoom(); }
    void ScrollField(Float2 from, Float2 to) override { zoom_control->ScrollField(from, to); }
    void ChangeZoom(Float2 center, float zoom) override { zoom_control->ChangeZoom(center, zoom); }
    Float2 GetTargetScreenPos() const override { return zoom_control->GetTargetScreenPos(); }
    void MoveToTargetZoomInWithoutZoomOut(Ref<MatchClientActor> actor, float target_zoom, float tracking_time,
                                          bool is_tracking, bool is_needOffset, float XOffset, float YOffset) override {
        zoom_control->MoveToTargetZoomInWithoutZoomOut(actor, target_zoom, tracking_time, is_tracking, is_needOffset,
                                                       XOffset, YOffset);
    }
    void hideZoomButtons() override { zoom_control->hideButtons(); }
    void ClearMatchClientInfo() override { zoom_control->ClearMatchClientInfo(); }

    void initEffects(Ref<MatchClient> match_client) override { effect_root->init(match_client); }
    // These two hand out the effect's data only; spawning it is left to the caller.
    Ref<ActorData> effect_deploy() const override { return effect_root->effect_deploy; }
    Ref<ActorData> effect_deploy_hero() const override { return effect_root->effect_deploy_hero; }

    FIELDS(UIFieldOverlay, preview, status_root, zoom_control, effect_root)
};

}  // namespace tarnhold
