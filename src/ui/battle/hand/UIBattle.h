#pragma once

#include "ui/battle/Forward.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// A message that fades in, stays and fades out.
class UIBattleWarning : public Component {
public:
    enum class Phase : int { Off, FadeIn, Keep, FadeOut };

    Ref<Text> txt_memssage;
    float fade_in_out_duration = 0.5f, keep_duration = 2;

    void Show(const std::string& message);
    void onFrame() override;
    Phase phasse() const { return _phasse; }

    FIELDS(UIBattleWarning, txt_memssage, fade_in_out_duration, keep_duration)

private:
    void setPhase(Phase phase);
    float fadeBy(float seconds);

    Phase _phasse = Phase::Off;
    float fading_time = 0, keep_remain_time = 0;
};

// The root of all that lies over the field, with what several of those screens share.
class UIBattle : public UISingletonBattle<UIBattle> {
public:
    Ref<UICardDrag> card_drag;
    Ref<UIHeroSkillTarget> hero_skill_target;
    Ref<UICardFlashEffect> flash_effect_source;
    int casual_match_mode = 1;  // 1: every other card of a casual match is drawn at random
    Ref<UIBattleWarning> popup_warning;

    UIMoveToObj::MovetoParam battle_move_param;  // filled anew for every icon that flies

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void CleanUpBattle() override;

    void OnClickMenu();
    void ShowWarning(const std::string& message) { popup_warning->Show(message); }
    void SetMatchResultMode(bool on);
    void HidePopupWindows();
    void ShowSideUI(bool show);
    // A casual match in the variant with random cards.
    bool dealsRandomCards() const;

    // Nothing follows from these.
    void SetEndZoom(Float2 center) {}
    void OnMenu() {}
    void SurrenderProcess() {}
    void ResetSelectedCard() {}
    void ResetSelectedSkill() {}
    void ResetTouchDown() {}

    FIELDS(UIBattle, card_drag, hero_skill_target, flash_effect_source, casual_match_mode, popup_warning)
};

}  // namespace tarnhold
