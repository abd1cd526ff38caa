#pragma once

#include <string_view>

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// A member's hero on the field. Its card keeps the hit points between two lives, the skills and their
// cooldowns. Each hero derives its own active skill.
class LogicHero : public LogicCharacter {
public:
    // Right after the spawn, with the hit points that the card has kept.
    virtual void OnHeroSpawn(const Shared<LogicMatchCard_Hero>& hero_card, IntFloat hp);

    // The active skill. A hero that has to walk first uses the skill up by itself once it is there.
    virtual GameConst::CheckControlHeroResult::Enum canUseActiveSkill() const;
    virtual bool canUseActiveSkillAt(Vector2 position) const { return !isReturning() && !isMovingForUseActiveSkill(); }
    virtual void UseActiveSkill(Vector2 position);
    virtual bool canCancelActiveSkill() const { return false; }
    virtual void CancelActiveSkill() {}
    virtual bool isNeedMovingForUseActiveSkill() const { return false; }
    virtual bool isMovingForUseActiveSkill() const { return false; }  // paid for, and not used up yet
    virtual void CancelMovingForUseActiveSkill();
    virtual Vector2 FilterSkillTargetPosition(Vector2 position) const { return position; }
    const Shared<LogicMatchHeroSkill>& getSkillActive() const { return _skill_active; }

    // What shows at the skill's target.
    virtual IntFloat getActiveSkillRange() const { return IntFloat::fromRaw(35000); }
    virtual bool hasSkillTargetPreviewActor() const { return false; }
    virtual Row<RefActor> getActiveSkillPreviewActor() const { return {}; }

    // What the player's runes add to the active skill; none without such runes.
    Ptr<const RuntimeRuneOption> getActivateRuneOption() const { return _rune_option; }
    bool isRuneOptionActivate(int option_id) const;

    virtual void startCombat();
    virtual void stopCombat();

    float getReviveTime() const;
    int getHeroAIRevision() const { return _hero_ai_revision; }
    const Row<RefHero>& getRefHeroData() const { return _ref_hero_data; }
    const Shared<LogicMatchCard_Hero>& getHeroCard() const { return _hero_card; }
    void UpdateCurrentHp(IntFloat hp) { _hp = hp; }

    bool canGather() const override { return true; }
    void HpGain(IntFloat damage) override;
    void OnTownHallUpgraded() override;
    void InformWhenRevealed() override;

protected:
    void init() override;
    std::unique_ptr<LogicMatchActorParam> CreateBattleParam() override;
    virtual void PresetRuneOption(Ptr<const RuntimeRuneOption> option) { _rune_option = option; }
    // param1 to param10 of the active skill's row
    IntFloat skillParam(int index) const;
    // Tells the player what a rune has done.
    void noticeRune(std::string_view text_key) const;
    void noticeRune(std::string_view text_key, float value) const;

    int _non_combat_start_frame = 0;
    int _next_heal_frame = 0;
    Row<RefHero> _ref_hero_data;
    Shared<LogicMatchCard_Hero> _hero_card;
    Shared<LogicMatchHeroSkill> _skill_active;
    Ptr<const RuntimeRuneOption> _rune_option;
    int _hero_ai_revision = 0;
    bool _hero_battle_engaged = false;
    bool _arousal_inform_when_revealed = false;
};

}  // namespace tarnhold
