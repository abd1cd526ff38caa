/*
 * Runs the show in which queued packs are opened one by one. The ShowOpen functions turn a reward
 * set into a queue of OpenPackData, and ShowStart begins if anything was queued. From there
 * setPhase is the hub: taps through OnBtnNext, the finished model load, the end of a card's
 * animation and the cues of the result timeline each move the phase on. A pack goes through
 * loading, a reveal for each item and a summary; then the next pack is loaded, or endShow closes
 * the window and calls back.
 */
#include "ui/collection/packs/UINewOpenCardPack.h"

#include "engine/animation/Timeline.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/pack_info/Item_CardPack.h"
#include "ui/collection/packs/OpenCardPack_CardItem.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/shared/UIShared.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {

using namespace collection;

void UINewOpenCardPack::InitSingleton() {
    UIWindow::InitSingleton();
    // The box's drawn place, to which LoadPack returns it for every pack.
    _ori_box_position = root_box->position();
}

void UINewOpenCardPack::InitUserData() {
    // A return to start-up may have cut a show short.
    if (!isOpen()) open_target_pack_data_queue.clear();
}

// A card the player does not own counts as new here, whereas revealOrSumUp presents only owned
// cards that still carry the new flag.
bool UINewOpenCardPack::isNewCard(int ref_card_id) {
    const auto card = userData().FindCard(ref_card_id);
    return !card || card->is_newalival();
}

// ---- what there is to open

