/*
 * Shows the entries of an opened pack in two kinds of cell: one reveals a single entry with
 * animation, the other is filled by a setup call and can be held back with setRevealed. The
 * revealing cell starts from Show, which takes the entry, a trigger and a callback for the end.
 * Its clips then reach it through OnAnimEvent with a number for the step. The entry, the counts
 * before and after and the callback are members, so these separate calls share one state.
 */
#pragma once

#include "ui/collection/packs/OpenPackData.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// Forward declarations are enough here, because both types appear only inside Ref and Shared. Code
// that uses their members has to include their headers.
class UINewOpenCardPack;
struct CardItem;

// Reveals one thing of a pack, and counts from what the player had to what they have now. Its clips lead the show.
class OpenCardPack_CardItem : public Component {
public:
    static constexpr std::string_view open_start_trigger = "in", next_open_start_trigger = "in_loop",
                                      card_ui_show_trigger = "move";
    // These numbers are the values for the index of OnAnimEvent, so a change here has to be
    // matched by the events in the clips.
    static constexpr int anim_event_complete = 0, anim_event_start_gauge = 1, anim_event_activate_skip_controle = 10,
                         anim_event_deactivate_skip_controle = 11, anim_event_show_effect_and_move = 20,
                         anim_event_show_sound_new = 99;

    Ref<Animator> animator;
    std::vector<Ref<Node>> root_card, root_payment, root_rune;
    Ref<Node> root_effect, addictive_legend_effect, root_excess_noti;
    // Rarities start at 1 and elements at 0: rarity 3 uses element 2.
    std::vector<Ref<Node>> effects, eff_rune_rarities;  // by rarity - 1
    Ref<Text> txt_excess_reward_value, txt_reward_name, txt_rewrad_type, txt_reward_count;

    Ref<Image> img_card_icon, img_card_frame;
    Ref<Node> root_levelUp, root_levelUp_icon;
    Ref<Slider> slider_upgrade;
    Ref<Text> txt_card_count, txt_can_upgrade, txt_card_level;

    Ref<Image> img_rune_icon, img_rune_simbol, img_rune_type;
    Ref<Text> txt_rune_rarity, txt_rune_type;

    Ref<Image> img_payment, img_payment_desc;
    Ref<Text> txt_cur_payment_type, txt_cur_payment;

    void Show(const PackContainData& item, std::string_view trigger, std::function<void()> end_callback);
    void SkipAnimation();
    void OnAnimEvent(int index);

    // Repeats by name each non-static data member declared above. Adding, renaming or removing one
    // there needs the same change here.
    FIELDS(OpenCardPack_CardItem, animator, root_card, root_payment, root_rune, root_effect, addictive_legend_effect,
           root_excess_noti, effects, eff_rune_rarities, txt_excess_reward_value, txt_reward_name, txt_rewrad_type,
           txt_reward_count, img_card_icon, img_card_frame, root_levelUp, root_levelUp_icon, slider_upgrade,
           txt_card_count, txt_can_upgrade, txt_card_level, img_rune_icon, img_rune_simbol, img_rune_type,
           txt_rune_rarity, txt_rune_type, img_payment, img_payment_desc, txt_cur_payment_type, txt_cur_payment)
    CALLS(OpenCardPack_CardItem, OnAnimEvent)
    CUES("move: OnAnimEvent")

private:
    void showCard();
    void showCopies();
    void showAmount();
    void showRune();
    void startProgress();
    void showCount(std::int64_t copies);
    void showLevelUpMarks(bool shown);
    void completeGauge();
    bool isCard() const;
    Ref<UINewOpenCardPack> owner_opener() const;

    // A copy, since Show receives the entry by reference and the later animation events must not
    // depend on how long the caller keeps it.
    PackContainData contain;
    Shared<CardItem> _card;
    bool _isNewCard = false;
    std::int64_t _before = 0, _after = 0;  // copies, or the amount
    float _start_upgrade_ratio = 0, _end_upgrade_ratio = 0;
    std::function<void()> _callback;
};

// A cell of a pack's summary.
class OpenCardPack_ResultItem : public Component {
public:
    Ref<Node> root_hero_edge, new_noti;
    Ref<Image> img_card_icon, img_card_frame, img_card_icon_simbol, img_payment;
    Ref<Text> txt_card_count, txt_count;

    // A card or a rune.
    void SetupCard(const PackContainData& contain, bool newCard);
    void SetupReward(int reward_type, int ref_id, std::int64_t amount);
    // It keeps its place while it waits for its turn.
    void setRevealed(bool revealed);

    FIELDS(OpenCardPack_ResultItem, root_hero_edge, new_noti, img_card_icon, img_card_frame, img_card_icon_simbol,
           img_payment, txt_card_count, txt_count)
};

}  // namespace tarnhold
