/*
 * Adds up what a batch claim has brought and shows it in one panel of cards, runes, other rewards
 * and currencies. SetupResult builds the totals from two sources, the claimed mails and the
 * rewards in the answer, and then fills the tiles. StartShow presents the new cards one after
 * another and opens the panel through Show, so SetupResult has to run before it. The end callback
 * waits in _end_callback until the panel is disabled.
 */
#include "ui/lobby/mail/UINewMailResultBatchClaim.h"

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRune.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/framework/Kit.h"
#include "ui/shared/UIItem.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/events/EventManager.h"
#include "userdata/growth/RuneManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {

namespace {

// Whether the answer's rewards tell of it, or of what comes out of it.
bool isToldByAnswer(int reward_type) {
    using namespace GameConst::RewardType;
    // Types listed here are counted from the answer. SetupResult takes the others from the mails
    // themselves, so a type that the answer reports must be in this list or it would be counted
    // twice.
    constexpr int told[]{gold,
                         gold_by_league,
                         cash,
                         cash_by_league,
                         card_ticket,
                         card,
                         card_by_league,
                         card_by_rarity,
                         unpack_card_pack,
                         event_treasure,
                         vip_package_piece,
                         vip_package_piece_mail,
                         rune_box,
                         rune};
    return std::ranges::find(told, reward_type) != std::end(told);
}

}  // namespace

// ---- summing up

void UINewMailResultBatchClaim::InitUI() {
    hideEach(result_card_source, result_rune_source, result_item_source);
    node()->setActive(false);
}

void UINewMailResultBatchClaim::SetupResult(const RewardDataSetForClient& rewards,
                                            const std::vector<Shared<UserMail>>& claimed) {
    // Starts from nothing, so a second batch claim doesn't add to the totals of the first.
    _total = {};
    // Keyed by type and id together: two mails with 5 of the same item make one tile of 10, while
    // another id gets its own.
    for (const auto& mail : claimed)
        if (!isToldByAnswer(mail->reward_type))
            _total.others[{mail->reward_type, mail->reward_id}] += mail->reward_amount;
    _total.addCards(rewards);
    _total.addCurrencies(rewards);
    _total.addRunes(rewards);
    for (const RewardGoldItemInfo& item : rewards.array_reward_gold_item) _total.gold += item.count;
    // Rewards that came out of tickets, packs and rune boxes lie in nested data sets, so they are
    // added to the same totals one level down. Tickets and boxes may carry no set.
    for (const RewardCardTicketInfo& ticket : rewards.array_card_ticket)
        if (ticket.reward_data_set) _total.addCards(*ticket.reward_data_set);
    for (const CardPackUnpackResultForClient& packs : rewards.array_card_pack_unpack_result)
        for (const auto& pack : packs.array_reward_data_set) {
            _total.addCards(*pack);
            _total.addCurrencies(*pack);
        }
    for (const RewardRuneBoxInfo& box : rewards.array_rune_box)
        if (box.reward_data_set) _total.addRunes(*box.reward_data_set);
    BuildResultUI();
}

void UINewMailResultBatchClaim::Totals::addCards(const RewardDataSetForClient& rewards) {
    for (const RewardCardItemInfo& item : rewards.array_reward_card_item) {
        const auto owned = userData().FindCard(item.ref_id);
        // Added before the count is checked: an entry with 50 gold and an actual_count of 0 still
        // brings its gold, but no card.
        gold += item.gold;  // for copies that nobody needs any more
        if (item.actual_count == 0) continue;
        // Must come before the sum below, which creates the entry. A new card that comes as 3 and
        // then 2 copies is listed once and counted as 5. Newness is read from the user data, so a
        // card not found there isn't listed as new.
        if (owned && owned->is_newalival() && !cards.contains(item.ref_id)) new_cards.push_back(item.ref_id);
        cards[item.ref_id] += item.actual_count;
    }
}

// Tokens count for the running event only.
void UINewMailResultBatchClaim::Totals::addCurrencies(const RewardDataSetForClient& rewards) {
    gold += rewards.reward_gold;
    cash += rewards.reward_cash;
    const auto event = userData().event_manager()->GetValidUserEventToken();
    // Without a valid event no token is counted, and tokens of another event are passed over.
    for (const RewardItemInfo& item : rewards.array_reward_event_token)
        if (event && item.ref_id == event->event_id) event_tokens += item.count;
}

// Runes are looked up by slot in the user's inventory and kept one by one, not summed; a slot that
// isn't found there is left out.
void UINewMailResultBatchClaim::Totals::addRunes(const RewardDataSetForClient& rewards) {
    for (const RewardRuneInfo& item : rewards.array_rune)
        if (const auto rune = userData().rune_manager()->FindRune(item.slot_id)) runes.push_back(rune);
}

