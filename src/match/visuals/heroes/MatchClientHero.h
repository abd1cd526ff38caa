#pragma once

#include "match/visuals/actors/MatchClientCharacter.h"

namespace tarnhold {

class ParticleDisable;

// Shows a hero's short notices above the hero.
class ILogicActorStatusNoticeHandler {
public:
    virtual ~ILogicActorStatusNoticeHandler() = default;
    virtual void ShowActiveNotice(const std::string& notice) = 0;
};

class DummyActorNoticeHandler : public ILogicActorStatusNoticeHandler {
public:
    static DummyActorNoticeHandler dummy_instance;
    void ShowActiveNotice(const std::string&) override {}
};

// What all heroes share: a marker of the side, the sounds of the active skill, and the circles of its range.
class MatchClientHero : public MatchClientCharacter {
public:
    // The handler is a component, and is forgotten with it or with this use of the visual. None changes nothing.
    template <class T>
    void SetNoticeHandler(Ref<T> handler) {
        if (handler) _notice_handler = handler;
    }
    virtual void onStart_SelectActiveSkillTarget() {}
    virtual void onEnd_SelectActiveSkillTarget() {}
    void onFreeToCache() override;

protected:
    void linkTeamMarker() override;
    void resetResourcesForReuse() override;
    void resetTeamMarkerColor() override {}
    void setupTeamMarker() override;
    void bindLogicEvent() override;
    void onStartDead(Event param) override;
    void onStartPetrificacation(Event param) override;
    Ref<ActorData> getSpawnEffect(int team_type) const override;

    virtual void onUseActiveSkill(Event param);
    virtual void onEndActiveSkill(Event param);
    virtual void onActiveRuneNotice(Event param);

    void playSkillSounds();
    void initAuraRangeScale(Ref<Node> target_tr);
    // From the "original_range" that the circle was drawn for.
    void changeAuraRangeScale(Ref<Node> target_tr, float range);
    LogicHero& hero() const;
    const RefHeroSkill& skillRow() const;

private:
    struct Marker {
        Ref<Node> node;
        Ref<ParticleDisable> fader;
    };

    void fadeMarker();

    Float3 _aura_range_or_scale{1, 1, 1};
    std::array<Marker, 3> _team_markers;  // the player's, an opponent's, an ally's
    std::size_t _team_marker_index = 0;
    Ref<Component> _notice_handler;
};

}  // namespace tarnhold
