#pragma once

#include "net/api/HttpClient.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIItem;
struct UserAttendanceSlot;
struct UserShopAttendanceReward;

// What the days and the goods of the monthly board have in common: a reward that waits, or is taken.
class UIEventAttendanceReward_Item : public Component {
public:
    Ref<UIItem> item_source;
    Ref<Node> items_root, tr_effect, tr_complete;
    Ref<Text> txt_day, txt_reward_name;
    Ref<Button> btn_get;

    void OnDownCardPack();

    FIELDS(UIEventAttendanceReward_Item, item_source, items_root, tr_effect, tr_complete, txt_day, txt_reward_name,
           btn_get)
    BUTTONS(UIEventAttendanceReward_Item, OnDownCardPack)

protected:
    // Type 0 is none.
    void showReward(int type, int ref_id, int amount, const std::string& name);
    void showGoods(const UserShopAttendanceReward& goods);
    AnswerCallback claiming();

private:
    PooledRows<UIItem> _list_items;
    int _reward_card_pack_id = -1;
};

class UIEventAttendanceReward_Item_Day : public UIEventAttendanceReward_Item {
public:
    Ref<Animator> animator;

    void Setup(const Shared<UserAttendanceSlot>& slot, int day);
    void OnBtnGet();

    FIELDS(UIEventAttendanceReward_Item_Day, animator)
    BUTTONS(UIEventAttendanceReward_Item_Day, OnBtnGet)

private:
    Shared<UserAttendanceSlot> attendance_slot;
};

// What a week offers at a lower price. It is covered until the week's last day.
class UIEventAttendanceReward_Item_Week : public UIEventAttendanceReward_Item {
public:
    Ref<Node> tr_hidden, tr_reward, tr_discount;
    Ref<Text> txt_hidden_notice, txt_price, txt_discount;
    Ref<Image> img_price;

    // Without a row only the day is written.
    void Setup(const Shared<UserShopAttendanceReward>& row, float discount, int board_id, int day);
    void Show(bool hidden, bool reward, bool sold_out);
    void OnBtnBuyItem();

    FIELDS(UIEventAttendanceReward_Item_Week, tr_hidden, tr_reward, tr_discount, txt_hidden_notice, txt_price,
           txt_discount, img_price)
    BUTTONS(UIEventAttendanceReward_Item_Week, OnBtnBuyItem)

private:
    bool CheckPaymentCondition() const;
    void Send_ItemBuy_Req();

    Shared<UserShopAttendanceReward> attendance_slot;
    int attendance_id = 0, day_count = 0;
};

// The gift for all days together.
class UIEventAttendanceReward_Item_Week_Last : public UIEventAttendanceReward_Item {
public:
    Ref<Text> txt_payment;

    void Setup(const Shared<UserShopAttendanceReward>& row, int board_id, int day);
    void OnBtnGetItem();

    FIELDS(UIEventAttendanceReward_Item_Week_Last, txt_payment)
    BUTTONS(UIEventAttendanceReward_Item_Week_Last, OnBtnGetItem)

private:
    Shared<UserShopAttendanceReward> attendance_slot;
    int attendance_id = 0;
};

}  // namespace tarnhold