bool UINewMailResultBatchClaim::is_rewarde_exist() const {
    return !_total.cards.empty() || !_total.runes.empty() || !_total.others.empty() || _total.gold > 0 ||
           _total.cash > 0 || _total.event_tokens > 0;
}

// ---- showing

void UINewMailResultBatchClaim::BuildResultUI() {
    BuildCardReward();
    BuildEconomies();
}

// The three pools share one scroll content, so all are cleared before any is filled. Cards are
// added first, then runes, then other rewards.
void UINewMailResultBatchClaim::BuildCardReward() {
    build_card_items.clear();
    build_rune_items.clear();
    build_other_items.clear();
    setShown(part_cards, true);
    setShown(part_cards_empty, _total.cards.empty() && _total.runes.empty() && _total.others.empty());
    for (const auto& [id, count] : _total.cards)
        build_card_items.add(result_card_source, scroll_card->content)
            ->Setup(id, count, std::ranges::count(_total.new_cards, id) > 0);
    for (const auto& rune : _total.runes) build_rune_items.add(result_rune_source, scroll_card->content)->Setup(*rune);
    for (const auto& [kind, amount] : _total.others)
        build_other_items.add(result_item_source, scroll_card->content)->Setup(kind.first, kind.second, amount);
}

// The part itself stays visible even when all three values are 0; SetValue hides the single
// currencies and the empty note takes their place.
void UINewMailResultBatchClaim::BuildEconomies() {
    setShown(part_economies, true);
    setShown(part_economies_empty, _total.gold == 0 && _total.cash == 0 && _total.event_tokens == 0);
    received_ecomomies[economy_index_gold]->SetValue(_total.gold);
    received_ecomomies[economy_index_cash]->SetValue(_total.cash);
    received_ecomomies[economy_index_event]->SetValue(_total.event_tokens);
}

Routine UINewMailResultBatchClaim::StartShow(std::function<void()> end_callback) {
    // Loops over a copy, because the routine waits across frames and a SetupResult in between
    // would replace the list under the loop.
    for (const int id : std::vector(_total.new_cards)) {
        UINewCardInfo::instance()->Show(makeShared<CardItem>(id, 1, _total.cards.get(id)), {});
        while (UINewCardInfo::isShown()) co_await NextFrame{};
    }
    Show(std::move(end_callback));
}

// With no reward at all the panel stays closed, and the callback is neither kept nor called.
void UINewMailResultBatchClaim::Show(std::function<void()> end_callback) {
    if (!is_rewarde_exist()) return;
    _end_callback = std::move(end_callback);
    // Close taps are ignored until this delay has passed, so a tap meant for the screen before
    // doesn't close the panel at once.
    _closable.setIn(min_show_delay_time);
    node()->setActive(true);
}

void UINewMailResultBatchClaim::OnBtnClose() {
    if (!is_wait_for_closable()) node()->setActive(false);
}

// Also when the mailbox is taken away under it.
void UINewMailResultBatchClaim::onDisabled() {
    // Taken out of the field before anything else, so a later disable finds it empty and returns;
    // one Show leads to one call at most.
    const auto callback = std::exchange(_end_callback, {});
    if (!callback) return;
    if (node()->active())
        node()->setActive(false);
    else
        callback();
}

// ---- its tiles

void UINewMailResultCard::Setup(int card_id, int amount, bool is_new) {
    _ref_actor = RefDataManager::GetRefData<RefActor>(card_id);
    _amount = amount;
    setSprite(icon, _ref_actor ? _ref_actor->icon : "");
    // A card without reference data gets no legend outline, and ref_actor_id then returns 0.
    setShown(ef_legend_outline, _ref_actor && _ref_actor->rarity == GameConst::RefActor::Rarity::legend);
    txt_amount->text = times(amount);
    setShown(new_notiy_root, is_new);
}

int UINewMailResultCard::ref_actor_id() const {
    return _ref_actor ? _ref_actor->GetKey() : 0;
}

void UINewMailResultRune::Setup(const UserRuneInventory& rune) {
    const auto design = RefDataManager::GetRefData<RefRune>(rune.rune_id);
    setSprite(icon, design->rune_icon);
    // The effects start at rarity 2: index 0 lights up for rarity 2 and index 1 for rarity 3,
    // while a rune of rarity 1 shows none.
    for (int effect = 0; effect < std::ssize(rarity_effect); ++effect)
        setShown(rarity_effect[effect], design->rarity == effect + 2);
    // A rune may have no set; its symbol is then hidden.
    const auto* set = RefRuneSetOption::FindSetGroupData(rune.set_option_id);
    setShown(simbole, set != nullptr);
    if (set) setSprite(simbole, set->icon());
    txt_rune_name->text = RefRune::GetName(rune.set_option_id, rune.rune_id);
}

// A value of 0 hides the whole entry, so a claim that brought only gold shows only gold.
void UIReward::SetValue(std::int64_t value) {
    SetActive(value > 0);
    amount->text = grouped(value);
}

}  // namespace tarnhold
