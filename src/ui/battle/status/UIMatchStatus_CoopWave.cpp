/*
 * Lists the monsters of a co-op wave as cards, in a row at the top and in larger form in the
 * middle while the wave is announced. Both views are built from the same sorted list without
 * duplicates, taken from the room's spawn plan, and draw their cards from pools. refreshTopItem
 * also notes whether its row holds a boss, and updateUI later picks the announcement by that note.
 * The row must therefore still show the announced wave when updateUI runs.
 */
#include "ui/battle/status/UIMatchStatus_CoopWave.h"

#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "refdata/modes/RefMatchReward.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UICoopCard.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"

namespace tarnhold {
namespace {

struct WaveCard {
    Shared<LogicMatchCard> card;
    int ref_id;
    bool is_boss;
};

// Each kind once, from left to right and then in the order of their coming.
std::vector<WaveCard> cardsOfWave(const LogicMatchRoom_Coop_Pve_Re& room, bool current) {
    auto plan = current ? room.getCurrentWaveSpawnInfo() : room.getReserveWaveSpawnInfo();
    // Sorted by position first and by spawn frame second; groups equal in both keep the order of
    // the plan.
    std::ranges::stable_sort(
        plan, {}, [](const SpawnActorInfo& group) { return std::pair(group.pos_index, group.remain_spawn_frame); });
    std::vector<WaveCard> cards;
    for (const SpawnActorInfo& group : plan) {
        const auto card = room.getAiBrain()->getCardDeck().FindRealCard(group.ref_id);
        // A group whose card isn't in the deck of the AI is left out. Of several groups with one
        // ref_id the first counts, and its position decides whether the card is a boss.
        if (card && std::ranges::find(cards, group.ref_id, &WaveCard::ref_id) == cards.end())
            cards.push_back({card, group.ref_id, group.pos_index == GameConst::CoopPvE::PosIndex::spawn_center_boss});
    }
    return cards;
}

}  // namespace

void UIMatchStatus_CoopWave::setup(const Shared<LogicMatchRoom>& room) {
    _match_room_coop = std::dynamic_pointer_cast<LogicMatchRoom_Coop_Pve_Re>(room);
    // The source card is the pattern for the pooled ones and isn't shown itself.
    hideEach(item_source_card, tr_top_root, tr_center_root);
    node()->setActive(true);
}

void UIMatchStatus_CoopWave::ClearPreparedCards() {
    _list_coop_card_top_right.clear();
    _list_coop_card_center.clear();
}

void UIMatchStatus_CoopWave::refreshTopItem(bool current) {
    const auto room = _match_room_coop.lock();
    if (!room) return;
    _boss = false;
    _list_coop_card_top_right.hideFrom(0);
    const std::vector<WaveCard> cards = cardsOfWave(*room, current);
    tr_top_root->setActive(!cards.empty());  // nothing follows the last wave
    constexpr float gap = 3;
    const auto sizeOf = [&](const WaveCard& shown) { return arr_card_item_size[shown.is_boss ? 1 : 0]; };
    float width = 0;
    for (const WaveCard& shown : cards) width += sizeOf(shown).x + gap;
    // Three cards 50 wide need 3 * (50 + 3) = 159, so a parent 106 wide shrinks them by 106 / 159,
    // about 0.67. Cards are never enlarged, and the lower bound of 1 avoids a division by zero for
    // an empty row.
    const float shrinking = std::min(tr_right_parent->size().x / std::max(width, 1.0f), 1.0f);
    int count = 0;
    for (const WaveCard& shown : cards) {
        const auto item = _list_coop_card_top_right.take(count++, item_source_card, tr_right_parent);
        const Float2 size = sizeOf(shown) * shrinking;
        // A pooled card may still carry the scale of its last use.
        item->node()->setScale({1, 1, 1});
        item->setup(shown.card);
        item->setItemSize(size.x, size.y);
        _boss |= shown.is_boss;
    }
}

void UIMatchStatus_CoopWave::refreshCenterItem() {
    const auto room = _match_room_coop.lock();
    if (!room) return;
    _list_coop_card_center.hideFrom(0);
    hideEach(item_boss, txt_boss_desc);
    int count = 0;
    for (const WaveCard& shown : cardsOfWave(*room, true)) {
        // The boss has an item of its own and takes no index from the pool, so the ordinary cards
        // stay without a gap.
        if (shown.is_boss) {
            txt_boss_desc->text = StringManager::GetActorDesc(shown.ref_id);
            setShown(txt_boss_desc, true);
            item_boss->setup(shown.card);
            continue;
        }
        const auto item = _list_coop_card_center.take(count++, item_source_card, tr_center_parent);
        item->setItemSize(arr_card_item_size[2].x, arr_card_item_size[2].y);
        item->setup(shown.card);
    }
}

void UIMatchStatus_CoopWave::updateUI() {
    const auto room = _match_room_coop.lock();
    if (!room) return;
    refreshCenterItem();
    // When a player comes back into the match, the whole wave may be on the field already.
    tr_center_root->setActive(!cardsOfWave(*room, true).empty());
    // The index chooses the timeline: 1 for a wave with a boss, 0 for an ordinary one.
    UIMatchStatus2::instance()->productCoopNextWave(_boss ? 1 : 0, UIMatchStatus2::announce_play);

    const LogicMatchRoomCreateInfo& info = room->getCreateInfo();
    const int league_id = room->getBrain(info.getMemberIDFromClientID(info.getClientID())).getUserData()->league_id;
    const int wave = room->getWaveSequence();
    txt_acc_gold->text = grouped(toInt32(RefMatchRewardByDaily::getCooPRewardAmountFromWaveID(league_id, wave)));
    setShown(tr_spoils, MainBattleCoopTicket::paysForWaves());
}

void UIMatchStatus_CoopWave::activeCardScale() {
    tr_center_root->setActive(false);  // the announcement ends with it
    // The pool may hold hidden cards from a longer row, which are passed over.
    for (const auto& card : _list_coop_card_top_right)
        if (card->node()->active()) card->activeScaleAni();
}

}  // namespace tarnhold
