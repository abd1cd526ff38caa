#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

class UICashShop_NewCardPackItem;
class UserBuffInfo;

// The shop's page of chests, below the time of an event that fills them better.
class UICashShop_CardPack_Banner : public Component {
public:
    Ref<Node> tr_event_root, tr_item_root;
    Ref<Text> txt_remain_cardpack_buff_time;
    Ref<UICashShop_NewCardPackItem> item_source;
    bool init_data = false;  // the offers were read

    void Setup();
    void InitRefdata();
    void RefreshCardPackBuff();
    void RefreshItem();
    void onFrame() override;

    FIELDS(UICashShop_CardPack_Banner, tr_event_root, tr_item_root, txt_remain_cardpack_buff_time, item_source)

private:
    void showCountdown();

    Rows<RefCardPackGacha> _list_gacha;
    PooledRows<UICashShop_NewCardPackItem> _list_cardpack_item;
    Shared<UserBuffInfo> cardpack_buff_info;
    ScreenTimer _next_updage_time;
};

}  // namespace tarnhold
