/*
 * Declares the status panel: its widgets are public, while the brain and the last drawn values are
 * private, since the panel uses them to redraw only what has changed.
 */
#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// The player's mana, population and tier, as the first hand had them beside it.
class UIPlayerStatus : public UISingletonBattle<UIPlayerStatus> {
public:
    Ref<Node> rt_mana, population_base, rt_status_root;
    Ref<Text> txt_mana, txt_mana_3v3, txt_popula_3v3, txt_popula_3v3_max, txt_boost;
    Ref<Text> txt_population, txt_population_max_count, txt_population_max, txt_tier;
    Ref<Image> base_tier, base_tier_before, img_base;
    // Indexed by tier minus one, so tiers 1 to 3 have a frame.
    std::array<Shared<Sprite>, 3> frame_tier;
    Ref<Animator> animator_tier;
    Ref<Button> btn_record_mode;  // may be none
    Ref<Button> btn_emotion;
    std::array<Ref<Node>, 2> tr_user_grade_pivot;  // ordinary matches, those of teams
    Ref<Text> txt_user_grade;
    Ref<Image> icon_user_grade;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void SetupUserGrade();
    void onFrame() override;
    // Writes the population limit; updatePopulation calls it for the first limit only and
    // afterwards just plays an animation.
    void RefreshPopuluation();
    void RecordOptionBtnEnabled(bool enabled);

    void OnBtnRecordOption();
    void OnClickEmotion();
    // The button rests for a second.
    void SetActivatgeEmotionBtn();

    // Both getters read the brain without testing it, so PrepareBattle must have run.
    std::string getPopulationTextValue() const;
    std::string getPopulationMaxTextValue() const;

    FIELDS(UIPlayerStatus, rt_mana, population_base, rt_status_root, txt_mana, txt_mana_3v3, txt_popula_3v3,
           txt_popula_3v3_max, txt_boost, txt_population, txt_population_max_count, txt_population_max, txt_tier,
           base_tier, base_tier_before, img_base, frame_tier, animator_tier, btn_record_mode, btn_emotion,
           tr_user_grade_pivot, txt_user_grade, icon_user_grade)
    BUTTONS(UIPlayerStatus, OnBtnRecordOption, OnClickEmotion)
    CALLS(UIPlayerStatus, _SetActivateEmotionBtn)

private:
    void setupLayout();
    void updateBrain();
    void updatePopulation();
    void _SetActivateEmotionBtn();
    bool isTeamMatch() const;

    // Set by PrepareBattle and not owned through a copy: the panel reads the live brain of the
    // match.
    Ptr<LogicMatchBrain> _brain;
    // -1 stands for nothing drawn yet.
    int brain_revision = -1, populuation_revision = -1, castle_tier = -1;
    // Zero until the first limit is drawn, which tells the first drawing from a later increase.
    IntFloat cur_populuation_max;
    int _mana = 0;  // as last shown
};

}  // namespace tarnhold
