#pragma once

#include "refdata/lobby/RefBuff.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/shop/RefVIP.h"
#include "ui/shop/Forward.h"

namespace tarnhold {

// What the monthly package holds: something at once, a board of daily rewards, and buffs.
class VIPRewardInfo {
public:
    struct Content {
        int type = -1, ref_id = 0, amount = 0;
    };
    struct Daily : Content {
        int total = 0;
    };

    std::vector<Content> contents;
    int vip_piece_id = -1, shop_id = -1;  // where they come from

    void Setup(const Row<RefShop>& row);
    void Setup(const Row<RefVIPPackagePiece>& piece);
    int max_count() const { return static_cast<int>(contents.size()); }
    int attendance_id() const;  // -1 without one
    Row<RefAttendance> GetAttendance() const;
    Content getDirectReward() const;
    Daily getDailyReward() const;
    std::vector<int> getListBuffId() const;
    Rows<RefBuff> getActiveBuffList() const;
    int active_buff_count() const { return static_cast<int>(getActiveBuffList().size()); }
    // For GetVIPPieceItemTitle.
    int getPackageStringKey(bool purchased) const;
};

}  // namespace tarnhold
