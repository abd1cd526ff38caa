/*
 * Declares the battle widget for mana, population and the castle's hit points, with separate mana
 * and population widgets for a team of two. PrepareBattle receives the match, onFrame runs per
 * frame, and the update methods have a stored revision each for brain, population and castle. A
 * mana bonus goes through moveManaCoop and flyMana to completeMoveRewardMana, with the lock flag
 * as the state they share with callers.
 */
#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class UIUserDeck;

// The player's mana and population, beside the hand.
class UIPlayerStatus2 : public UISingletonBattle<UIPlayerStatus2> {
public:
    std::array<Ref<Node>, 4> arr_tr_ui_root;
    std::array<Ref<Node>, 7> arr_tr_basic_child;
    Ref<Node> tr_mode_base, tr_coop_team, tr_coop_mana_max;
    Ref<Image> img_user_grade;
    Ref<Text> txt_user_grade;
    Ref<Image> img_mana_fill, img_mana_coop, img_move_mana;
    Ref<Text> txt_mana_basic, txt_single_mana_basic, txt_mana_team, txt_mana_coop, txt_mana_name;
    std::array<Ref<Text>, 2> txt_population_basic, txt_population_coop;  // the count, the limit
    Ref<Text> txt_population_max_desc, txt_mode_castle_hp;
    Ref<Slider> slider_castle_hp;
    Ref<Button> btn_emotion;
    Ref<Animator> animator_tier, animator_hit_castle;
    Ref<UIUserDeck> coop_team_deck;

    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void onFrame() override;
    void refreshPopulation();
    void onHitCastle();

    // The counter stands still until the first icon of a bonus has arrived.
    void moveManaCoop(int move_count);
    void completeMoveRewardMana();
    // One flag and not a count: when two callers have set it, the first that clears it frees the
    // counter for both.
    void setLockUpdateMana(bool lock) { _lock_mana_update = lock; }
    bool lock_mana_update() const { return _lock_mana_update; }

    void OnClickEmotion();
    // The button rests for a second.
    void SetActivatgeEmotionBtn();

    // Repeats the public widgets above by name, so a widget that is added, renamed or removed
    // there needs the same change here.
    FIELDS(UIPlayerStatus2, arr_tr_ui_root, arr_tr_basic_child, tr_mode_base, tr_coop_team, tr_coop_mana_max,
           img_user_grade, txt_user_grade, img_mana_fill, img_mana_coop, img_move_mana, txt_mana_basic,
           txt_single_mana_basic, txt_mana_team, txt_mana_coop, txt_mana_name, txt_population_basic,
           txt_population_coop, txt_population_max_desc, txt_mode_castle_hp, slider_castle_hp, btn_emotion,
           animator_tier, animator_hit_castle, coop_team_deck)
    BUTTONS(UIPlayerStatus2, OnClickEmotion)
    CALLS(UIPlayerStatus2, completeMoveRewardMana, _SetActivateEmotionBtn)

private:
    // All three are below 7, the size of arr_tr_basic_child, and so are valid places in it.
    static constexpr std::size_t child_population = 1, child_castle = 3, child_grade = 4;

    void _hideAllUI();
    Ref<Text> setupLayout();  // answers the text that counts the mana
    void showPartner();
    void updateBrain();
    void updatePopulation();
    void updateCastle();
    Routine flyMana(int count);
    void _SetActivateEmotionBtn();

    Ptr<LogicMatchBrain> _player_brain;
    // Starting at -1 makes each differ from a revision of zero or more.
    int _brain_revision = -1, _population_revision = -1, _castle_revision = -1;
    int _castle_tier = -1;
    int _player_mana = 0, _current_population_max = 0;  // as last shown
    bool _lock_mana_update = false;
    Ref<NumberCount> _nc_mana;
};

}  // namespace tarnhold
