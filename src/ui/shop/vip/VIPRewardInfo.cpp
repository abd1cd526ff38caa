/*
 * Flattens a shop row or a VIP package piece into one list of contents and answers questions about
 * it. Each Setup starts from a blank object and records its source id only if it found contents,
 * so at most one of shop_id and vip_piece_id differs from -1. The queries look the referenced rows
 * up anew by id on each call.
 */
#include "ui/shop/vip/VIPRewardInfo.h"

#include "ui/shop/ShopKit.h"

namespace tarnhold {

void VIPRewardInfo::Setup(const Row<RefShop>& row) {
    *this = {};
    // A null row leaves the list empty and both ids at -1.
    if (!row) return;
    for (const auto& item : row->sub_item_list()) contents.push_back({item->type, item->ref_id, item->amount});
    if (!contents.empty()) shop_id = row->id;
}

void VIPRewardInfo::Setup(const Row<RefVIPPackagePiece>& piece) {
    *this = {};
    if (!piece) return;
    for (const auto& item : piece->list_piece_item)
        contents.push_back({item->reward_type, item->reward_ref_id, item->reward_amount});
    if (!contents.empty()) vip_piece_id = piece->id;
}

int VIPRewardInfo::attendance_id() const {
    const auto board = std::ranges::find(contents, Reward::attendance, &Content::type);
    return board == contents.end() ? -1 : board->ref_id;
}

Row<RefAttendance> VIPRewardInfo::GetAttendance() const {
    return shop::row<RefAttendance>(attendance_id());
}

// The first content that is neither a board nor a buff; without one, a default Content of type -1.
VIPRewardInfo::Content VIPRewardInfo::getDirectReward() const {
    for (const Content& content : contents)
        if (content.type != Reward::attendance && content.type != Reward::buff) return content;
    return {};
}

VIPRewardInfo::Daily VIPRewardInfo::getDailyReward() const {
    for (const Content& content : contents) {
        const auto board = content.type == Reward::attendance ? shop::row<RefAttendance>(content.ref_id) : nullptr;
        const auto first =
            board ? shop::row<RefAttendanceRewards>(RefAttendanceRewards::MakeKey(board->id, 1)) : nullptr;
        // A board without a row for its first step is passed over, and the next content is tried.
        if (!first) continue;
        const auto piece = shop::row<RefVIPPackagePiece>(vip_piece_id);
        // The total takes each day to pay as much as step 1: 30 expand_days with a first reward of
        // 100 make 3000. Without a piece row, the board's max_step counts as the days.
        return {{first->reward_type, first->reward_id, first->reward_amount},
                (piece ? piece->expand_days : board->max_step) * first->reward_amount};
    }
    return {{Reward::cash, 0, 100}, 0};
}

std::vector<int> VIPRewardInfo::getListBuffId() const {
    std::vector<int> ids;
    for (const Content& content : contents)
        if (content.type == Reward::buff) ids.push_back(content.ref_id);
    return ids;
}

Rows<RefBuff> VIPRewardInfo::getActiveBuffList() const {
    Rows<RefBuff> buffs;
    for (const int id : getListBuffId())
        if (const auto buff = shop::row<RefBuff>(id); buff && buff->activate) buffs.push_back(buff);
    return buffs;
}

int VIPRewardInfo::getPackageStringKey(bool purchased) const {
    // A piece's own id is the key while its row exists; purchased makes no difference here.
    if (vip_piece_id != -1) return shop::row<RefVIPPackagePiece>(vip_piece_id) ? vip_piece_id : -1;
    const auto row = shop::row<RefShop>(shop_id);
    if (!row) return -1;
    const auto board = GetAttendance();
    // With a param2 of 3 and a board of 28 steps, the key is 300000 + 10000 + 28 = 310028 before
    // the purchase and 300000 after it. Without a board, 30 steps are taken.
    return toInt32(row->param2) * 100'000 + (purchased ? 0 : 10'000 + (board ? board->max_step : 30));
}

}  // namespace tarnhold
