/*
 * Declares the page for a single mail, which is opened from a mailbox row through ShowDetailPage;
 * plain Show throws. The claim goes on over several frames as a coroutine, so the state it needs
 * is kept in the fields below.
 */
#pragma once

#include <string>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIItem;
class UINewMailItem;
struct RewardDataSetForClient;
struct UserMail;

// One mail, opened. It is claimed when it has rewards, and deleted otherwise.
class UINewMailDetail : public UIWindow<UINewMailDetail> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_title, txt_body, txt_receive_date, txt_remain_keep_time;
    Ref<ScrollView> contain_scroll;
    Ref<UIItem> item_source;
    Ref<Button> btn_claim, btn_remove;

    void InitSingleton() override;
    void Show() override;
    void ShowDetailPage(Ref<UINewMailItem> row);

    void OnBtnClaim();
    void OnBtnDelete();
    void OnBtnClose();

    static std::string getStrReward(int reward_type, int amount, int reward_id);

    void onFrame() override;

    FIELDS(UINewMailDetail, background, txt_title, txt_body, txt_receive_date, txt_remain_keep_time, contain_scroll,
           item_source, btn_claim, btn_remove)
    BUTTONS(UINewMailDetail, OnBtnClaim, OnBtnDelete, OnBtnClose)

private:
    void SetupContainItems(const Shared<UserMail>& mail);
    void refreshKeepTime();
    void liftAccountBar(bool lifted);
    Routine ClaimedItem(Shared<RewardDataSetForClient> rewards);
    Routine introduceIfNew(int card_id, int amount);
    void onClaimedMailDeleted();

    // The mail that claim, delete and the expiry check use; in a group it can be another part than
    // the one the row leads with.
    Shared<UserMail> reward_pocess_target_mail;
    PooledRows<UIItem> builded_contains;
    int divide_claim_target_slot_id = 0;  // a player icon among its parts, which is claimed by itself afterwards
    // Set from the tap on claim until the claim is refused or the claimed mail's deletion is
    // answered.
    bool in_claim = false;
    ScreenTimer next_update_time;
};

}  // namespace tarnhold
