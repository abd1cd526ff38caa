#pragma once

#include "ui/battle/Forward.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// An amount of mana that floats up from the field.
class UIMineEffect : public Component {
public:
    Ref<Text> txt_amount;

    void Setup(Ref<MatchClientField> field, Ref<MatchClientActor> target, float amount);
    void Setup(Ref<MatchClientField> field, Ref<MatchClientActor> target, Float3 position, float amount);

    FIELDS(UIMineEffect, txt_amount)

private:
    bool show(Ref<MatchClientField> field, Ref<MatchClientActor> target, float amount);
};

// Shows what the player gets back for each unit that comes home.
class UIMineEffectRoot : public UISingletonBattle<UIMineEffectRoot> {
public:
    Ref<UIMineEffect> effect_source;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void SpawnEffect(const Shared<LogicEvent>& event);
    void RemoveEffect(Ref<UIMineEffect> effect) { std::erase(effect_list, effect); }

    FIELDS(UIMineEffectRoot, effect_source)

private:
    std::vector<Ref<UIMineEffect>> effect_list;
};

}  // namespace tarnhold
