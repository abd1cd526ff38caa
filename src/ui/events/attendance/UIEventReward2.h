#pragma once

#include <functional>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIEventReward_Item;
struct RefAttendance;
struct RefAttendanceRewards;
struct RefEventPanelAttendance;
struct RewardDataSetForClient;
struct UserAttendance;
struct UserAttendanceSlot;

// The board of daily gifts for new players, for those who return, and for a chain of days. The monthly board is
// UIEventAttendanceReward; the look-ups here serve both.
class UIEventReward2 : public UIWindow<UIEventReward2> {
public:
    using Done = std::function<void()>;
    using Slots = std::vector<Shared<UserAttendanceSlot>>;

    Ref<UIBlurredBackground> background;
    Ref<Node> rt_panel, top_base, in_base, tr_content_root, tr_vertical_root;
    Ref<Image> icon_title, move_cash_template;
    Ref<Text> txt_title, txt_refresh_remain_time;
    Ref<UIEventReward_Item> item_source, item_source_cameback, item_reward_last;
    float refresh_product_disappear_delay = 1, refresh_product_appear_delay = 1;
    Ref<Node> _root_popup_desc, _popup_board_root;
    std::vector<Ref<Node>> _tailes;  // by the place in a row
    Ref<Text> _reward_title, _reward_desc;

    bool show_product = false;  // a banner for today's gift is due

    void InitSingleton() override;
    void InitUserData() override { access_time = DateTime::localNow(); }
    void Show() override;  // an error: it needs its event
    void Show(const Row<RefEventPanelAttendance>& event);
    void RefreshAttendance();
    void RefreshNotiState();
    void Hide() override;
    void HideNLockAni() override;
    void PushTurnOn() override;
    void OnBtnClose();
    void OnOpenProfile();

    // The callback stays away when the board begins anew.
    void OnBtnReward(Ref<UIEventReward_Item> item, Done result_callback);
    void OnPointRewardItem(Ref<UIEventReward_Item> item, int tail_index);
    void OnPointReleaseRewardItem() { _root_popup_desc->setActive(false); }

    // Whether any running board has a gift to claim.
    int getAttendanceNoticeState() const;
    // Of the board that was shown last.
    int RemainAttendanceCount() const;
    bool CheckRefreshSlot() const;

    void RefreshProductState();
    void ProductAttendance();
    // Shows each running board in turn, once the lobby has settled.
    void ShowLoginTime(Done end_callback);
    static Routine ShowStarterPackage_();

    // ---- look-ups
    static void showBoard(const Row<RefEventPanelAttendance>& event);  // on the screen of its kind
    static void closeBoards();                                         // of both kinds, which lie over all tabs
    static bool isMonthly(int att_id);
    static std::string_view titleKey(int att_id);
    static bool hasClaimableDay(int att_id);
    static Rows<RefEventPanelAttendance> FindActivatedAttendances();
    static Row<RefAttendance> CheckAndGetActiveRefAttendance(const Row<RefEventPanelAttendance>& ref_event);
    static Row<RefAttendance> GetRefAttendance(int id);
    static Shared<UserAttendance> getUserAttendance(int id);
    static Shared<UserAttendance> getUserAttendance_Type(int type);
    static Slots getAttendanceReward(int att_id);  // by their days
    static Shared<UserAttendanceSlot> getAttendanceReward_Step(int att_id, int step);
    static Rows<RefAttendanceRewards> getRefattendanceReward(const Row<RefAttendance>& ref_att);
    static Rows<RefAttendanceRewards> getRefAttendanceReward_From_Type(int type);
    static Rows<RefAttendanceRewards> getRefAttendanceReward(int id, int type);
    static bool CheckMarkComBackAttendance(int att_id, int att_step);
    static bool IsRemainRewardable(const Row<RefEventPanelAttendance>& ref_attendance_panel);
    static std::string getRewardString(const Shared<UserAttendanceSlot>& slot);
    static std::string nextDayText(const UserAttendance& attendance);

    // ---- notifications, in seconds from now. Those of the night wait for the morning.
    static double secondsUntilPush(DateTime local_time);
    static double PushUseLocalSecond(const Shared<UserAttendance>& user_att);
    static double PushUseTurnOffLocalSecond(int days);
    static std::vector<int> monthlyBoardPushSeconds();

    void onFrame() override;

    FIELDS(UIEventReward2, background, rt_panel, top_base, in_base, tr_content_root, tr_vertical_root, icon_title,
           move_cash_template, txt_title, txt_refresh_remain_time, item_source, item_source_cameback, item_reward_last,
           refresh_product_disappear_delay, refresh_product_appear_delay, _root_popup_desc, _popup_board_root, _tailes,
           _reward_title, _reward_desc)
    BUTTONS(UIEventReward2, OnBtnClose)
    CALLS(UIEventReward2, OnOpenProfile)

private:
    void RefreshTitle();
    void RefreshRemainTime();
    void RefreshItem();
    Ref<UIEventReward_Item> prepareItem(Ref<UIEventReward_Item> source, int row_index);
    std::vector<Ref<Animator>> dayAnimators() const;
    void present(Ref<UIEventReward_Item> item, const UserAttendanceSlot& day, bool is_new_card,
                 const Shared<RewardDataSetForClient>& rewards, Done complete);
    Routine StartMoveEffect_(Ref<UIEventReward_Item> item, int reward_type, int amount, Done complete_callbak);
    Routine RefreshProduct_();
    Routine showBanner(int attend_id, int attend_step);
    static Routine showBoards(Rows<RefEventPanelAttendance> boards, Done end_callback);

    static inline DateTime access_time;  // local, of the login
    Row<RefAttendance> ref_attendance;
    Shared<UserAttendance> _current_attendance;
    std::vector<Ref<Node>> _list_tr_vertical;
    PooledRows<UIEventReward_Item> _list_reward_item;
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold
