#pragma once

#include <set>

#include "engine/loop/Routine.h"
#include "ui/collection/packs/OpenPackData.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class Item_CardPack;
class OpenCardPack_CardItem;
class OpenCardPack_ResultItem;
struct RewardDataSetForClient;

// The show in which the player opens new packs: one after the other, each thing at a tap, and a summary of each pack.
//
//     if (!ShowOpenPacks(rewardsOf(answer), goOn)) goOn();
class UINewOpenCardPack : public UIWindow<UINewOpenCardPack> {
public:
    enum class OpenPhase : int {
        Init,
        Wait_Start_Pop,
        Wait_New_Card,
        In_Popping,
        Wait_Next_Pop,
        ShowResult,
        Complete_Product
    };
    using RewardSet = Shared<RewardDataSetForClient>;
    using Closed = std::function<void()>;

    Ref<Node> root_box, root_result, root_payment_result;
    Ref<OpenCardPack_CardItem> item_card;
    Ref<GridGroup> layoutGroup;
    Ref<OpenCardPack_ResultItem> item_card_result;
    std::array<Ref<OpenCardPack_ResultItem>, 3> item_payment_result;
    Ref<Timeline> timeline_result;
    Ref<Animator> animator_result;
    Ref<Text> txt_result_title, txt_screen;
    Ref<Button> btn_screen;

    AquirePrepareData prepare_data;

    void InitSingleton() override;
    void InitUserData() override;

    static bool isNewCard(int ref_card_id);

    // Each answers whether a show has begun. Only then the callback comes, once, when the player closes it. What the
    // packs hold is in the account by then; packs of one answer belong into one show, which counts all of them back.
    bool ShowOpen(const std::vector<int>& reward_types, const RewardSet& reward_info, Closed hide_callback = {});
    bool ShowOepnCardPack(const RewardSet& reward_info, Closed hide_callback = {});
    bool ShowOpenCardTicket(const RewardSet& reward_info, Closed hide_callback = {});
    bool ShowOpenRuneBox(const RewardSet& reward_info, Closed hide_callback = {});
    bool ShowOpenRandomPack(const RewardSet& reward_info, Closed hide_callback = {});
    // Tickets, rune boxes and packs.
    bool ShowOpenPacks(const RewardSet& reward_info, Closed hide_callback = {});
    // The same, and the set's own cards and runes come out of the first.
    bool ShowOpenBattleRewardPack(const RewardSet& reward_info, Closed hide_callback = {});
    // -1 stands for the player's league.
    bool ShowOpenSeasonRewawrdPack(int season_reward_id, const RewardSet& reward_info, Closed hide_callback = {});
    static int TranslateSeasonCardPackID(int card_pack_ref_id, int season_reward_id);

    OpenPhase phase() const { return _phase; }
    void OnBtnNext();
    void OnBtnBack();

    void OnAnimEventShowResultCard();
    void EndShowResult() { setPhase(OpenPhase::Complete_Product); }
    void onAnimEventShowScreenLock(float delay_time);

    FIELDS(UINewOpenCardPack, root_box, root_result, root_payment_result, item_card, layoutGroup, item_card_result,
           item_payment_result, timeline_result, animator_result, txt_result_title, txt_screen, btn_screen)
    BUTTONS(UINewOpenCardPack, OnBtnNext, OnBtnBack)
    CALLS(UINewOpenCardPack, OnAnimEventShowResultCard, EndShowResult, onAnimEventShowScreenLock)
    CUES("timeline_result: OnAnimEventShowResultCard EndShowResult")

private:
    static constexpr int payment_index_gold = 0, payment_index_ruby = 1, payment_index_event = 2;

    void queue(int reward_type, const RewardSet& rewards);
    void queueTickets(const RewardSet& rewards);
    void queueRuneBoxes(const RewardSet& rewards);
    void queuePacks(const RewardSet& rewards, std::optional<int> season_reward_id = {});
    bool ShowStart(Closed hide_callback);

    void setPhase(OpenPhase phase);
    void LoadPack();
    void waitForTap(std::string_view prompt_key);
    void revealOrSumUp();
    void StartOpen();
    void NextOpen();
    void reveal(std::string_view box_trigger, std::string_view item_trigger);
    void ShowResult();
    void addResult(const PackContainData& item);
    void layOutResult();
    void enlargeResult(Float2 cell, Float2 room);
    Routine showResultCards();
    void endShow();

    std::deque<OpenPackData> open_target_pack_data_queue;
    std::optional<OpenPackData> current_open_target;
    std::set<int> instance_new_alival_card;  // presented as new in this show
    OpenPhase _phase = OpenPhase::Init;
    Closed _end_callback;
    Ref<Item_CardPack> cardPack;
    Float3 _ori_box_position;
    PooledRows<OpenCardPack_ResultItem> _list_card_item;
};

}  // namespace tarnhold
