#pragma once

#include "core/math/ValueSmoothers.h"
#include "match/visuals/actors/MatchClientCachable.h"

namespace tarnhold {

class LogicBush;

// One cell of bushes. The player sees their own units in it.
class MatchClientBush : public MatchClientCachable {
public:
    void create(Ref<ActorData> actor_data) override;
    void init(Ref<MatchClientFieldBushManager> owner, const LogicBush& logic_bush);
    void updateFixed() { _blend_damper.setTarget(getBlendValue()); }
    void update();
    void onEnabled() override { showBlend(); }
    void onFreeToCache() override { _logic_bush = nullptr; }

    // 1 while one of the player's team is in it
    float getBlendValue() const;

private:
    Float2 growWild();
    void showBlend();

    Ref<Animator> _animator;
    Ref<MatchClientFieldBushManager> _owner;
    Ptr<const LogicBush> _logic_bush;
    Client::FloatSmoothDamper _blend_damper;
};

class MatchClientFieldBushManager : public Component {
public:
    // Needs the map, which has the template of its bushes.
    void init(Ref<MatchClientField> owner);
    void updateFixed();
    void update();
    Ref<MatchClientField> getField() const { return _owner; }

private:
    Ref<MatchClientBush> createBush(const LogicBush& logic_bush);

    Ref<MatchClientField> _owner;
    std::vector<Ref<MatchClientBush>> _bush_list;
};

}  // namespace tarnhold
