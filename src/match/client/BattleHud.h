#pragma once

#include <optional>
#include <vector>

#include "core/math/FloatVector.h"
#include "engine/picture/Screen.h"
#include "match/client/Forward.h"

namespace tarnhold {

// What the battle's input and visuals ask of the screens above the field. Where nobody answers, there is no hand and
// nothing shows.
class BattleHud {
public:
    // An item of the hand.
    struct Item {
        enum class Kind { card, hero_skill, focus_map };
        Kind kind = Kind::card;
        Shared<LogicMatchCard> card = {};
        Shared<LogicMatchHeroSkill> skill = {};          // of the last two kinds
        Shared<LogicMatchHeroSkill> current_skill = {};  // of a hero skill: the skill, or what cancels it while it runs
        bool interactable = true;
        bool was_read = false;  // the finger that leaves it now has rested there to read what it does
    };
    // Of StartAttentionEffect.
    static constexpr int mine_slot = 0, camp_slot = 1;

    virtual ~BattleHud() = default;

    // UIBattle: the place of the battle's own sounds; active while the screen is shown.
    virtual engine::Ref<engine::Node> battleScreen() { return {}; }

    // ---- UICardDeck2
    virtual std::optional<Item> item_cur_selected() { return {}; }
    virtual std::optional<Item> findRayCastHit(const std::vector<engine::Hit>& hits) { return {}; }
    virtual bool showMineEffect() { return false; }
    virtual bool getUpdateLockDeckState() { return false; }
    virtual void refreshSelectItemState() {}
    virtual void StartAttentionEffect(int slot) {}
    virtual void onTownHallUpgradeStart(int tier) {}
    virtual void PlayUIAnimation_CardDeck(int step) {}

    // ---- UIMatchStatus2, UIPlayerStatus2, UIReplay2, UITownHallHit
    virtual void PlayUIAnimation_MatchStatus(int step) {}
    virtual void moveManaCoop(int amount) {}
    virtual void replayReady() {}
    virtual void OnHit() {}

    // ---- UIMatchEmotion
    virtual bool use_emotion() { return false; }
    virtual void HideEmotion(int member_id) {}

    // ---- UITargetLock; one that is hidden doesn't lock
    virtual bool IsLock() { return false; }
    virtual void UpdateRayCast(bool active) {}

    // ---- UIBattle.card_drag
    virtual void setupCardDrag(engine::Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) {}
    virtual void moveCardDrag(Float2 screen_point) {}
    virtual void showCardDrag(bool shown) {}

    // ---- UIBattle.hero_skill_target, with the normal target type; positions are the simulation's
    virtual void setupSkillTarget(engine::Ref<MatchClient> match_client, Ptr<LogicHero> hero, Float2 field_pos) {}
    // Also shows it again.
    virtual void moveSkillTarget(Float2 field_pos) {}
    virtual void hideSkillTarget() {}
};

BattleHud& battleHud();
// none: nobody answers
void setBattleHud(Ptr<BattleHud> hud);

}  // namespace tarnhold
