#pragma once

#include "ui/collection/packs/IBattlePack.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UIBattleRewardBox;
class MsgPackMessage;
struct UserCardPackSlot;

// The place of one won chest.
class UIBattleRewardBoxItem : public Component {
public:
    enum class BoxState : int { empty, ready, in_release, opened };

    Ref<Image> state_board, img_payment;
    Ref<DImage> icon;
    Ref<Button> btn;
    std::vector<Ref<Node>> active_decos;
    Ref<Node> empty_desc, root_locked_ui, rt_unlock_guide, root_unlock_ing_ui, root_opened_ui, eff_translate_opend;
    Ref<DText> txt_from_league_name;
    Ref<Text> txt_duration, txt_remain_time, txt_payment_amount;
    Ref<Animator> anim;
    float before_open_state_base_alpha = 0.5f;

    void SetUp(const Shared<UserCardPackSlot>& user_cardpack_slot_data);
    void SetEmpty();
    // A waiting chest invites a tap while no other one is unlocking.
    void SetOpenAble(const Shared<UserCardPackSlot>& in_release_data);
    // The chest drops in; the handler comes when it has.
    void ActiveGet(std::function<void()> time_out_handler);
    void RefreshTime(bool changeLanguage);
    void CheckRefreshTime();

    BoxState box_state() const { return _box_state; }
    bool is_empty() const { return _box_state == BoxState::empty; }
    bool is_ready() const { return _box_state == BoxState::ready; }
    bool is_rewardable() const { return _box_state == BoxState::opened; }
    const Shared<UserCardPackSlot>& slot_data() const { return _slot_data; }
    int sequence() const;

    void OnBtnSelect();
    void onEnabled() override;
    void onFrame() override;

    FIELDS(UIBattleRewardBoxItem, state_board, img_payment, icon, btn, active_decos, empty_desc, root_locked_ui,
           rt_unlock_guide, root_unlock_ing_ui, root_opened_ui, eff_translate_opend, txt_from_league_name, txt_duration,
           txt_remain_time, txt_payment_amount, anim, before_open_state_base_alpha)
    BUTTONS(UIBattleRewardBoxItem, OnBtnSelect)

private:
    void setState(BoxState state);
    void OnChangeState();
    void OnChangeLanguage();
    void animateState();
    int price() const;
    Ref<UIBattleRewardBox> owner_box() const;

    BoxState _box_state = BoxState::empty;
    Shared<UserCardPackSlot> _slot_data;
    IBattlePack battle_pack_data;
    ScreenTimer next_update_time;
};

// The chests that the player has won, on the battle tab. Its template is "chest_slots".
class UIBattleRewardBox : public Component {
public:
    std::vector<Ref<UIBattleRewardBoxItem>> items;  // by the sequence of their slots

    void InitUI() { Clear(); }
    void ResetClient() { Clear(); }
    void InitUserData() { Refresh(); }
    void Clear();
    void ForceClear(int index) { items.at(static_cast<std::size_t>(index))->SetEmpty(); }
    void Refresh();
    // After a match: the trigger comes once a new chest has dropped in, or at once.
    void UpdateWithEffect(std::function<void()> move_next_trigger);

    bool is_empty() const { return GetObtainedCardPackSlotSequences().empty(); }
    bool is_full() const { return GetObtainedCardPackSlotSequences().size() == items.size(); }
    bool has_rewardable() const;
    Ref<UIBattleRewardBoxItem> getrewradBoxItemIndex(int index) const;
    std::vector<int> GetObtainedCardPackSlotSequences() const;

    void OnSelectedItem(Ref<UIBattleRewardBoxItem> selected);
    void OnOpendState();
    // Shows what a claim has brought, which is merged already, and is up to date afterwards.
    void presentClaim(const MsgPackMessage& answer);

    FIELDS(UIBattleRewardBox, items)
};

}  // namespace tarnhold
