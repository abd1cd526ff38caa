/*
 * Declares the unlock board, its scene fields and the state behind its tabs, rows and choice. The
 * player's clicks and the tutorial's calls meet in the same private steps, so both leave the board
 * in a consistent view. Rows are kept and refilled rather than rebuilt, and the brain and team are
 * borrowed from the match room for one battle at a time.
 */
#pragma once

#include "ui/battle/boards/UIUnlockBoard_CardItem.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Where the player chooses, from all the cards brought along, one for an empty place of the hand.
class UIUnlockBoard : public UISingletonBattle<UIUnlockBoard> {
public:
    using Item = Ref<UIUnlockBoard_CardItem>;

    Ref<Node> cardrow_root;
    Ref<UIUnlockBoard_CardRow> cardrow_item_source;
    std::vector<Ref<Button>> btn_tabs;  // all cards, then by tier
    std::vector<Ref<Text>> txt_tabs;
    std::vector<Ref<Image>> icon_lock;  // of the tiers 2 and 3
    Ref<ScrollView> scroll_rect;
    Ref<UIUnlockBoard_SelectFrame> select_frame;
    Ref<Button> btn_close, btn_unlock;

    // The place of the hand that the unlock is requested for; -1 until Show or ChangeTargetSlot
    // sets it.
    int target_slot = -1;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    using UIBase::Show;
    // The using line before this keeps the inherited Show callable, which this overload would
    // otherwise hide.
    void Show(int slot);
    void Hide() override;
    void onFrame() override;

    void OnClickTab(int index);
    void OnClickCardItem(Item item);
    void OnClickUnlock();
    void OnClickClose();
    void OnBackButton();

    // ---- for the tutorial
    void SetupTabIndex(int index);
    Item FindItemSlot(int actor_ref_id) const;
    std::vector<Item> GetCurrentBoardItems() const;
    void SetTutorialLock(bool lock) { _tutorial_lock = lock; }
    void SetTutorialLockEnableOneUnit(int card_ref_id) { _tutorial_enable_unit = card_ref_id; }

    // Redirects the next unlock without touching the rows or the choice.
    void ChangeTargetSlot(int slot) { target_slot = slot; }
    int GetCurTab() const { return cur_tab; }
    // The same value as GetCurTab, so on the tab for all cards it is 0 and not a real tier.
    int current_selected_tier() const { return cur_tab; }
    Item cur_selected() const { return _cur_selected; }
    // None without a match client, even though the stored pointer may remain from an earlier
    // battle.
    Ptr<LogicMatchBrain> getBrain() const { return getMatchClient() ? _brain : nullptr; }
    Ptr<LogicMatchTeam> getTeam() const { return getMatchClient() ? _team : nullptr; }
    int getCurrentTier() const;

    FIELDS(UIUnlockBoard, cardrow_root, cardrow_item_source, btn_tabs, txt_tabs, icon_lock, scroll_rect, select_frame,
           btn_close, btn_unlock)
    BUTTONS(UIUnlockBoard, OnClickTab, OnClickUnlock, OnClickClose, OnBackButton)

private:
    void SetTab(int index);
    void SetCastleTier(int tier);
    std::vector<Shared<BattleCardItem>> cardsOfTab() const;
    void UpdateCardRows();
    void UpdateCardRows_TierUpdagre();
    void choose(Item item);
    bool unlockAtRandom(int tier);
    bool unlock(const Shared<BattleCardItem>& card);

    Ptr<LogicMatchBrain> _brain;
    Ptr<LogicMatchTeam> _team;
    // In the order of the team's brain list, by which onFrame walks both together.
    std::vector<int> _deck_revisions;  // of the team's members
    std::vector<Ref<UIUnlockBoard_CardRow>> cardrow_list;
    Item _cur_selected;
    // The tier last drawn, compared with the current one in each onFrame.
    int cur_tab = -1, _last_tier = -1;
    bool _tutorial_lock = false;
    int _tutorial_enable_unit = 0;  // the only card that can be chosen; 0: any
};

}  // namespace tarnhold
