/*
 * Declares the board on which a co-op player picks an ability, and the card component it shows for
 * each one offered. A card holds its row and reports clicks through a callback; the board keeps
 * the offer, the current choice and the link to the player's brain. PrepareBattle has to run
 * before Show, since it sets the brain and the ability manager that Show reads.
 */
#pragma once

#include <functional>

#include "ui/battle/Forward.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

struct RefCoopPvEAbility;

class Item_AbilityCard : public Component {
public:
    using Callback = std::function<void(Ref<Item_AbilityCard>)>;

    Ref<Image> img_ability_icon;
    Ref<Text> txt_ability_name;
    // None while the card is hidden; the board dereferences it for the description and for the id
    // it sends.
    Row<RefCoopPvEAbility> ref_ability;

    void setup(int ability_id);
    // Passing none hides it.
    void setup(const Row<RefCoopPvEAbility>& row);
    void setupBtnCallback(Callback callback) { _callback = std::move(callback); }
    void OnBtnClick();
    // The board's arrow alone marks the choice.
    void changeState_Select() {}
    void changeState_DeSelect() {}

    FIELDS(Item_AbilityCard, img_ability_icon, txt_ability_name)
    BUTTONS(Item_AbilityCard, OnBtnClick)

private:
    Callback _callback;
};

// Offers a few abilities of a co-op match. The offer stands until one of them is picked.
class UIAbilityBoard : public UISingletonBattle<UIAbilityBoard> {
public:
    Ref<Node> rt_ui, tr_arrow_t;
    Ref<Text> txt_ability_desc, txt_ability_info, txt_select_remain_time;
    std::vector<Ref<Item_AbilityCard>> arr_ability;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void ShowUI(const Shared<LogicEvent>&) { Show(); }
    void Show() override;

    void onClickAbilityItem(Ref<Item_AbilityCard> card);
    void OnBtnConfirm();
    void OnBtnClose();
    void OnTouchEvent(int type);

    FIELDS(UIAbilityBoard, rt_ui, tr_arrow_t, txt_ability_desc, txt_ability_info, txt_select_remain_time, arr_ability)
    BUTTONS(UIAbilityBoard, OnBtnConfirm, OnBtnClose)
    CALLS(UIAbilityBoard, OnTouchEvent)

private:
    // Returns false when there is nothing to offer.
    bool showOffer();
    void reqEventSelectEnd();

    Ptr<LogicMatchBrain> _player_brain;
    Ptr<LogicMatchAbilityManager> _player_ability_manager;
    // Kept across closing and emptied once a pick is sent, which makes showOffer ask for new
    // abilities.
    std::vector<Row<RefCoopPvEAbility>> _list_current_ability;
    Ref<Item_AbilityCard> _current_select_ability;
    // Set by the first accepted confirm and reset by showOffer.
    bool _select_complete = false;
};

}  // namespace tarnhold
