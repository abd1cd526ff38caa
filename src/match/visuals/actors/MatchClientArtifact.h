#pragma once

#include "match/visuals/actors/MatchClientActor.h"

namespace tarnhold {

class ParticleColorChange;

// Acts on others of its side, and shows that on them.
class MatchClientArtifact : public MatchClientActor {};

class MatchClientBuilder : public MatchClientActor {};

class MatchClientArousalHero : public MatchClientArtifact {
protected:
    void bindLogicEvent() override;

private:
    void dostepEffect(Event param);
};

// Each unit that it blesses has an aura, which is lit while the unit is being healed.
class MatchClientBlessOfForest : public MatchClientArtifact {
public:
    void onFreeToCache() override;
    void removeAllAuraEffect();

protected:
    void bindLogicEvent() override;

private:
    void spawnAuraEffect(Event param);
    void dostepEffect(Event param);
    void despawnAuraEffect(Event param);
    Ref<ParticleColorChange> auraOf(int id) const;

    OrderedMap<int, Ref<ParticleColorChange>> _dic_aura_effect;  // by the id of the actor
};

}  // namespace tarnhold
