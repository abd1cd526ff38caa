/*
 * Lists the player's quests below a summary quest and claims their rewards. Refresh splits the
 * manager's quests into the summary and a sorted list, then refills the rows, which fetch their
 * quest by index through setupItemMission. Claims from the summary and from the rows share
 * callGetQuestReward. After the reward has been shown, Refresh runs again, so the list follows the
 * manager's data.
 */
#include "ui/lobby/quests/UINewQuest.h"

#include "ui/events/pass/UIBattlePass2.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/menu/UISC_Quest.h"
#include "ui/lobby/quests/UINewQuest_Item.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold {

void UINewQuest::InitSingleton() {
    UIWindow::InitSingleton();
    // One callback serves all rows, so it is set once here. It is tied to the window's life
    // because it captures the window.
    UINewQuest_Item::setItemSetupCallBack(
        whileAlive(this, [this](int index, UINewQuest_Item& row) { setupItemMission(index, row); }));
}

void UINewQuest::InitUserData() {
    list_user_quest.clear();
    user_quest_summary = nullptr;
}

void UINewQuest::Show() {
    UIWindow::Show();
    ShowPage();
}

// The rows must be filled before they are animated. Those that are inactive, and so show no quest,
// are skipped.
void UINewQuest::ShowPage() {
    Refresh();
    for (const Ref<UINewQuest_Item>& row : lsr_mission->node()->below<UINewQuest_Item>(Inactive::skip))
        row->activeItemAni();
}

// ---- what it shows

void UINewQuest::Refresh() {
    // Summary, count and rows all read what this collects, so it has to run first.
    refreshQuestData();
    RefreshSummeryRewardState();
    call_get_reward = false;
    setShown(txt_empty, list_user_quest.empty());
    lsr_mission->totalCount = static_cast<int>(list_user_quest.size());
    lsr_mission->RefillCells();
}

void UINewQuest::refreshQuestData() {
    using namespace GameConst::NewQuest::QuestType;
    list_user_quest.clear();
    for (const auto& [slot, quest] : userData().quest_manager()->dic_user_quest) {
        if (quest->ref_id == 0) continue;  // an empty slot
        if (quest->type == mile_stone || quest->type == beginner_mile_stone)
            user_quest_summary = quest;
        else
            list_user_quest.push_back(quest);
    }
    std::ranges::stable_sort(list_user_quest, CompareMission);
}

// Waiting rewards first, those that were taken last.
bool UINewQuest::CompareMission(const Shared<UserQuest>& a, const Shared<UserQuest>& b) {
    // Tuples compare from the left and false comes before true. A finished quest 20 gives (false,
    // false, 20) and precedes an unfinished quest 10 with (false, true, 10). A rewarded quest 5
    // starts with true and comes after both, despite its lower id.
    const auto place = [](const UserQuest& quest) {
        return std::tuple(QuestExtention::isRewarded(quest), quest.status != GameConst::NewQuest::Status::complete,
                          quest.ref_id);
    };
    return place(*a) < place(*b);
}

void UINewQuest::setupItemMission(int index, UINewQuest_Item& row) const {
    // An index past the end passes null, which hides the row.
    row.setup(index < std::ssize(list_user_quest) ? list_user_quest[index] : nullptr);
}

void UINewQuest::RefreshSummeryRewardState() {
    summary->setActive(user_quest_summary != nullptr);
    if (!user_quest_summary) return;
    const UserQuest& quest = *user_quest_summary;

    txt_summary_desc->text = UINewQuest_Item::describe(quest);
    UINewQuest_Item::showProgress(gauge_summary, txt_summary_count, quest.p_cur, quest.p_goal);
    Icons::GetPaymentIcon(quest.reward_type, quest.reward_ref_id, into(img_reward));
    txt_reward_amount->text = times(quest.reward_amount);
    showResetTime();

    // The outline and the effect need the status alone, while the ready reward also needs
    // isComplete.
    const bool waits = quest.status == GameConst::NewQuest::Status::complete,
               is_ready = waits && QuestExtention::isComplete(quest);
    setShown(tr_completed, QuestExtention::isRewarded(quest));
    setShown(tr_complete_outline, waits);
    setShown(tr_complete_effect, waits);
    setShown(tr_reward_base[0], !is_ready);
    setShown(tr_reward_base[1], is_ready);
    if (is_ready)
        fire(animator_summary, "complete");
    else
        animator_summary->rebind();
}

// Remembers which renewal the shown time belongs to, so that onFrame can notice when it moves.
// Without one, the text is blank.
void UINewQuest::showResetTime() {
    const auto& renewal = userData().quest_manager()->quest_ns();
    _renewal = renewal ? renewal->quest_refresh_time : DateTime{};
    txt_reset_time->text = renewal ? StringManager::MakeTimeSpanString(renewal->getQuestRefreshRemainTime()) : "";
    _next_update_time.setIn(1);
}

void UINewQuest::onFrame() {
    if (!_next_update_time.isDue()) return;
    // Has to be read before showResetTime overwrites it.
    const DateTime shown = _renewal;
    showResetTime();
    // A renewal that moves by a day passes the limit of one hour and reloads the quests. A shift
    // of a few seconds doesn't.
    if (_renewal - shown > TimeSpan::fromSeconds(3600)) Refresh();  // a new day has brought other quests
}

// ---- claiming

void UINewQuest::OnBtnGetReward() {
    if (!user_quest_summary || user_quest_summary->status != GameConst::NewQuest::Status::complete) return;
    // The flag is set as it is tested, so a second tap sends nothing while the first claim is
    // under way.
    if (!std::exchange(call_get_reward, true)) callGetQuestReward(user_quest_summary, img_reward);
}

void UINewQuest::callGetQuestReward(const Shared<UserQuest>& quest, Ref<Image> icon) {
    // A copy: the answer may put the next quest into its slot.
    const auto showReward = [this, claimed = *quest, icon](const MsgPackMessage& answer) {
        productGetQuestReward(claimed, icon, rewardsOf(answer));
        RefreshSummeryRewardState();
        UISC_Quest::refreshOnBattleTab();
    };
    // The summary's lock is released whatever the answer. A row has its own lock, which setup
    // clears when Refresh refills the list, also after a refusal.
    HttpClient::Quest_Complete(quest->slot_id, underLock(this, {.always = [this] { call_get_reward = false; },
                                                                .refused = tellFailureAnd([this] { Refresh(); }),
                                                                .then = showReward}));
}

void UINewQuest::productGetQuestReward(const UserQuest& quest, Ref<Image> icon,
                                       const Shared<RewardDataSetForClient>& rewards) {
    // The icon tells who claimed: just the summary passes img_reward. If its answer holds no
    // rewards, the battle pass is asked to show points instead.
    if (icon == img_reward && !rewards) return UIBattlePass2::instance()->check_N_ProductGetPoint();
    // The list is refreshed when the show ends, not before, so the icon the reward flies from
    // still belongs to the claimed quest. The window may be gone by then, hence whileAlive.
    UIRewardRoot::Show({quest.reward_type, quest.reward_ref_id, quest.reward_amount, icon->node()}, 1.5f, true,
                       {.rewards = rewards, .end = whileAlive(this, [this] { Refresh(); })});
}

}  // namespace tarnhold
