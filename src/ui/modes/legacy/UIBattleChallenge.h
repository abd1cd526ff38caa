/*
 * Declares the mode rows and the window that lists them. The base row holds the lock and the
 * tickets, and a mode supplies its condition in InitUserData and its screen in EnterBattleMain.
 * Lock state and ticket counts are changed through setters that also update the widgets, so the
 * fields shouldn't be written directly.
 */
#pragma once

#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefDataItem;

enum class ChallengeBattleType : int { Coop, Arena };
// Selects which of the player's values is compared with the need, and which text explains the
// lock.
enum class ContentLockType : int { Non, castle_level, league_point, league };

// A mode in the list, locked until the player has come far enough.
class UIChallngeBattleItemBase : public Component {
public:
    Ref<Node> root_ticket, rt_ticket_effect, root_lock;
    Ref<Text> txt_ticket_count;
    Ref<DText> txt_lock_condition;

    virtual ChallengeBattleType challenge_type() const = 0;
    virtual void InitUI();
    // The default sets no condition, which leaves the row open.
    virtual void InitUserData(const RefDataItem* contentData) {}
    virtual void Refresh();
    virtual void OnSelect();
    virtual void EnterBattleMain() = 0;

    // Compares at once, so the player's data has to be loaded by then.
    void SetContentLockCondition(ContentLockType type, int value);
    void CheckAndRefreshLockState();
    void OnChangeState();
    std::string GetLockConditionString() const;
    void ShowLockInfomToast() const;

    bool contentLocked() const { return _locked; }
    void set_contentLocked(bool locked);
    int ticket_count() const { return _ticket_count; }
    void set_ticket_count(int count);
    int max_ticket_count() const { return _max_ticket_count; }
    void set_max_ticket_count(int count);
    // A maximum of 0 means that the mode uses no tickets.
    bool is_ticket_managed() const { return _max_ticket_count > 0; }
    // With a maximum of 3, a count of 0 fails and 1 passes; without tickets it holds for any
    // count.
    bool is_valid_ticket_state() const { return !is_ticket_managed() || _ticket_count > 0; }

    FIELDS(UIChallngeBattleItemBase, root_ticket, rt_ticket_effect, root_lock, txt_ticket_count, txt_lock_condition)
    BUTTONS(UIChallngeBattleItemBase, OnSelect)

private:
    int playersValue() const;

    ContentLockType content_lock_type = ContentLockType::Non;
    int content_lock_value = 0;
    bool _locked = false;
    int _ticket_count = 0, _max_ticket_count = 0;
};

class UIBattleChallengeItem_Coop : public UIChallngeBattleItemBase {
public:
    ChallengeBattleType challenge_type() const override { return ChallengeBattleType::Coop; }
    // Hides the ticket panel, as this mode has no tickets.
    void InitUI() override { set_max_ticket_count(0); }
    void InitUserData(const RefDataItem* contentData) override;
    void EnterBattleMain() override;
};

class UIBattleChallengeItem_BattleArena : public UIChallngeBattleItemBase {
public:
    // Fixed figures rather than the player's own: the row shows 3 / 3 tickets and a price of 300.
    static constexpr int ref_payment_type = 30, ref_payment_amount = 300;
    static constexpr int user_ticket_count = 3, user_max_ticket_count = 3, arena_type = 1;

    Ref<Node> rt_btn_normal_state, rt_btn_buy_ticket_state;
    Ref<Image> icon_payment, icon_top_reward;
    Ref<Text> payment_amount;

    ChallengeBattleType challenge_type() const override { return ChallengeBattleType::Arena; }
    void InitUI() override {}
    void InitUserData(const RefDataItem*) override { SetContentLockCondition(ContentLockType::castle_level, 1); }
    void Refresh() override;
    void EnterBattleMain() override;
    // The node's active state is the record of this; there is no separate flag.
    bool need_buy_ticket() const { return rt_btn_buy_ticket_state->active(); }
    void set_need_buy_ticket(bool needed);

    FIELDS(UIBattleChallengeItem_BattleArena, rt_btn_normal_state, rt_btn_buy_ticket_state, icon_payment,
           icon_top_reward, payment_amount)
};

// The former list of the special modes.
class UIBattleChallenge : public UIWindow<UIBattleChallenge> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> panel;
    // Order matters, since InitUserData hides the entry at index 2.
    std::vector<Ref<UIChallngeBattleItemBase>> challenge_battles;
    bool service_arena_rune = false;

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void OnBtnClose();

    FIELDS(UIBattleChallenge, background, panel, challenge_battles, service_arena_rune)
    BUTTONS(UIBattleChallenge, OnBtnClose)
};

}  // namespace tarnhold
