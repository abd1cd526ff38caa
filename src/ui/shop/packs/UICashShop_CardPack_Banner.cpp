/*
 * Lists the card pack offers and shows how long a bonus on packs still runs. Setup reads the
 * offers once, then refreshes the bonus, and the rows with it. While a bonus of the counting kind
 * runs, a timer checked in onFrame renews its text; the other kind shows a fixed end date.
 */
#include "ui/shop/packs/UICashShop_CardPack_Banner.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/packs/UICashShop_NewCardPackItem.h"
#include "userdata/rewards/UserBuffManager_Client.h"

namespace tarnhold {

void UICashShop_CardPack_Banner::Setup() {
    setShown(item_source, false);
    if (!std::exchange(init_data, true)) InitRefdata();
    RefreshCardPackBuff();
    // RefreshCardPackBuff already refreshes the rows of an active page, so this covers only the
    // inactive one and no row is set up twice.
    if (!node()->active()) RefreshItem();
}

void UICashShop_CardPack_Banner::InitRefdata() {
    _list_gacha = rowsWhere<RefCardPackGacha>([](const auto& gacha) { return gacha.view_seq != -1; });
    std::ranges::stable_sort(_list_gacha, {}, [](const auto& gacha) { return gacha->view_seq; });
}

void UICashShop_CardPack_Banner::RefreshCardPackBuff() {
    cardpack_buff_info = userData().getUserBuffActiveInfo(GameConst::Buff::Type::unpack_card_pack_bonus);
    const bool runs = cardpack_buff_info && cardpack_buff_info->is_active;
    setShown(tr_event_root, runs);
    // Stopped before the kind is known, so that a countdown from an earlier bonus cannot overwrite
    // a date or run on after the end.
    _next_updage_time.stop();
    if (runs && cardpack_buff_info->type_user_buff) {
        showCountdown();
    } else if (runs) {
        // The half second keeps the minute from slipping back: an end reckoned as 11:59:59.7
        // becomes 12:00:00.2 and prints as 12:00, not 11:59.
        const DateTime end =
            DateTime::localNow() + cardpack_buff_info->current_remain_end_time() + TimeSpan::fromSeconds(0.5);
        setText(txt_remain_cardpack_buff_time, uiText("SHOP_EVENT_TOEND", end.ToString("yyyy/MM/dd HH:mm")));
    }
    if (node()->active()) RefreshItem();
}

void UICashShop_CardPack_Banner::showCountdown() {
    // The timer is set anew on each call, which keeps the countdown going from onFrame.
    _next_updage_time.setIn(1);
    setText(txt_remain_cardpack_buff_time,
            uiText("SHOP_EVENT_COUNTDOWN",
                   StringManager::MakeTimeSpanString(cardpack_buff_info->current_remain_end_time())));
}

void UICashShop_CardPack_Banner::onFrame() {
    if (_next_updage_time.isDue()) showCountdown();
}

// The last of the list stands first.
void UICashShop_CardPack_Banner::RefreshItem() {
    for (int index = 0; const auto& gacha : _list_gacha) {
        const auto row = index < _list_cardpack_item.size() ? _list_cardpack_item.at(index)
                                                            : _list_cardpack_item.add(item_source, tr_item_root);
        row->Setup(gacha);
        row->node()->moveFirst();
        if (const auto board = Icons::GetCashshopCardboxBase(index); board && row->img_base)
            row->img_base->sprite = board;
        // The index moves on here, after the board was chosen by it. Of three offers the first two
        // get a line and the third none.
        setShown(row->trLine, ++index < std::ssize(_list_gacha));
    }
}

}  // namespace tarnhold
