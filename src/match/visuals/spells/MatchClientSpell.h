#pragma once

#include "match/visuals/actors/MatchClientActor.h"

namespace tarnhold {

// A spell at its place: its area, its sounds, and while its card is dragged, its range.
class MatchClientSpell : public MatchClientActor {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void initDragDeploy(const Row<RefActor>& ref_data) override;
    void updateFixed() override;

    void StopActWaitSound() { stopGroupSound("act_wait", 2); }
    CALLS(MatchClientSpell, StopActWaitSound)

protected:
    void linkEffects() override;
    void resetResourcesForReuse() override;
    void bindLogicEvent() override;

    // What the kind shows as it is cast.
    virtual void cast() {}
    virtual void onDespawnSpell(Event param);
    virtual Ref<ActorData> getHitEffectSource() const { return ofSide(_effect_hit); }

    void spawnPreview(const RefActor& ref_data);
    void hidePreview();
    // With the row's range, and its hit at the row's time.
    Ref<Effect_Spell> spawnArea();
    // The same for one that works on for so long after its hit.
    void spawnLastingArea(IntFloat seconds);
    static void endAfter(Ref<Effect_Spell> area, float seconds);

    SidePair<ActorData> _effect_hit;

private:
    void playSpellSounds();

    Ref<Effect_Spell> _effect_preview;
};

}  // namespace tarnhold
