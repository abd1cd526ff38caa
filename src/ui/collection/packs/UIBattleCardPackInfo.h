/*
 * Declares the popup for a won chest that is still locked, and the two panels that describe its
 * contents. The panels share a base that keeps the chest's id and terms, while each derived panel
 * reads its own table for name, icon and contents. The popup talks to the chosen panel through
 * that base: SetupData first, then is_valid, and only then the rest.
 */
#pragma once

#include "core/time/DateTime.h"
#include "refdata/store/RefDataItem.h"
#include "ui/collection/packs/IBattlePack.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class Item_CardPack;
class UIShopCardPackInfo_CardItem;
struct RefCardPack;
struct RefRuneBox;
struct UserCardPackSlot;

// What a won chest holds.
class UIBattleCardPackInfo_PackInfoBase : public Component {
public:
    Ref<Node> part_gold, part_total_card, part_fixed, part_fixed_layout;
    Ref<Text> txt_gold_amoount, txt_total_card;
    std::vector<Ref<UIShopCardPackInfo_CardItem>> arr_reward_card;

    // Must run before the other methods are used, as they work on the id and terms stored here.
    void SetupData(const UserCardPackSlot& user_cardpack_slot);
    virtual bool is_valid() const { return _terms.has_value(); }
    // Throws std::bad_optional_access where the slot gave no terms, so is_valid has to be asked
    // first.
    const IBattlePack& terms() const { return _terms.value(); }
    virtual std::string pack_name() const = 0;
    virtual std::string pack_icon() const = 0;
    virtual void Setup(int league_id) = 0;
    void LoadPackObj(Ref<Node> root, Ref<Node> canvas_target_objj,
                     std::function<void(Ref<Item_CardPack>)> callback) const;

    FIELDS(UIBattleCardPackInfo_PackInfoBase, part_gold, part_total_card, part_fixed, part_fixed_layout,
           txt_gold_amoount, txt_total_card, arr_reward_card)

protected:
    // An id in RefCardPack or in RefRuneBox, depending on the derived panel.
    int _pack_id = 0;

private:
    std::optional<IBattlePack> _terms;
};

class UIBattleCardPackInfo_CardPack : public UIBattleCardPackInfo_PackInfoBase {
public:
    // The row is required too, because pack_icon and Setup dereference it without a check.
    bool is_valid() const override { return UIBattleCardPackInfo_PackInfoBase::is_valid() && ref_cardpack(); }
    std::string pack_name() const override;
    std::string pack_icon() const override;
    void Setup(int league_id) override;

private:
    // Looked up anew on each call, so it follows _pack_id when the panel is given another chest.
    Row<RefCardPack> ref_cardpack() const;
};

class UIBattleCardPackInfo_RunePack : public UIBattleCardPackInfo_PackInfoBase {
public:
    std::string pack_name() const override;
    std::string pack_icon() const override;
    void Setup(int league_id) override;

private:
    Row<RefRuneBox> ref_runebox() const;
};

// A won chest that is still locked: the player starts to unlock it, or pays for the rest of the time.
class UIBattleCardPackInfo : public UIWindow<UIBattleCardPackInfo> {
public:
    Ref<Image> img_cardpack, img_payment_method;  // the first where there is no model
    Ref<Text> txt_league_name, txt_pack_name, txt_release_duration, txt_remain_time, txt_payment_amount;
    Ref<Node> pivot_layout, part_ready, part_in_release;
    Ref<UIBattleCardPackInfo_CardPack> cardpack_info;
    Ref<UIBattleCardPackInfo_RunePack> runepack_info;
    Ref<Button> btn_start;

    // Returns before the popup is visible, since the model loads first. A slot that is neither a
    // card pack nor a rune box, or whose panel isn't valid, doesn't open it.
    void ShowUp(const Shared<UserCardPackSlot>& slot);
    // Refused.
    void Show() override;
    // Not while the screen is locked.
    void Hide() override;

    // Each interval that has begun costs its whole price.
    static int CalcuatePaymentForImmediateOpen(TimeSpan duration, const IBattlePack& battle_pack);

    void OnBtnStartUnlock();
    void OnBtnUnlockImmediate();
    void OnBtnClose();
    void onFrame() override;

    FIELDS(UIBattleCardPackInfo, img_cardpack, img_payment_method, txt_league_name, txt_pack_name, txt_release_duration,
           txt_remain_time, txt_payment_amount, pivot_layout, part_ready, part_in_release, cardpack_info, runepack_info,
           btn_start)
    BUTTONS(UIBattleCardPackInfo, OnBtnStartUnlock, OnBtnUnlockImmediate, OnBtnClose)

private:
    void showChest(Ref<Item_CardPack> model);
    void UpdateState();
    void enable_start_button(bool enabled);
    void RefreshPaymentAmount();

    Shared<UserCardPackSlot> user_cardpack_slot;
    // Points to cardpack_info or runepack_info. It is null until the first chest of a known type,
    // so UpdateState must not run before that.
    Ref<UIBattleCardPackInfo_PackInfoBase> selected_info_base;
    Ref<Item_CardPack> current_item;
    int payment_cost = 0;
    // Runs while something can change without a tap: the countdown of this chest, or the end of
    // another one's unlocking.
    ScreenTimer next_update_time;
};

}  // namespace tarnhold
