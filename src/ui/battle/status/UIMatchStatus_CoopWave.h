#pragma once

#include "match/Forward.h"
#include "ui/battle/Forward.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

class LogicMatchRoom_Coop_Pve_Re;

// What comes with the waves of a co-op match: the next one's in a row at the top, the present one's in the middle.
class UIMatchStatus_CoopWave : public Component {
public:
    Ref<Node> tr_top_root, tr_center_root, tr_right_parent, tr_center_parent;
    std::array<Float2, 3> arr_card_item_size;  // at the top, a boss there, in the middle
    Ref<UICoopCard> item_boss, item_source_card;
    Ref<Text> txt_boss_desc, txt_acc_gold;
    Ref<Node> tr_spoils;

    void setup(const Shared<LogicMatchRoom>& room);
    void ClearPreparedCards();
    void refreshTopItem(bool current);
    void refreshCenterItem();
    void updateUI();
    void activeCardScale();

    FIELDS(UIMatchStatus_CoopWave, tr_top_root, tr_center_root, tr_right_parent, tr_center_parent, arr_card_item_size,
           item_boss, item_source_card, txt_boss_desc, txt_acc_gold, tr_spoils)

private:
    std::weak_ptr<LogicMatchRoom_Coop_Pve_Re> _match_room_coop;
    PooledRows<UICoopCard> _list_coop_card_top_right, _list_coop_card_center;
    bool _boss = false;  // the row at the top shows one
};

}  // namespace tarnhold
