#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/base/OrderedMap.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class GuildDataManager;
class UINewMailItem;
class UINewMailResultBatchClaim;
struct RewardDataSetForClient;
struct UserMail;

// A mail that has come in several parts, one for each reward.
struct MailGroupItem {
    int group_id = 0;
    std::vector<Shared<UserMail>> grouped_lists;  // the first part leads

    int total_count() const { return static_cast<int>(grouped_lists.size()); }
    bool batch_claimable() const;
};

// The rows of the mailbox, and the button that claims them all.
class UINewMailList : public Component {
public:
    Ref<ScrollView> main_scroll;
    Ref<UINewMailItem> source;
    Ref<Button> btn_claim_all;
    Ref<Node> empty_mail;

    void InitUI();
    void Refresh();
    void ClearItems();
    void RefreshButtonState();
    void set_enable_claim(bool enabled);
    Ref<UINewMailItem> FindMailItem(int slot_id) const;

    // The row goes in the next frame.
    void OnExpiredItem(Ref<UINewMailItem> row) { list_mail_remove_targets.push_back(row); }
    void ClearExpireds();

    void OnBtnClaimAll();
    void ClaimAllPostJob();

    void onFrame() override { ClearExpireds(); }

    FIELDS(UINewMailList, main_scroll, source, btn_claim_all, empty_mail)
    BUTTONS(UINewMailList, OnBtnClaimAll)

private:
    void showClaimed(const Shared<RewardDataSetForClient>& rewards, const std::vector<Shared<UserMail>>& claimed);

    PooledRows<UINewMailItem> list_mail_items;
    std::vector<Ref<UINewMailItem>> list_mail_remove_targets;
};

// The mailbox. It knows the mails from the login on, also while it is hidden.
class UINewMail : public UIWindow<UINewMail> {
public:
    using GuildMailCallback = std::function<void(const Shared<UserMail>&, const Shared<GuildDataManager>&)>;

    Ref<UIBlurredBackground> background;
    Ref<UINewMailList> part_list;
    Ref<UINewMailResultBatchClaim> part_receip_result;
    Ref<Node> indicator;

    void InitSingleton() override;
    void InitUserData() override;

    void Show() override;
    void Hide() override;
    void OnBtnBack();
    void OnBtnClose();

    // ---- fetching
    void StartUserMailPull();
    static void ShowIndicatorWithLock();
    static void ForceCheckAndUpdateMail();
    static void OnMailReceiveCallback(bool ok);

    // ---- what has come
    // One for each row.
    static std::vector<Shared<UserMail>> GetMailList();
    // Returns none for a single mail.
    static Shared<MailGroupItem> TryGetMailGroup(int group_id) { return instance()->dic_received_groups.get(group_id); }
    static void ClearPrebuildMailGroups();
    static bool IsGuildNotifyMail(int type);
    // Fetches the guild that such a mail is about; none when that fails.
    static void SetupGuildProcess(const Shared<UserMail>& mail, GuildMailCallback on_ready);

    // ---- for its parts
    void OnExpiredItem(Ref<UINewMailItem> row);
    void OnSelectMail(Ref<UINewMailItem> row);
    // Whether there is anything to show.
    bool SetupResultBatchClaim(const RewardDataSetForClient& rewards, const std::vector<Shared<UserMail>>& claimed);
    void ShowBatchResult(std::function<void()> end_callback);

    FIELDS(UINewMail, background, part_list, part_receip_result, indicator)
    BUTTONS(UINewMail, OnBtnClose)
    CALLS(UINewMail, OnBtnBack)

private:
    void buildGroups();

    OrderedMap<int, Shared<MailGroupItem>> dic_received_groups;
    OrderedMap<int, Shared<UserMail>> dic_receiveds;  // by slot
};

}  // namespace tarnhold