bool UINewOpenCardPack::ShowOpen(const std::vector<int>& reward_types, const RewardSet& reward_info,
                                 Closed hide_callback) {
    // The order of the types is the order of opening. A type that queue does not know adds
    // nothing.
    for (const int type : reward_types) queue(type, reward_info);
    return ShowStart(std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOepnCardPack(const RewardSet& reward_info, Closed hide_callback) {
    return ShowOpen({RewardType::unpack_card_pack}, reward_info, std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOpenCardTicket(const RewardSet& reward_info, Closed hide_callback) {
    return ShowOpen({RewardType::card_ticket}, reward_info, std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOpenRuneBox(const RewardSet& reward_info, Closed hide_callback) {
    return ShowOpen({RewardType::rune_box}, reward_info, std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOpenRandomPack(const RewardSet& reward_info, Closed hide_callback) {
    return ShowOpen({RewardType::card_by_rarity}, reward_info, std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOpenPacks(const RewardSet& reward_info, Closed hide_callback) {
    return ShowOpen({RewardType::card_ticket, RewardType::rune_box, RewardType::unpack_card_pack}, reward_info,
                    std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOpenBattleRewardPack(const RewardSet& reward_info, Closed hide_callback) {
    queueTickets(reward_info);
    queueRuneBoxes(reward_info);
    queuePacks(reward_info);
    // The extras need a first pack to come out of, so this follows the queueing. It must also
    // precede ShowStart, which takes that pack off the queue.
    if (reward_info && !open_target_pack_data_queue.empty())
        open_target_pack_data_queue.front().addExtras(*reward_info);
    return ShowStart(std::move(hide_callback));
}

bool UINewOpenCardPack::ShowOpenSeasonRewawrdPack(int season_reward_id, const RewardSet& reward_info,
                                                  Closed hide_callback) {
    queuePacks(reward_info, season_reward_id);
    return ShowStart(std::move(hide_callback));
}

void UINewOpenCardPack::queue(int reward_type, const RewardSet& rewards) {
    switch (reward_type) {
        case RewardType::card_ticket:
            return queueTickets(rewards);
        case RewardType::rune_box:
            return queueRuneBoxes(rewards);
        case RewardType::unpack_card_pack:
            return queuePacks(rewards);
        case RewardType::card_by_rarity:
            // The set is tested here because ofOneRarity takes it by reference; the other queue
            // functions test it themselves.
            if (const auto pack = rewards ? OpenPackData::ofOneRarity(*rewards) : std::nullopt)
                open_target_pack_data_queue.push_back(*pack);
    }
}

void UINewOpenCardPack::queueTickets(const RewardSet& rewards) {
    if (!rewards) return;
    for (const auto& ticket : rewards->array_card_ticket)
        open_target_pack_data_queue.push_back(
            OpenPackData::of(RewardType::card_ticket, ticket.ticket_id, ticket.reward_data_set));
}

void UINewOpenCardPack::queueRuneBoxes(const RewardSet& rewards) {
    if (!rewards) return;
    for (const auto& box : rewards->array_rune_box)
        open_target_pack_data_queue.push_back(
            OpenPackData::of(RewardType::rune_box, box.rune_box_id, box.reward_data_set));
}

void UINewOpenCardPack::queuePacks(const RewardSet& rewards, std::optional<int> season_reward_id) {
    if (!rewards) return;
    // Only the first set of each pack id is used. An id without sets is still queued, with a null
    // set.
    for (const auto& [id, sets] : rewards->array_card_pack_unpack_result) {
        const int shown_id = season_reward_id ? TranslateSeasonCardPackID(id, *season_reward_id) : id;
        open_target_pack_data_queue.push_back(
            OpenPackData::of(RewardType::unpack_card_pack, shown_id, sets.empty() ? nullptr : sets[0]));
    }
}

// The first virtual pack that has this pack as its original and meets one of the three further
// conditions gives the id. Without such a row the id stays as it was.
int UINewOpenCardPack::TranslateSeasonCardPackID(int card_pack_ref_id, int season_reward_id) {
    if (season_reward_id == -1) season_reward_id = userData().league()->cur_league_ref_id;
    const auto found = firstRow<RefCardPackVirtual>([&](const RefCardPackVirtual& row) {
        const auto isItsReward = [&](const Row<RefLeague>& league) {
            return league->season_reward_id == row.card_pack_ref_id;
        };
        return row.original_card_pack_ref_id == card_pack_ref_id &&
               (std::ranges::any_of(RefLeague::league_list, isItsReward) || row.card_pack_ref_id == season_reward_id ||
                row.league_ref_id >= RefLeague::champions_league_id);
    });
    return found ? found->card_pack_ref_id : card_pack_ref_id;
}

// ---- the show

bool UINewOpenCardPack::ShowStart(Closed hide_callback) {
    if (open_target_pack_data_queue.empty()) return false;
    // Build needs the whole queue, and setPhase below moves the first pack out of it at once.
    prepare_data.Build(open_target_pack_data_queue);
    Show();
    // Emptied once per show, not per pack, so a card presented in the first pack is still marked
    // as new in the summary of a later one.
    instance_new_alival_card.clear();
    _end_callback = std::move(hide_callback);
    setPhase(OpenPhase::Init);
    return true;
}

// Enters a phase and does its opening work. Init and ShowResult set work going that moves on by
// itself later; the phases that call waitForTap stay until OnBtnNext.
void UINewOpenCardPack::setPhase(OpenPhase phase) {
    _phase = phase;
    switch (phase) {
        case OpenPhase::Init:
            return LoadPack();
        case OpenPhase::Wait_Start_Pop:
            return waitForTap("GACHA_PROD_OPEN_LB");
        case OpenPhase::Wait_New_Card:
        case OpenPhase::In_Popping:
            return setShown(txt_screen, false);
        case OpenPhase::Wait_Next_Pop:
            return waitForTap("TUTORIAL_BTN_NEXT");
        // The timeline is wound back because it plays again for each pack. Its cues uncover the
        // cells and end this phase; the screen button stays hidden until then.
        case OpenPhase::ShowResult:
            setShown(timeline_result, true);
            timeline_result->setTime(0);
            timeline_result->play();
            return animator_result->setEnabled(true);
        case OpenPhase::Complete_Product:
            waitForTap("TUTORIAL_BTN_NEXT");
            return UIShared::instance()->Show(0, this);
    }
}

// OnBtnNext hides both again, so each wait takes a single tap.
void UINewOpenCardPack::waitForTap(std::string_view prompt_key) {
    setShown(btn_screen, true);
    showText(txt_screen, uiText(prompt_key));
}

// Clears away the pack before and loads the next. The queue must not be empty: ShowStart and
// OnBtnNext both check that first.
void UINewOpenCardPack::LoadPack() {
    UIShared::instance()->Hide();
    // showResultCards of the last summary may still be waiting between two cells and must not run
    // on into this pack.
    engine::stopAll(this);
    Item_CardPack::giveBack(cardPack);
    showAll(std::array{root_result, timeline_result->node(), btn_screen->node(), item_card->node()}, false);
    animator_result->setEnabled(false);
    current_open_target = std::move(open_target_pack_data_queue.front());
    open_target_pack_data_queue.pop_front();

    UINetworkLoading::instance()->Show();
    setShown(root_box, true);
    root_box->setPosition(_ori_box_position);
    // The phase stays Init until the model arrives, so no tap prompt appears before that. The
    // model may be null; the show then goes on without it, which is why later uses of cardPack
    // test it.
    Item_CardPack::load(current_open_target->modelName(), root_box, node(), [this](Ref<Item_CardPack> model) {
        Item_CardPack::giveBack(cardPack);
        cardPack = model;
        // The counter of remaining items stays hidden until reveal has a number for it.
        if (model && model->txt_total_count) setShown(model->txt_total_count->node()->parent(), false);
        setPhase(OpenPhase::Wait_Start_Pop);
        UINetworkLoading::instance()->Hide();
    });
}

void UINewOpenCardPack::OnBtnNext() {
    // Hidden before the switch, because a branch may lead to waitForTap, which shows both again.
    setShown(btn_screen, false);
    setShown(txt_screen, false);
    switch (_phase) {
        case OpenPhase::Wait_Start_Pop:
        case OpenPhase::Wait_Next_Pop:
            return revealOrSumUp();
        case OpenPhase::In_Popping:
            if (cardPack) setShown(cardPack->open_effect, false);
            return item_card->SkipAnimation();
        case OpenPhase::Complete_Product:
            return open_target_pack_data_queue.empty() ? endShow() : setPhase(OpenPhase::Init);
        default:
            return;
    }
}

// Counts as a tap on the screen, and does nothing while no tap is awaited.
void UINewOpenCardPack::OnBtnBack() {
    if (collection::isShown(btn_screen)) OnBtnNext();
}

// A card that the player has for the first time is presented before it comes out.
void UINewOpenCardPack::revealOrSumUp() {
    if (current_open_target->remain() <= 0) return ShowResult();
    // Reads the phase when it runs, which may be after the new card window closes; the phase has
    // not changed by then. The unused bool lets it serve as that window's callback as well as a
    // plain call.
    const auto goOn = [this](bool = false) { _phase == OpenPhase::Wait_Start_Pop ? StartOpen() : NextOpen(); };
    const PackContainData& item = current_open_target->Current();
    const auto owned = item.reward_type == RewardType::card ? userData().FindCard(item.id) : nullptr;
    if (!owned || !owned->is_newalival()) return goOn();
    // The summary asks this set, not the card's own flag, which cells to mark as new.
    instance_new_alival_card.insert(item.id);
    UINewCardInfo::instance()->Show(makeShared<CardItem>(item.id, 1, toInt32(item.amount)), goOn);
}

void UINewOpenCardPack::StartOpen() {
    playOutgame("cardpack_open", node());
    reveal(Const::LootBox_Trigger_Open, OpenCardPack_CardItem::open_start_trigger);
}

void UINewOpenCardPack::NextOpen() {
    playOutgame("box_open", node(), 0.5f);
    reveal(Const::LootBox_Trigger_Loop, OpenCardPack_CardItem::next_open_start_trigger);
}

// Show must take the current item before MoveNext steps past it, and the counter is read after.
// With 3 items left it shows 2, and after the last one it is hidden.
void UINewOpenCardPack::reveal(std::string_view box_trigger, std::string_view item_trigger) {
    if (cardPack) fire(cardPack->animator(), box_trigger);
    item_card->Show(current_open_target->Current(), item_trigger, [this] { setPhase(OpenPhase::Wait_Next_Pop); });
    current_open_target->MoveNext();
    if (const Ref<Text> left = cardPack ? cardPack->txt_total_count : nullptr) {
        left->text = numberText(current_open_target->remain());
        setShown(left->node()->parent(), current_open_target->remain() > 0);
    }
    setPhase(OpenPhase::In_Popping);
}

// ---- the summary

void UINewOpenCardPack::ShowResult() {
    _list_card_item.clear();
    // layOutResult treats any shown slot as a payment of this pack, so those of the pack before
    // must go first.
    showAll(item_payment_result, false);
    setShown(root_result, true);
    showAll(std::array{root_box, item_card->node()}, false);
    txt_result_title->text = uiText(
        current_open_target->reward_type() == RewardType::rune_box ? "RUNE_TITLE" : "GACHA_TOTAL_REWARD_CARD_TITLE");

    // All gold ends in one slot: 200 of replaced gold and items of 50 and 30 show as 280. An item
    // replaced by gold with no amount left gets no cell of its own.
    std::int64_t gold = current_open_target->replaced_gold_amount();
    for (const PackContainData& item : current_open_target->contain_all()) {
        if (item.reward_type == RewardType::gold)
            gold += item.amount;
        else if (item.amount > 0 || !item.is_replaced_gold())
            addResult(item);
    }
    if (gold > 0) item_payment_result[payment_index_gold]->SetupReward(RewardType::gold, 0, gold);
    layOutResult();
    setPhase(OpenPhase::ShowResult);
}

void UINewOpenCardPack::addResult(const PackContainData& item) {
    if (item.reward_type == RewardType::cash || item.reward_type == RewardType::event_treasure) {
        const int index = item.reward_type == RewardType::cash ? payment_index_ruby : payment_index_event;
        return item_payment_result[index]->SetupReward(item.reward_type, item.id, item.amount);
    }
    const auto cell = _list_card_item.add(item_card_result, layoutGroup->node());
    cell->SetupCard(item, instance_new_alival_card.contains(item.id));
    // Covered at first; showResultCards uncovers the cells in turn.
    cell->setRevealed(false);
}

// Needs all cells and payments in place, since their number and presence decide the measures.
void UINewOpenCardPack::layOutResult() {
    struct Cells {
        Float2 size, spacing;
        float scale;
    };
    constexpr Cells of_shop{{110, 110}, {-3, 9}, 1}, few{{75, 90}, {11.44f, 9}, 0.85f},
        many{{60, 90}, {11.44f, 9}, 0.7f};
    // Only the ids of unpacked packs are looked up in this table; for tickets and rune boxes the
    // number of cells decides alone.
    const auto pack = current_open_target->reward_type() == RewardType::unpack_card_pack
                          ? RefDataManager::GetRefData<RefCardPack>(current_open_target->ref_id())
                          : nullptr;
    // Outside the shop style, 10 cells still get the larger size and 11 the smaller.
    const Cells& cells = pack && pack->effect_string == "shop" ? of_shop : _list_card_item.size() <= 10 ? few : many;
    layoutGroup->cell_size = cells.size;
    layoutGroup->spacing = cells.spacing;
    for (const auto& cell : _list_card_item) cell->img_card_icon->node()->setScale({cells.scale, cells.scale, 1});

    const bool has_payment =
        std::ranges::any_of(item_payment_result, [](auto each) { return collection::isShown(each); });
    setShown(root_payment_result, has_payment);
    // Shown payments take 60 of the height.
    const Float2 room{430, has_payment ? 360.0f : 420.0f};
    enlargeResult(cells.size + cells.spacing, room);
}

// As many rows as make the cells largest, up to a half larger than drawn.
void UINewOpenCardPack::enlargeResult(Float2 cell, Float2 room) {
    // At least 1, so an empty result gives no zero size to divide by.
    const int count = std::max(1, static_cast<int>(_list_card_item.size()));
    float largest = 0;
    for (int rows = 1; rows <= count; ++rows) {
        // Rounded up, so 10 cells in 3 rows need 4 columns.
        const int columns = (count + rows - 1) / rows;
        const Float2 size{cell.x * static_cast<float>(columns), cell.y * static_cast<float>(rows)};
        // Ten cells of 86.44 by 99 in a room of 430 by 420 scale to about 0.99 in 2 rows, 1.24 in
        // 3 and 1.06 in 4, so 3 rows win.
        const float scale = std::min({room.x / size.x, room.y / size.y, 1.5f});
        // On equal scales the fewer rows stay.
        if (scale <= largest) continue;
        largest = scale;
        layoutGroup->columns = columns;
        layoutGroup->node()->setWidth(size.x);
        layoutGroup->node()->setHeight(size.y);
    }
    layoutGroup->node()->setScale({largest, largest, 1});
}

void UINewOpenCardPack::OnAnimEventShowResultCard() {
    start(this, showResultCards());
}

Routine UINewOpenCardPack::showResultCards() {
    // The size is read again on each turn, as the routine sleeps in between. Ten cells take 1.35
    // seconds from first to last.
    for (int i = 0; i < _list_card_item.size(); ++i) {
        _list_card_item.at(i)->setRevealed(true);
        co_await Seconds{0.15f};
    }
}

void UINewOpenCardPack::onAnimEventShowScreenLock(float delay_time) {
    // The phase already awaits a tap while the lock lasts. The hold is a local of the routine, so
    // it ends with the wait.
    EndShowResult();
    start(this, [delay_time]() -> Routine {
        const UIScreenLock::Hold lock;
        co_await Seconds{delay_time};
    });
}

void UINewOpenCardPack::endShow() {
    current_open_target.reset();
    UIShared::instance()->Hide();
    Hide();
    Item_CardPack::giveBack(cardPack);
    // The member is emptied before the call, and the call comes last, so the callback can start a
    // new show with a callback of its own.
    if (const Closed closed = std::exchange(_end_callback, {})) closed();
}

}  // namespace tarnhold
